/*
 * Aims mounted weapons at a point and kicks part of the stand when they fire. The plain stand
 * looks straight at the target, then clamps its local pitch and yaw; the rotary one eases its
 * tower round and limits only the gun's pitch. The recoil hangs on the ShootEvent of the weapon on
 * the stand beside it and runs as a routine over several frames.
 */
#include "weapons/guns/WeaponStand.h"

#include "weapons/base/Weapon.h"

void WeaponStand::OnCreate() {
  if (TargetWeapon) TargetWeapon->WeaponOnStand = true;
}

void WeaponStand::SetTarget(Vec3 position) {
  // Turned all the way first, only to read the local angles this gives; SetAngle then brings them
  // within the limits.
  WeaponPivot->LookAt(position, Self()->Up());
  Vec3 angles = WeaponPivot->LocalAngles();
  // The qualified name calls this class's SetAngle even if a derived class overrides it.
  WeaponStand::SetAngle(angles.x, angles.y);
}

void WeaponStand::SetAngle(float x, float y) {
  // FixAngle makes 350 into -10. Unfixed, a limit of 30 would clamp 350 to 30, on the wrong side.
  WeaponPivot->SetLocalAngles(
      {LimitPitch(x), engine::Clamp(FixAngle(y), -AngleLimit.y, AngleLimit.y), WeaponPivot->LocalAngles().z});
}

float WeaponStand::LimitPitch(float pitch) const {
  // Negative pitch is upwards, so UpLimit puts the lower bound at 0: 350 becomes -10, and then 0.
  return engine::Clamp(FixAngle(pitch), UpLimit ? 0 : -AngleLimit.x, AngleLimit.x);
}

void WeaponStand::Describe(Type<WeaponStand>& type) {
  type.Field("TargetWeapon", &WeaponStand::TargetWeapon);
  type.Field("WeaponPivot", &WeaponStand::WeaponPivot);
  type.Field("AngleLimit", &WeaponStand::AngleLimit);
  type.Field("UpLimit", &WeaponStand::UpLimit);
}

// --- WeaponRotaryStand ---
void WeaponRotaryStand::SetTarget(Vec3 position) {
  // The tower goes first, so that a pivot that hangs on it takes aim from where the tower has
  // turned to.
  RotateTower(position);
  RotateWeapon(position);
}

void WeaponRotaryStand::RotateTower(Vec3 position) {
  Vec3 ahead = TowerPivot->Forward(), wanted = position - TowerPivot->Position();
  ahead.y = wanted.y = 0;  // or a target above it would never let it rest
  // A share of what is left, so it slows as it gets near: 90 degrees off, with a step of 0.02 s
  // and a speed of 2, it turns 3.6 degrees.
  float turn = SignedAngle(ahead, wanted, {0, 1, 0}) * Clock::GameStep() * RotateSpeed;
  TowerPivot->SetLocalRotation(TowerPivot->LocalRotation() * Quat::Euler(0, turn, 0));
}

void WeaponRotaryStand::RotateWeapon(Vec3 position) {
  WeaponPivot->LookAt(position, Self()->Up());
  Vec3 angles = WeaponPivot->LocalAngles();
  WeaponPivot->SetLocalAngles({LimitPitch(angles.x), angles.y, angles.z});
}

void WeaponRotaryStand::Describe(Type<WeaponRotaryStand>& type) {
  type.Base<WeaponStand>();
  type.Field("TowerPivot", &WeaponRotaryStand::TowerPivot);
  type.Field("RotateSpeed", &WeaponRotaryStand::RotateSpeed);
}

// --- WeaponStandRecoil ---
void WeaponStandRecoil::OnCreate() {
  // Each kick is added to this one rest position, so kicks that are cut short don't add up.
  _originalPosition = MovingPart->LocalPosition();
  // Looked up once: a weapon that is given to the stand later isn't heard.
  if (auto* stand = Get<WeaponStand>(); stand && stand->TargetWeapon)
    stand->TargetWeapon->ShootEvent.Add(this, &WeaponStandRecoil::Recoil);
}

void WeaponStandRecoil::Recoil() { _actionCor.Start(this, RecoilIE()); }

Routine WeaponStandRecoil::RecoilIE() {
  // Turned once as the kick starts; it keeps this direction even if the stand turns meanwhile.
  const Vec3 kick = WorldOffset ? MovingPart->DirectionToWorld(RecoilLocalOffset) : RecoilLocalOffset;
  float value = 0;
  // `out` lets the loop begin at 0. The last pass sets value 0, which puts the part exactly at
  // rest. At the default speeds it takes 0.5 s out and 0.2 s back.
  for (bool out = true; out || value > 0; co_await NextFrame()) {
    value = engine::MoveTowards(value, out ? 1.f : 0.f, Clock::GameStep() * (out ? RecoilSpeed : ReturnSpeed));
    MovingPart->SetLocalPosition(_originalPosition + kick * value);
    if (value >= 1) out = false;
  }
}

void WeaponStandRecoil::Describe(Type<WeaponStandRecoil>& type) {
  type.Field("MovingPart", &WeaponStandRecoil::MovingPart);
  type.Field("RecoilLocalOffset", &WeaponStandRecoil::RecoilLocalOffset);
  type.Field("RecoilSpeed", &WeaponStandRecoil::RecoilSpeed);
  type.Field("ReturnSpeed", &WeaponStandRecoil::ReturnSpeed);
  type.Field("WorldOffset", &WeaponStandRecoil::WorldOffset);
  type.Operation("Recoil", &WeaponStandRecoil::Recoil);
}
