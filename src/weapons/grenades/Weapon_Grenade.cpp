/*
 * Shows an arc while the trigger is held, then throws one grenade along that same arc.
 * OnActionPress keeps renewing the origin, velocity and settings; OnActionEnd either drops them or
 * starts PrepareToThrowIE, which leans out and raises ShootEvent. ReleaseThrow, called from
 * outside, launches with the stored values, and DelayedEnd brings the state back to Idle.
 * CancelThrowInternal can break this off at each stage.
 */
#include "weapons/grenades/Weapon_Grenade.h"

#include "engine/physics/Physics.h"
#include "weapons/base/AmmoEntry.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/GrenadeProjectile.h"
#include "weapons/grenades/GrenadeTrajectoryPreview.h"

namespace {

constexpr float LeanOutTime = 0.25f, FollowThroughTime = 0.4f;  // seconds before the swing, and after the release
constexpr float LeastFlatDistance = 0.01f;

}  // namespace

void Weapon_Grenade::OnCreate() {
  if (TrajectoryPreview) TrajectoryPreview->Hide();
}

void Weapon_Grenade::OnGrip() {
  CancelThrowInternal();
  SetLookOutControl(true);
}

void Weapon_Grenade::OnUnGrip() {
  CancelThrowInternal();
  SetLookOutControl(false);
}

// --- supply ---
int Weapon_Grenade::Count() const { return ConsumableEntry() ? ConsumableEntry()->Reserve() : 0; }

void Weapon_Grenade::SetCount(int count) {
  if (ConsumableEntry()) ConsumableEntry()->Set(count);
}

void Weapon_Grenade::ApplyWeaponUserData(const WeaponUserData&) {
  if (const WeaponDataSO* data = WeaponData.Get()) {
    // The projectile's own values go in beside the keys, and the results replace the authored
    // _damage and _radius.
    _damage = float(data->Upgrades.GetParameterI(data, WeaponDataSO::DamageKey, int(Projectile->Damage)));
    _radius = data->Upgrades.GetParameterF(data, "Radius", Projectile->ExplosionRadius);
  }
  UpdateVisual();
}

void Weapon_Grenade::UpdateVisual() {
  // _released hides it through the follow-through even if more are left; DelayedEnd shows the next
  // one.
  if (Visual) Visual->SetActive(Count() > 0 && !_released);
}

// --- aiming ---
void Weapon_Grenade::SetThrowOrigin(Vec3 position, Vec3 aimPoint) {
  ShootPoint()->SetPose(position, Quat::Look(aimPoint - position));
}

void Weapon_Grenade::OnActionStart() {
  if (_throwState != States::Idle || Count() <= 0) return;
  // Forgets the last arc, so that letting go before a new one was computed cancels instead of
  // throwing along the old one.
  CancelThrowInternal();
  SetLookOutControl(true);
  _throwState = States::Start;
}

void Weapon_Grenade::OnActionPress() {
  if (_throwState == States::Start && HasAimTarget() && Count() > 0) UpdateTrajectory();
}

void Weapon_Grenade::UpdateTrajectory() {
  _throwOrigin = ShootPoint()->Position();
  std::optional<Vec3> velocity = CalculateThrowVelocity(_throwOrigin, AimTarget(), engine::Physics::Gravity);
  // Without a solution the preview still gets a call, with no speed, and the throw is blocked
  // below.
  _throwVelocity = velocity.value_or(Vec3::Zero);
  _throwSettings = CreateGrenadeThrowSettings();
  // Throw makes the same choice by the sign of _radius, so the circle shown fits the explosion.
  const float impactRadius = _radius >= 0 ? _radius : Projectile->ExplosionRadius;
  const Vec3 end = TrajectoryPreview->Show(_throwOrigin, _throwVelocity, impactRadius, _throwSettings).Position;
  // Exactly MinThrowDistance still counts as too close. Written as a negated "greater", it also
  // blocks when the distance is not a number.
  _blockedBySafety = !velocity || !(Distance(_throwOrigin, end) > MinThrowDistance);
  _hasTrajectory = true;
  TrajectoryPreview->UpdateTrajectoryColor(_blockedBySafety);
}

std::optional<Vec3> Weapon_Grenade::CalculateThrowVelocity(Vec3 startPosition, Vec3 targetPosition,
                                                           Vec3 gravity) const {
  Vec3 way = targetPosition - startPosition;
  // Beyond the limit the height is dropped too: a target 30 m off and 5 m up becomes a point 18 m
  // off, level with the start.
  if (way.Flat().Length() > _maxThrowDistance) way = way.Flat().Normalized() * _maxThrowDistance;
  float distance = way.Flat().Length();
  // Keeps the divisions below from dividing by zero; the negated form also catches a distance that
  // is not a number.
  if (!(distance >= LeastFlatDistance) || _throwSpeed <= 0) return {};
  float time = distance / _throwSpeed;
  // Solves way = v * t + g * t * t / 2 for v, so the speed over the ground stays _throwSpeed and
  // only the climb varies. With gravity.y at -10, a level target 15 m off at speed 15 takes 1 s
  // and needs 5 m/s upwards; one 18 m off takes 1.2 s and needs 6.
  return (way - Vec3::Up * (0.5f * gravity.y * time * time)) / time;
}

