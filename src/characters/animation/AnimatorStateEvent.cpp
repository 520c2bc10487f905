/*
 * Describes the behaviour with its base, its key and two events; both send that key.
 */
#include "characters/animation/AnimatorStateEvent.h"

void AnimatorStateEvent::Describe(Type<AnimatorStateEvent>& type) {
  type.Base<engine::StateBehaviour>();
  type.Field("Key", &AnimatorStateEvent::Key);
  type.Field("EnterEvent", &AnimatorStateEvent::EnterEvent);
  type.Field("ExitEvent", &AnimatorStateEvent::ExitEvent);
}
