#pragma once

#include "Common.h"

class Weapon;

// Carries a mounted weapon and turns it, within limits. Whoever mans it calls SetTarget every frame.
class WeaponStand : public Component {
 public:
  Ref<Weapon> TargetWeapon;
  Ref<Object> WeaponPivot;  // what turns; the weapon hangs below it
  Vec2 AngleLimit;          // degrees from its rest: x up and down, y to either side
  bool UpLimit = false;     // it can't be raised at all

  virtual void SetTarget(Vec3 position);  // in the world
  virtual void SetAngle(float x, float y);
  static float FixAngle(float angle) { return angle > 180 ? angle - 360 : angle; }

  static void Describe(Type<WeaponStand>& type);

 protected:
  void OnCreate() override;
};
