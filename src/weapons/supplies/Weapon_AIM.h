#pragma once

#include "core/control/RoutineSlot.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

// An injector: a thing with a few charges that is carried and triggered like a weapon. A press raises ShootEvent, whose
// listeners do the healing; the charge is spent a moment later, unless he has let go by then.
class Weapon_AIM : public Weapon, public IWeaponActionsLocker, public IWeaponSockets {
 public:
  Ref<Object> Visual;  // its model
  int Count = 3;       // charges left

  int Health() const { return _health; }  // of one use: what its item's "Health" is before any upgrade
  bool SwapLock() const override { return false; }
  bool IsActionRunning() const override { return false; }
  bool GrenadeShootPoint() const { return false; }

  static void Describe(Type<Weapon_AIM>& type);

 protected:
  void OnStart() override;
  void OnActionStart() override;
  void OnActionPress() override {}
  void OnActionEnd(bool canceled) override;
  void OnGrip() override {}
  void OnUnGrip() override { SetLookOutControl(false); }

 private:
  Routine UseIE();

  bool _leansOut = true;  // authored as LookOutControlState; off, he stays in cover for it
  int _health = 10;
  RoutineSlot _use;
};
