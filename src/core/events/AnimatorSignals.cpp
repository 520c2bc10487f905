/*
 * Turns the progress of an animation state into tagged signals. The state's behaviour compares the
 * last time with the new one, raises the markers passed between them, and sends each signal
 * through the dispatcher found on the animator. Without a dispatcher, signals are dropped.
 */
#include "core/events/AnimatorSignals.h"

#include "engine/animation/Animator.h"

namespace Vask::AnimatorSignals {

void AnimatorSignalData::Describe(Type<AnimatorSignalData>& type) {
  type.Field("Tag", &AnimatorSignalData::Tag);
  type.Field("Signal", &AnimatorSignalData::Signal);
}

void AnimatorSignalMarker::Describe(Type<AnimatorSignalMarker>& type) {
  type.Field("Signal", &AnimatorSignalMarker::Signal);
  type.Field("NormalizedTime", &AnimatorSignalMarker::NormalizedTime);
}

void AnimatorSignalStateBehaviour::Describe(Type<AnimatorSignalStateBehaviour>& type) {
  type.Base<engine::StateBehaviour>();
  type.Field("Enter", &AnimatorSignalStateBehaviour::Enter);
  type.Field("Exit", &AnimatorSignalStateBehaviour::Exit);
  type.Field("Markers", &AnimatorSignalStateBehaviour::Markers);
}

void AnimatorSignalDispatcher::Dispatch(std::string_view tag, std::string_view signal) {
  if (!signal.empty()) SignalEvent.Raise({std::string(tag), std::string(signal)});
}

void AnimatorSignalStateBehaviour::OnStateEnter(engine::Animator& animator, float time) {
  _lastNormalizedTime = 0;
  Raise(animator, Enter);
  RaiseMarkers(animator, time);
}

void AnimatorSignalStateBehaviour::OnStateUpdate(engine::Animator& animator, float time) {
  RaiseMarkers(animator, time);
}

void AnimatorSignalStateBehaviour::OnStateExit(engine::Animator& animator, float time) {
  // Markers passed since the last update go out before the exit signal.
  RaiseMarkers(animator, time);
  Raise(animator, Exit);
}

void AnimatorSignalStateBehaviour::Raise(engine::Animator& animator, const AnimatorSignalData& signal) {
  if (signal.Signal.empty()) return;
  if (auto* dispatcher = animator.Get<AnimatorSignalDispatcher>()) dispatcher->Dispatch(signal.Tag, signal.Signal);
}

// Time counts loops in its whole part. The start is excluded and the end included, so successive
// updates don't raise a marker twice. From 0.9 to 1.3, a marker at 0.25 is tried at 0.25 and 1.25,
// and only the latter is raised. When time runs back nothing is raised, but the new time is still
// remembered.
void AnimatorSignalStateBehaviour::RaiseMarkers(engine::Animator& animator, float to) {
  float from = std::exchange(_lastNormalizedTime, to);
  if (from >= to) return;
  for (const AnimatorSignalMarker& marker : Markers)
    for (float loop = std::floor(from); loop <= std::floor(to); ++loop)
      if (float at = loop + engine::Clamp01(marker.NormalizedTime); from < at && at <= to)
        Raise(animator, marker.Signal);
}

}  // namespace Vask::AnimatorSignals
