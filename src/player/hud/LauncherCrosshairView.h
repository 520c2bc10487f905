#pragma once

#include "player/hud/PulsingCrosshairView.h"

class Weapon_RPG;

// A launcher's sight. While he aims, it shows whether letting go will fire.
class LauncherCrosshairView : public PulsingCrosshairView {
 public:
  Ref<engine::Image> BlockedView, ReadyView;

  void SetWeapon(Weapon* weapon) override;  // what is no launcher leaves it with the last one

  static void Describe(Type<LauncherCrosshairView>& type);

 protected:
  void OnLateFrame() override;

 private:
  Ref<Weapon_RPG> _launcher;
};
