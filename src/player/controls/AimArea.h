#pragma once

#include "Common.h"

class PlayerControllsUI;

// The part of the screen that is fire button and aim stick in one: he fires as long as a finger is on it, and the one
// that came last aims. It stands beside a clear image that takes the touches.
class AimArea : public Component {
 public:
  Ref<PlayerControllsUI> Controls;
  Ref<Object> FingerMark;  // may be none: is kept under the finger that aims

  // Lets go of all fingers. Those that still lie on it in the next frame count as newly put down.
  void TakeAnew();

  static void Describe(Type<AimArea>& type);

 protected:
  void OnCreate() override { _fingers.reserve(10); }
  void OnEnable() override { TakeAnew(); }
  void OnDisable() override { _fingers.clear(); }
  void OnPointerDown(const engine::PointerEvent& pointer) override;
  void OnDrag(const engine::PointerEvent& pointer) override;
  void OnPointerUp(const engine::PointerEvent& pointer) override;

 private:
  void Mark(Vec2 pixel);
  Routine TakeResting();

  std::vector<int> _fingers;  // in the order in which they went down
  RoutineHandle _taking;
};
