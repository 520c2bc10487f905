#include "weapons/guns/WeaponStand.h"

#include "weapons/base/Weapon.h"

void WeaponStand::OnCreate() {
  if (TargetWeapon) TargetWeapon->WeaponOnStand = true;
}

void WeaponStand::SetTarget(Vec3 position) {
  WeaponPivot->LookAt(position, Self()->Up());
  Vec3 angles = WeaponPivot->LocalAngles();
  WeaponStand::SetAngle(angles.x, angles.y);
}

void WeaponStand::SetAngle(float x, float y) {
  WeaponPivot->SetLocalAngles({engine::Clamp(FixAngle(x), UpLimit ? 0 : -AngleLimit.x, AngleLimit.x),
                               engine::Clamp(FixAngle(y), -AngleLimit.y, AngleLimit.y), WeaponPivot->LocalAngles().z});
}

void WeaponStand::Describe(Type<WeaponStand>& type) {
  type.Field("TargetWeapon", &WeaponStand::TargetWeapon);
  type.Field("WeaponPivot", &WeaponStand::WeaponPivot);
  type.Field("AngleLimit", &WeaponStand::AngleLimit);
  type.Field("UpLimit", &WeaponStand::UpLimit);
}
