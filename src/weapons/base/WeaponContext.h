#pragma once

#include "weapons/base/AmmoEntry.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"
#include "weapons/visuals/WeaponComponents.h"

// The weapon in a soldier's hands with all that it can do, looked up once. Every question is answered with no when the
// weapon is gone or lacks the ability.
class WeaponContext {
 public:
  Ref<::Weapon> Weapon;
  std::shared_ptr<::AmmoEntry> AmmoEntry;  // none: spare ammunition without end
  Ref<WeaponComponents> Components;

  Ref<IWeaponSockets> Sokets;
  Ref<IWeaponReloadable> Reloadable;
  Ref<IWeaponActionsLocker> ActionsLocker;
  Ref<IWeaponConsumable> Consumable;
  Ref<IWeaponThrow> Throw;
  Ref<IWeaponFireMode> FireMode;
  Ref<IWeaponScope> Scope;

  void SetWeapon(::Weapon* weapon, std::shared_ptr<::AmmoEntry> ammoEntry);
  void Reset() { *this = {}; }

  bool Exists() const { return bool(Weapon); }
  bool IsStandWeapon() const { return Weapon && Weapon->WeaponOnStand; }
  bool IsWeaponAction() const { return Weapon && Weapon->ActionActive(); }
  bool IsActionPrepared() const { return Weapon && Weapon->IsActionPrepared(); }

  bool IsNeedReload() const { return Reloadable && Reloadable->Bullets() <= 0; }
  bool CanReload() const;  // there is room in the magazine, and something to fill it with

  bool IsActionsControlWithWeapon() const { return bool(ActionsLocker); }
  bool LookOutControl() const { return ActionsLocker && ActionsLocker->LookOutControl(); }
  bool LookOutControlState() const { return ActionsLocker && ActionsLocker->LookOutControlState(); }
  bool SwapLock() const { return ActionsLocker && ActionsLocker->SwapLock(); }
  bool IsActionRunning() const { return ActionsLocker && ActionsLocker->IsActionRunning(); }

  bool IsThrowType() const { return bool(Throw); }
  bool IsThrowingAction() const { return Throw && Throw->ThrowingAction(); }
  bool IsScopeType() const { return bool(Scope); }
};
