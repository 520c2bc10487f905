/*
 * Finds out by dynamic_cast, once for each weapon set, which abilities it has. A null weapon gives
 * null for each of them, so nothing of the previous one stays behind.
 */
#include "weapons/base/WeaponContext.h"

void WeaponContext::SetWeapon(::Weapon* weapon, std::shared_ptr<::AmmoEntry> ammoEntry) {
  Weapon = weapon;
  AmmoEntry = std::move(ammoEntry);
  Components = weapon ? weapon->Get<WeaponComponents>() : nullptr;
  Sokets = dynamic_cast<IWeaponSockets*>(weapon);
  Throw = dynamic_cast<IWeaponThrow*>(weapon);
  Reloadable = dynamic_cast<IWeaponReloadable*>(weapon);
  Consumable = dynamic_cast<IWeaponConsumable*>(weapon);
  ActionsLocker = dynamic_cast<IWeaponActionsLocker*>(weapon);
  FireMode = dynamic_cast<IWeaponFireMode*>(weapon);
  Scope = dynamic_cast<IWeaponScope*>(weapon);
}

bool WeaponContext::CanReload() const {
  // 30 of 30 rounds is a no, and so is 29 of 30 with an empty reserve.
  return Reloadable && Reloadable->Bullets() < Reloadable->BulletMax() && (!AmmoEntry || AmmoEntry->HasAmmo());
}
