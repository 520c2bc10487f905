#pragma once

#include "Common.h"

// Stands on the animator's object and hands on the movement of its states, every frame, in place of moving the object.
class RootmotionHook : public Component {
 public:
  Event<Vec3, Quat> MoveEvent;  // how far it moves and turns in this frame, in the world

 protected:
  void OnRootMotion(Vec3 move, Quat turn) override { MoveEvent.Raise(move, turn); }
};
