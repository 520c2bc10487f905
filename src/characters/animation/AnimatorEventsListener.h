#pragma once

#include "Common.h"
#include "engine/animation/Animator.h"

// Stands on the animator's object and passes on the texts that its states send.
class AnimatorEventsListener : public Component, public engine::ClipEventTarget {
 public:
  SceneEvent<std::string> Event;

  void Call(const std::string& key) override { Event.Raise(key); }

  static void Describe(Type<AnimatorEventsListener>& type);
};
