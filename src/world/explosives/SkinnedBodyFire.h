#pragma once

#include "core/control/RoutineSlot.h"

// Keeps the time of a burning body; the scene binds flames and damage to its events.
class SkinnedBodyFire : public Component {
 public:
  static constexpr float TickInterval = 0.1f;  // seconds

  SceneEvent<> BurnEvent, BurnTickEvent, EndEvent;

  bool IsBurning() const { return _isBurning; }
  void BurnStart(float duration);  // a fire with more than half a second left is only made to last that long
  void BurnStop();

  static void Describe(Type<SkinnedBodyFire>& type);

 protected:
  void OnDisable() override { BurnStop(); }

 private:
  Routine BurnIE();

  bool _isBurning = false;
  float _burnTimer = 0, _endTime = 0;  // seconds towards the next tick, and left
  RoutineSlot _burnCor;
};
