/*
 * Holds what all weapons share: the order of trigger and grip calls, the choice of a shot's
 * direction, and the maths of spread. The public methods keep the state and raise the events,
 * while the derived kind acts in the On... hooks. For a shot, GetShotDirection gives the middle
 * line, and GetSpreadRadius scales the random numbers of RandomGaussian into a deviation from it.
 */
#include "weapons/base/Weapon.h"

#include "engine/physics/Layers.h"
#include "weapons/base/WeaponDataSO.h"

void Weapon::ActionStart() {
  // Set before the hook, and cleared after it in ActionEnd, so that ActionActive is true inside
  // both hooks.
  _actionActive = true;
  OnActionStart();
}

void Weapon::ActionEnd(bool canceled) {
  OnActionEnd(canceled);
  _actionActive = false;
}

void Weapon::Grip() {
  // The weapon's own hook runs first, so listeners of the event find it already gripped.
  OnGrip();
  GripEvent.Raise();
}

void Weapon::UnGrip() {
  OnUnGrip();
  UnGripEvent.Raise();
}

void Weapon::BindWeaponData(WeaponDataSO* data) {
  // Stored before the hook, so that the hook can also read WeaponData.
  WeaponData = data;
  OnWeaponDataBound(data);
}

int Weapon::GetRecoilTypeHash() const {
  // Worked out at the first request and then kept: a later change of RecoilTypeName has no effect
  // once a hash of 0 or more is stored.
  if (_recoilTypeHash < 0) _recoilTypeHash = int(engine::HashOf(RecoilTypeName));
  return _recoilTypeHash;
}

int Weapon::GetReloadAnimationHash() const {
  if (_reloadAnimationHash < 0) _reloadAnimationHash = int(engine::HashOf(ReloadAnimation));
  return _reloadAnimationHash;
}

void Weapon::SetAimTarget(Vec3 position) {
  _aimTarget = position;
  _hasAimTarget = true;
}

Vec3 Weapon::GetShotDirection(const Object* shootPoint) const {
  if (!shootPoint) return Self()->Forward();
  Vec3 barrel = shootPoint->Forward();
  if (!_hasAimTarget) return barrel;
  Vec3 aim = (_aimTarget - shootPoint->Position()).Normalized();
  // With a limit of 20 degrees, an aim 15 degrees off the barrel is followed and one 25 degrees
  // off is not. Written as a negated <=, the test also falls back to the barrel when the angle is
  // not a number.
  if (aim == Vec3::Zero || (UseMuzzleAimAngleLimit && !(engine::Angle(aim, barrel) <= MaxMuzzleAimAngle)))
    return barrel;
  return aim;
}

float Weapon::GetSpreadRadius(float spreadCmPer10Meter) const {
  // 0.5 makes a radius of a diameter, and 0.001 turns centimetres in 10 metres into metres a
  // metre. A spread of 10 gives 10 * 0.5 * 0.001 * 0.33 = 0.00165 at a multiplier of 1.
  return SpreadMultiplier * spreadCmPer10Meter * 0.5f * 0.001f * GaussianSigmaToRadiusFactor;
}

float Weapon::RandomGaussian() {
  // Box-Muller transform: two uniform numbers make one normally distributed one. The floor of 1e-7
  // keeps the logarithm finite and the length below about 5.7.
  float length = std::sqrt(-2 * std::log(std::max(1 - Random::Value(), 1e-7f)));  // the value can be 1
  return length * std::sin(2 * engine::Pi * (1 - Random::Value()));
}

LayerMask Weapon::DefaultShotMask() {
  return engine::Layers::Mask({"Default", "Water", "Player", "Actors", "Ground", "Equip"});
}

void Weapon::Describe(Type<Weapon>& type) {
  type.Base<InventorySystem::Item>();
  type.Field("WeaponData", &Weapon::WeaponData);
  type.Field("SpreadMultiplier", &Weapon::SpreadMultiplier);
  type.Field("DamageMultiplier", &Weapon::DamageMultiplier);
  type.Field("EquipType", &Weapon::EquipType);
  type.Field("WeaponOnStand", &Weapon::WeaponOnStand);
  type.Field("LeftHanded", &Weapon::LeftHanded);
  type.Field("ShootOnlyAtDamageable", &Weapon::ShootOnlyAtDamageable);
  type.Field("UseMuzzleAimAngleLimit", &Weapon::UseMuzzleAimAngleLimit);
  type.Field("MaxMuzzleAimAngle", &Weapon::MaxMuzzleAimAngle);
  type.Field("_ignoreConsumption", &Weapon::_ignoreConsumption);
  type.Field("RecoilTypeName", &Weapon::RecoilTypeName);
  type.Field("RecoilPower", &Weapon::RecoilPower);
  type.Field("ReloadAnimation", &Weapon::ReloadAnimation);
  type.Field("AimOffset", &Weapon::AimOffset);
  type.Field("ShootEvent", &Weapon::ShootEvent);
  type.Field("GripEvent", &Weapon::GripEvent);
  type.Field("UnGripEvent", &Weapon::UnGripEvent);
  type.Operation("ActionStart", &Weapon::ActionStart);
  type.Operation("ActionPress", &Weapon::ActionPress);
  type.Operation("ActionEnd", &Weapon::ActionEnd);
  type.Operation("SetAimTarget", &Weapon::SetAimTarget);
  type.Operation("ClearAimTarget", &Weapon::ClearAimTarget);
  type.Operation("SetIgnoreConsumption", &Weapon::SetIgnoreConsumption);
}
