/*
 * Describes the listener as a ClipEventTarget and offers Call as an operation by name.
 */
#include "characters/animation/AnimatorEventsListener.h"

void AnimatorEventsListener::Describe(Type<AnimatorEventsListener>& type) {
  type.Implements<engine::ClipEventTarget>();
  type.Field("Event", &AnimatorEventsListener::Event);
  type.Operation("Call", &AnimatorEventsListener::Call);
}
