/*
 * Fires from the frame loop while the trigger flag is set, at most one shot a frame.
 * ShootingUpdate decides whether a shot is due and takes the bullet, Shoot casts the ray and deals
 * the damage, and a pooled tracer is drawn to the point it gives back. _lastShotTime carries the
 * rhythm and is set ahead of the clock after a burst.
 */
#include "weapons/guns/WeaponHelicopterRifle.h"

#include "characters/damage/IDamageable.h"
#include "engine/physics/Physics.h"
#include "weapons/guns/Hitscan.h"
#include "weapons/impacts/BulletTracer.h"
#include "weapons/impacts/MaterialImpactManager.h"

void WeaponHelicopterRifle::OnCreate() {
  _tracers = Hitscan::MakeTracerPool([this] { return CreateTracer(); });
}

void WeaponHelicopterRifle::OnDestroy() {
  if (_tracers) _tracers->Clear();
}

BulletTracer* WeaponHelicopterRifle::CreateTracer() {
  ::BulletTracer* tracer = Object::Instantiate(BulletTracer.Get());
  if (tracer) tracer->Pool = _tracers.get();
  return tracer;
}

void WeaponHelicopterRifle::OnFrame() {
  if (_shootingInput && Clock::GameStep() > 0) ShootingUpdate();
}

void WeaponHelicopterRifle::ShootingUpdate() {
  const bool bursts = FireMode == FireModeTypes::Burst;
  // With the defaults, 0.085 s between shots, or 0.085 * 0.8 = 0.068 s within a burst.
  const double due = _lastShotTime + ShotDelay * (bursts ? BurstShotDelayMultiplier : 1);
  if (Clock::Game() < due || Bullets <= 0) return;
  // Due at 10.000 and reached at 10.010 in a step of 0.016, the shot counts as fired at 10.000, so
  // the lateness doesn't add up.
  const double now = Hitscan::ShotTime(due);
  // Refills only on reaching 0. A full 30 divides by a BurstCount of 3 just as 0 does, so the
  // burst still ends there.
  if (--Bullets == 0 && IgnoreConsumption()) Bullets = BulletMax;
  const Vec3 muzzle = ShootPoint->Position(), end = Shoot();
  if (::BulletTracer* tracer = _tracers->Get()) tracer->Init(muzzle, end);
  // The pause adds to the usual wait: 0.15 + 0.068 = 0.218 s with the defaults. From 30 bullets,
  // bursts end at 27, 24 and so on.
  _lastShotTime = bursts && Hitscan::EndsBurst(Bullets, BurstCount) ? now + BurstDelay : now;
  ShootEvent.Raise();
}

Vec3 WeaponHelicopterRifle::Shoot() {
  const Vec3 muzzle = ShootPoint->Position(), direction = ShootPoint->Forward();
  engine::RayHit hit;
  if (!engine::Physics::Raycast(muzzle, direction, hit)) return muzzle + direction * Hitscan::MissedTracerLength;

  DamageData damage = Hitscan::Record(*this, hit, direction);
  damage.Type = DamageType;
  // 15 gives 12.75 to 15 before the multiplier.
  damage.Value = Random::Range(0.85f, 1.f) * float(Damage) * DamageMultiplier;
  // Looks up through the parents, so a hit on a part reaches its owner. Unlike Hitscan::Strike, it
  // sets no impulse and shows the impact whatever OnDamage answers.
  if (auto* struck = hit.Self()->GetInParents<IDamageable>()) struck->OnDamage(damage);
  if (MaterialImpactManager::Instance) MaterialImpactManager::Instance->InstantiateImpact(hit, true);
  return hit.Point;
}

void WeaponHelicopterRifle::SelectFireMode(int modeIndex) {
  // Tested before the cast, and relies on the modes being numbered without gaps.
  const bool known = modeIndex >= int(FireModeTypes::Auto) && modeIndex <= int(FireModeTypes::Single);
  if (known && CanSwitchFireMode()) FireMode = FireModeTypes(modeIndex);
}

void WeaponHelicopterRifle::Describe(Type<WeaponHelicopterRifle>& type) {
  using Me = WeaponHelicopterRifle;
  type.Base<Weapon>();
  DescribeFireMode(type);
  type.Field("BulletTracer", &Me::BulletTracer);
  type.Field("Damage", &Me::Damage);
  type.Field("Spread", &Me::Spread);
  type.Field("ShotDelay", &Me::ShotDelay);
  type.Field("DamageType", &Me::DamageType);
  type.Field("FireMode", &Me::FireMode);
  type.Field("BurstShotDelayMultiplier", &Me::BurstShotDelayMultiplier);
  type.Field("BurstDelay", &Me::BurstDelay);
  type.Field("BurstCount", &Me::BurstCount);
  type.Field("Bullets", &Me::Bullets);
  type.Field("BulletMax", &Me::BulletMax);
  type.Field("ShootPoint", &Me::ShootPoint);
  type.Operation("SwitchFireMode", &Me::SwitchFireMode);
}
