#pragma once

#include "core/damage/DamageType.h"

// Gas, or another thing that hurts whoever stays near: damages everything that can be reached within its radius at
// every tick, the first time one delay after it began.
class DamageArea : public Component {
 public:
  bool ActiveOnEnable = true;  // begins by itself, without an end
  ::DamageType DamageType = DamageTypes::Gas;
  float Radius = 2;  // metres
  float DamagePerTick = 10;
  float DamageTickDelay = 1;  // seconds between two ticks; there is at most one a frame
  SceneEvent<> StartEvent, TickEvent, EndEvent;

  bool IsActive() const { return _isActive; }
  // For that many seconds of game time; below 0: until Deactive. While it is active, a longer time only puts off the
  // end.
  void Activate(float duration);
  void ActivateInfinity() { Activate(-1); }
  void Deactive();

  static void Describe(Type<DamageArea>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override { _isActive = false; }

 private:
  bool _isActive = false;
  float _tickTimer = 0;
  float _endTime = 0;  // seconds left; below 0: no end
};
