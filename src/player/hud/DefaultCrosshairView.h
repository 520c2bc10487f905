#pragma once

#include "player/hud/CrosshairView.h"

namespace engine {
class Image;
}

// The crosshair of most weapons: it pops with every shot and opens under sustained fire. Sizes are times its own.
class DefaultCrosshairView : public CrosshairView {
 public:
  Ref<engine::Image> View;
  Ref<engine::Image> TargetIndicatior;  // may be none: green while something that takes damage is under it
  float MinScale = 1, MaxScale = 3;
  float ScalePerPulse = 0.1f, ScaleDownSpeed = 1;  // shares of the way between them: a shot, and back a second
  float PulseScale = 0.3f, PulseDownSpeed = 3;     // the pop, and how much of it goes in a second

  void SetWeapon(Weapon* weapon) override;
  void IsOnTarget(bool value) override;

  static void Describe(Type<DefaultCrosshairView>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  void Pulse();

  Ref<Weapon> _weapon;
  Vec2 _originalSize;
  float _customSize = 1;  // what the weapon's data asks for
  float _pulseValue = 0, _scaleValue = 0;
};
