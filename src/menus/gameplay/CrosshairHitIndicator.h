#pragma once

#include "Common.h"

// Flashes a marker on the crosshair.
class CrosshairHitIndicator : public Component {
 public:
  Ref<Object> Indicator;
  float Delay = 0;           // seconds that it stays; further hits don't add to them
  bool StaysBehind = false;  // it keeps the place of the last hit while the crosshair moves on

  void RaiseHit();

  static void Describe(Type<CrosshairHitIndicator>& type);

 protected:
  void OnCreate() override { SwitchOff(); }
  void OnDisable() override { SwitchOff(); }
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  void SwitchOff();

  double _offAt = 0;
  Vec3 _place;
};
