#include "player/hud/DefaultCrosshairView.h"

#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponDataSO.h"

void DefaultCrosshairView::SetWeapon(Weapon* weapon) {
  if (_weapon) _weapon->ShootEvent.Remove(this, &DefaultCrosshairView::OnShoot);
  _weapon = weapon;
  if (weapon) weapon->ShootEvent.Add(this, &DefaultCrosshairView::OnShoot);
  const WeaponDataSO* data = weapon ? weapon->WeaponData.Get() : nullptr;
  _customSize = data && data->Crosshair && data->CrosshairCustomSize > 0 ? float(data->CrosshairCustomSize) : 1;
}
