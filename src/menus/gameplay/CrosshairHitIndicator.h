#pragma once

#include "Common.h"

// Flashes a marker on the crosshair.
class CrosshairHitIndicator : public Component {
 public:
  Ref<Object> Indicator;
  float Delay = 0;  // seconds that it stays; further hits don't add to them

  void RaiseHit();

  static void Describe(Type<CrosshairHitIndicator>& type);

 protected:
  void OnCreate() override { SwitchOff(); }
  void OnDisable() override { SwitchOff(); }
  void OnFrame() override;

 private:
  void SwitchOff();

  double _offAt = 0;
};
