#pragma once

#include "player/hud/PulsingCrosshairView.h"

// The crosshair of most weapons: every shot is a pulse, and the weapon's data may ask for another size.
class DefaultCrosshairView : public PulsingCrosshairView {
 public:
  void SetWeapon(Weapon* weapon) override;

  static void Describe(Type<DefaultCrosshairView>& type) { type.Base<PulsingCrosshairView>(); }

 private:
  Ref<Weapon> _weapon;
  int _shootListener = 0;
};