GrenadeTrajectorySimulator::Settings Weapon_Grenade::CreateGrenadeThrowSettings() const {
  return {.Gravity = engine::Physics::Gravity,
          .CollisionMask = CollisionMask,
          .CollisionRadius = _collisionRadius,
          .FuseTime = _fuseTime,
          .MaxGroundAngle = _maxGroundAngle,
          .BounceRetention = _bounceRetention,
          .TangentRetention = _tangentRetention};
}

// --- throwing ---
void Weapon_Grenade::OnActionEnd(bool canceled) {
  if (_throwState != States::Start) return;
  if (canceled || !ActionActive() || !_hasTrajectory || _blockedBySafety || Count() <= 0) return CancelThrowInternal();
  // Freezes the arc as well, since OnActionPress renews it only in Start.
  _throwState = States::Throw;
  TrajectoryPreview->Hide();
  StartRoutine(PrepareToThrowIE());
}

Routine Weapon_Grenade::PrepareToThrowIE() {
  co_await NextFrame();
  SetLookOutControlState(true);
  co_await NextFrame();
  co_await Seconds(LeanOutTime);
  // Only the signal: the state stays Throw until ReleaseThrow or a cancel comes.
  ShootEvent.Raise();
}

void Weapon_Grenade::ReleaseThrow() {
  // The state is still Throw during the follow-through, so _released is what stops a second signal
  // from throwing again.
  if (_throwState == States::Throw && !_released) Throw();
}

void Weapon_Grenade::Throw() {
  // Must stay ahead of starting DelayedEnd, which it would stop as well.
  StopAllRoutines();  // a signal may come before the swing was asked for
  _released = true;
  // Starts from the stored origin, not from where the shoot point is by now, or the flight would
  // leave the arc that was shown.
  auto* grenade =
      Object::Instantiate(Projectile->Self(), _throwOrigin, ShootPoint()->Rotation())->Get<GrenadeProjectile>();
  if (_damage >= 0) grenade->Damage = _damage * DamageMultiplier;
  if (_radius >= 0) grenade->ExplosionRadius = _radius;
  grenade->Launch(_throwOrigin, _throwVelocity, _throwSettings, OwnerID);
  UpdateVisual();
  StartRoutine(DelayedEnd());
  SetCount(Count() - 1);  // last: who hears that none is left may take the weapon away
}

Routine Weapon_Grenade::DelayedEnd() {
  co_await Seconds(FollowThroughTime);
  SetLookOutControlState(false);
  co_await NextFrame();
  // Until here SwapLock holds and OnActionStart refuses a new throw.
  _throwState = States::Idle;
  _hasTrajectory = _released = false;
  UpdateVisual();
  ThrowCompleted.Raise();
}

// Brings back Idle from whatever state, also when there is nothing to cancel. It leaves the count
// alone and doesn't raise ThrowCompleted; a grenade that was already launched flies on.
void Weapon_Grenade::CancelThrowInternal() {
  StopAllRoutines();
  if (TrajectoryPreview) TrajectoryPreview->Hide();
  SetLookOutControlState(false);
  _throwState = States::Idle;
  _hasTrajectory = _blockedBySafety = _released = false;
  UpdateVisual();
}

void Weapon_Grenade::Describe(Type<Weapon_Grenade>& type) {
  using Me = Weapon_Grenade;
  type.Base<Weapon>();
  type.Implements<IWeaponActionsLocker>();
  DescribeSockets(type);
  type.Implements<IWeaponThrow>();
  type.Implements<IWeaponConsumable>();
  type.Implements<IWeaponUserData>();
  type.Field("Projectile", &Me::Projectile);
  type.Field("TrajectoryPreview", &Me::TrajectoryPreview);
  type.Field("Visual", &Me::Visual);
  type.Field("_damage", &Me::_damage);
  type.Field("_radius", &Me::_radius);
  type.Field("_fuseTime", &Me::_fuseTime);
  type.Field("_throwSpeed", &Me::_throwSpeed);
  type.Field("_maxThrowDistance", &Me::_maxThrowDistance);
  type.Field("_maxGroundAngle", &Me::_maxGroundAngle);
  type.Field("_bounceRetention", &Me::_bounceRetention);
  type.Field("_tangentRetention", &Me::_tangentRetention);
  type.Field("_collisionRadius", &Me::_collisionRadius);
  type.Field("CollisionMask", &Me::CollisionMask);
  type.Field("MinThrowDistance", &Me::MinThrowDistance);
  type.Operation("CancelThrow", &Me::CancelThrow);
}
