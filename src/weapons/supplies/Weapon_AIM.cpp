/*
 * Runs one use of the injector. A press with charges left leans him out as _leansOut says, raises
 * ShootEvent at once and takes one off Count after SpentAfter.
 */
#include "weapons/supplies/Weapon_AIM.h"

#include "weapons/base/WeaponDataSO.h"

constexpr float SpentAfter = 0.2f;  // seconds

void Weapon_AIM::OnStart() {
  if (WeaponData && WeaponData->Upgrades.IsUpgradeable())
    _health = WeaponData->Upgrades.GetParameterI(WeaponData.Get(), "Health", _health, 0);
}

void Weapon_AIM::OnActionStart() {
  if (Count <= 0) return;
  SetLookOutControl(true);
  SetLookOutControlState(_leansOut);
  _use.Start(this, UseIE());
}

void Weapon_AIM::OnActionEnd(bool canceled) {
  // A canceled end leaves the use running, so its charge still goes; a plain one stops it.
  if (!ActionActive() || canceled) return;
  SetLookOutControl(false);
  _use.Stop();
}

Routine Weapon_AIM::UseIE() {
  ShootEvent.Raise();
  co_await Seconds(SpentAfter);
  if (Count > 0) --Count;
}

void Weapon_AIM::Describe(Type<Weapon_AIM>& type) {
  type.Base<Weapon>();
  type.Implements<IWeaponActionsLocker>();
  DescribeSockets(type);
  type.Field("Visual", &Weapon_AIM::Visual);
  type.Field("LookOutControlState", &Weapon_AIM::_leansOut);
  type.Field("Count", &Weapon_AIM::Count);
}
