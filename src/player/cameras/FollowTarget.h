#pragma once

#include "Common.h"

// Trails another object, late in every frame.
class FollowTarget : public Component {
 public:
  Ref<Object> Target;     // none: it stays where it is
  Vec3 Offset;            // along the world's axes
  float FollowSpeed = 0;  // share of the gap that it closes a second
  bool Position = true, Rotation = false;

  void SetTarget(Object* target) { Target = target; }
  void ForceApply() { Follow(1); }  // closes the gap at once

  static void Describe(Type<FollowTarget>& type);

 protected:
  void OnLateFrame() override { Follow(FollowSpeed * Clock::GameStep()); }

 private:
  void Follow(float share);
};
