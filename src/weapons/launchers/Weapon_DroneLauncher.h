#pragma once

#include "core/control/RoutineSlot.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class DroneProjectile;

// The player's attack drones. He aims while the trigger is held; letting go sends one from his open hand, at the
// animation's signal. He stays in cover throughout.
//
// content/templates/weapons/attack-drone.json is a whole one.
class Weapon_DroneLauncher : public Weapon,
                             public IWeaponActionsLocker,
                             public IWeaponSockets,
                             public IWeaponThrow,
                             public IWeaponConsumable {
 public:
  enum class States { Idle = 0, Aiming = 1, Launching = 2, WaitingForWeaponReturn = 3 };

  bool SwapLock() const override { return ThrowingAction(); }
  bool IsActionRunning() const override { return ThrowingAction(); }

  ThrowTypes ThrowType() const override { return ThrowTypes::PalmLaunch; }
  bool ThrowingAction() const override { return _state != States::Idle; }
  void SetThrowOrigin(Vec3, Vec3) override {}
  void ReleaseThrow() override;
  void CancelThrow() override;

  int Count() const override;
  void SetCount(int count) override;

  static void Describe(Type<Weapon_DroneLauncher>& type);

 protected:
  void OnDisable() override { CancelThrow(); }
  void OnActionStart() override;
  void OnActionPress() override {}
  void OnActionEnd(bool canceled) override;
  void OnGrip() override;
  void OnUnGrip() override;

 private:
  Routine CompleteThrowIE();
  void UpdateVisual();

  // Authored.
  Ref<DroneProjectile> _projectile;  // a template
  Ref<Object> _droneVisual;          // in the hand, while there are some left
  float _weaponReturnDelay = 1;      // seconds from the release until it is ready again

  States _state = States::Idle;
  Vec3 _targetPoint;
  RoutineSlot _returning;
};
