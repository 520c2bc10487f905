/*
 * Moves one shot listener from weapon to weapon, so only shots of the held weapon pulse the
 * inherited crosshair.
 */
#include "player/hud/DefaultCrosshairView.h"

#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponDataSO.h"

void DefaultCrosshairView::SetWeapon(Weapon* weapon) {
  if (_weapon) _weapon->ShootEvent.Remove(_shootListener);
  _weapon = weapon;
  if (weapon) _shootListener = weapon->ShootEvent.Add(this, [this] { Pulse(); });
  const WeaponDataSO* data = weapon ? weapon->WeaponData.Get() : nullptr;
  // A null weapon, missing data, no crosshair or a size of 0 or less gives the neutral factor 1.
  _customSize = data && data->Crosshair && data->CrosshairCustomSize > 0 ? float(data->CrosshairCustomSize) : 1;
}
