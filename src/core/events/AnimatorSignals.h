#pragma once

#include "Common.h"
#include "engine/animation/StateBehaviour.h"

// Moments that animation states announce to code, under a tag and a signal text: a state is entered, is left, or passes
// one of its markers. Behaviours on the states raise them; the dispatcher on the animator's object hands them to
// whoever listens.
namespace Vask::AnimatorSignals {

struct AnimatorSignal {
  std::string Tag, Signal;

  bool Is(std::string_view tag, std::string_view signal) const { return Tag == tag && Signal == signal; }
  bool Is(std::string_view signal) const { return Signal == signal; }
};

struct AnimatorSignalData {
  std::string Tag, Signal;  // an empty signal is none

  static void Describe(Type<AnimatorSignalData>& type);
};

struct AnimatorSignalMarker {
  AnimatorSignalData Signal;
  float NormalizedTime = 0;  // 0 to 1 in each loop

  static void Describe(Type<AnimatorSignalMarker>& type);
};

class AnimatorSignalDispatcher : public Component {
 public:
  Event<const AnimatorSignal&> SignalEvent;

  void Dispatch(std::string_view tag, std::string_view signal);
};

class AnimatorSignalStateBehaviour : public engine::StateBehaviour {
 public:
  AnimatorSignalData Enter, Exit;
  std::vector<AnimatorSignalMarker> Markers;

  void OnStateEnter(engine::Animator& animator, float time) override;
  void OnStateUpdate(engine::Animator& animator, float time) override;
  void OnStateExit(engine::Animator& animator, float time) override;
  static void Describe(Type<AnimatorSignalStateBehaviour>& type);

 private:
  static void Raise(engine::Animator& animator, const AnimatorSignalData& signal);
  void RaiseMarkers(engine::Animator& animator, float to);  // those after the last time, up to this one

  float _lastNormalizedTime = 0;
};

}  // namespace Vask::AnimatorSignals
