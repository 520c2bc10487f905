#pragma once

#include "Common.h"
#include "engine/animation/StateBehaviour.h"

// Raises scene events when its state is entered and left. Their targets are found from the animator's object.
class AnimatorStateEvent : public engine::StateBehaviour {
 public:
  std::string Key = "Event";
  SceneEvent<std::string> EnterEvent, ExitEvent;

  void OnStateEnter(engine::Animator&, float) override { EnterEvent.Raise(Key); }
  void OnStateExit(engine::Animator&, float) override { ExitEvent.Raise(Key); }
  static void Describe(Type<AnimatorStateEvent>& type);
};
