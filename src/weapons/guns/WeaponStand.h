#pragma once

#include "Common.h"
#include "core/control/RoutineSlot.h"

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
  float LimitPitch(float pitch) const;
};

// A stand whose tower swings round after the target without limit, while the gun looks straight at it. Only the gun's
// pitch is limited.
class WeaponRotaryStand : public WeaponStand {
 public:
  Ref<Object> TowerPivot;
  float RotateSpeed = 2;  // share of the angle that is left, a second

  void SetTarget(Vec3 position) override;

  static void Describe(Type<WeaponRotaryStand>& type);

 private:
  void RotateTower(Vec3 position);
  void RotateWeapon(Vec3 position);
};

// Kicks a part of the stand beside it back and forth with each shot of its weapon.
class WeaponStandRecoil : public Component {
 public:
  Ref<Object> MovingPart;
  Vec3 RecoilLocalOffset{0, 0, -1};
  float RecoilSpeed = 2, ReturnSpeed = 5;  // share of the kick a second, out and back
  bool WorldOffset = true;  // the offset is turned as the part is in the world, before it is added to its local place

  void Recoil();  // from its rest, also during a kick

  static void Describe(Type<WeaponStandRecoil>& type);

 protected:
  void OnCreate() override;

 private:
  Routine RecoilIE();

  Vec3 _originalPosition;
  RoutineSlot _actionCor;
};
