/*
 * Turns two pivots to the aim at once and poses the rifle's mount in front of them from three
 * parts: a damped lag behind the aim, a kick that decays to nothing, and noise for breath.
 * SetAngles leaves a goal for the lag and Recoil adds to the kick; OnFrame works both off and
 * writes the mount a single time. Enter has to come first, since OnFrame leaves the mount alone
 * while the rig is inactive. The camera's lift runs on regardless of that.
 */
#include "missions/scope/ScopeWeaponRig.h"

using engine::Clamp;
using engine::SmoothDamp;

void ScopeWeaponRig::Enter(Vec2 angles) {
  // The rifle starts on the aim itself, so there is no lag to swing out of on the first frame.
  _weaponAngles = angles;
  _swaySeed = Random::Value() * 100;
  _active = true;
  _lift = 1;
  // A step of 0 moves nothing, but it gets past the early return in UpdateLift, so the camera
  // stands at its full height at once.
  UpdateLift(0);
  SetAngles(angles);
  ResetMount();
}

void ScopeWeaponRig::Exit() {
  _active = _cameraLowered = false;
  ResetMount();
}

void ScopeWeaponRig::LowerCamera() { _cameraLowered = true; }

void ScopeWeaponRig::ResetMount() {
  // The velocities go with the offsets: one left over would make SmoothDamp push the mount away
  // from rest again.
  _weaponAnglesVelocity = _weaponLagOffset = {};
  _recoilPosition = _recoilPositionVelocity = _recoilRotation = _recoilRotationVelocity = {};
  WeaponMount->SetLocal({});
}

void ScopeWeaponRig::SetAngles(Vec2 angles) {
  _targetAngles = angles;
  YawPivot->SetLocalAngles({0, angles.x, 0});
  PitchPivot->SetLocalAngles({angles.y, 0, 0});
}

void ScopeWeaponRig::Recoil() {
  auto within = [](float most) { return Random::Range(-most, most); };
  // Kicks add up. A shot fired before the last one has decayed starts from what is left of it.
  _recoilPosition += RecoilPosition;
  _recoilRotation += RecoilRotation + Vec3{within(RecoilRotationRandom.x), within(RecoilRotationRandom.y),
                                           within(RecoilRotationRandom.z)};
}

void ScopeWeaponRig::AlignScopeCamera() {
  ScopeCamera->SetParent(PitchPivot.Get(), false);
  ScopeCamera->SetLocal({});
}

void ScopeWeaponRig::OnFrame() {
  const float step = Clock::GameStep();
  // Stands before the test of _active, so that the camera still rises back after Exit.
  UpdateLift(step);
  if (!_active) return;
  _recoilPosition = SmoothDamp(_recoilPosition, Vec3(), _recoilPositionVelocity, RecoilReturnTime, step);
  _recoilRotation = SmoothDamp(_recoilRotation, Vec3(), _recoilRotationVelocity, RecoilReturnTime, step);
  UpdateLag(step);
  WeaponMount->SetLocal({_recoilPosition + GetWeaponLagPosition(), Quat::Euler(_recoilRotation) * Sway()});
}

void ScopeWeaponRig::UpdateLift(float step) {
  const float goal = _cameraLowered ? 0 : 1;
  if (step > 0 && _lift == goal) return;
  // With the default times, a step of 0.09 s takes _lift from 1 to 0.75; smoothed, that is about
  // 0.84 of CameraLift, or 1.35 m.
  _lift = engine::MoveTowards(_lift, goal, step / CameraLiftTime);
  ScopeCamera->SetLocalPosition({0, CameraLift * engine::SmoothStep(_lift), 0});
}

void ScopeWeaponRig::UpdateLag(float step) {
  _weaponAngles = WeaponLagTime > 0
                      ? SmoothDamp(_weaponAngles, _targetAngles, _weaponAnglesVelocity, WeaponLagTime, step)
                      : _targetAngles;
  const Vec2 lag = _weaponAngles - _targetAngles;
  // Limits what is shown and not _weaponAngles, so after a quick turn the rifle stays at its limit
  // until the real gap has shrunk below it.
  _weaponLagOffset = {Clamp(lag.x, -MaxWeaponLagOffset.x, MaxWeaponLagOffset.x),
                      Clamp(lag.y, -MaxWeaponLagOffset.y, MaxWeaponLagOffset.y)};
}

Vec3 ScopeWeaponRig::GetWeaponLagPosition() const {
  // With the defaults, a yaw lag of -20 is clamped to -5, which gives a share of -1 and a shift of
  // -0.04 m. A limit of 0 gives no shift, where it would otherwise divide by 0.
  auto share = [](float lag, float most) { return most > 0 ? lag / most : 0; };
  return {share(_weaponLagOffset.x, MaxWeaponLagOffset.x) * MaxWeaponLagPosition.x,
          share(_weaponLagOffset.y, MaxWeaponLagOffset.y) * MaxWeaponLagPosition.y, 0};
}

Quat ScopeWeaponRig::Sway() const {
  // This turns off the roll as well, whatever WeaponSwayRollAmount says.
  if (WeaponSwayAmount <= 0) return Quat::Identity;
  const float time = float(Clock::Game()) * WeaponSwaySpeed;
  // Centred on 0, so an amount of 0.35 sways about 0.175 degrees to either side. The rows lie 10
  // apart to keep the axes from moving as one.
  auto noise = [&](float row) { return engine::PerlinNoise(_swaySeed + row, time) - 0.5f; };
  return Quat::Euler(noise(0) * WeaponSwayAmount, noise(10) * WeaponSwayAmount, noise(20) * WeaponSwayRollAmount);
}

void ScopeWeaponRig::Describe(Type<ScopeWeaponRig>& type) {
  using Me = ScopeWeaponRig;
  type.Field("YawPivot", &Me::YawPivot);
  type.Field("PitchPivot", &Me::PitchPivot);
  type.Field("WeaponMount", &Me::WeaponMount);
  type.Field("ScopeCamera", &Me::ScopeCamera);
  type.Field("WeaponLagTime", &Me::WeaponLagTime);
  type.Field("MaxWeaponLagOffset", &Me::MaxWeaponLagOffset);
  type.Field("MaxWeaponLagPosition", &Me::MaxWeaponLagPosition);
  type.Field("RecoilPosition", &Me::RecoilPosition);
  type.Field("RecoilRotation", &Me::RecoilRotation);
  type.Field("RecoilRotationRandom", &Me::RecoilRotationRandom);
  type.Field("RecoilReturnTime", &Me::RecoilReturnTime);
  type.Field("WeaponSwayAmount", &Me::WeaponSwayAmount);
  type.Field("WeaponSwaySpeed", &Me::WeaponSwaySpeed);
  type.Field("WeaponSwayRollAmount", &Me::WeaponSwayRollAmount);
  type.Field("CameraLift", &Me::CameraLift);
  type.Field("CameraLiftTime", &Me::CameraLiftTime);
  type.Operation("Recoil", &Me::Recoil);
  type.Operation("AlignScopeCamera", &Me::AlignScopeCamera);
}
