#pragma once

#include "Common.h"

class Weapon;

// What the HUD shows in the middle of the screen while a weapon is held. Each kind derives from this and draws itself.
class CrosshairView : public Component {
 public:
  virtual void SetWeapon(Weapon* weapon) = 0;  // the held weapon changed
  virtual void IsOnTarget(bool value) = 0;     // whether something that takes damage is under it
};
