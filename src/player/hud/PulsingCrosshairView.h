#pragma once

#include "player/hud/CrosshairView.h"

namespace engine {
class Image;
}

// A crosshair that pops with every pulse, and opens when they follow closely. Sizes are times its own.
class PulsingCrosshairView : public CrosshairView {
 public:
  Ref<engine::Image> View;
  Ref<engine::Image> TargetIndicatior;  // may be none: green while something that takes damage is under it
  float MinScale = 1, MaxScale = 3;
  float ScalePerPulse = 0.1f, ScaleDownSpeed = 1;  // shares of the way between them: a pulse, and back a second
  float PulseScale = 0.3f, PulseDownSpeed = 3;     // the pop, and how much of it goes in a second

  void Pulse();
  void IsOnTarget(bool value) override;

  static void Describe(Type<PulsingCrosshairView>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

  float _customSize = 1;  // on top of all

 private:
  Vec2 _originalSize;
  float _pulseValue = 0, _scaleValue = 0;
};
