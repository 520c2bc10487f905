/*
 * The steps that guns with instant hits share: straying the line, filling in the damage record,
 * dealing it with its effects, and pooling tracers. It keeps no state; the gun casts its own ray
 * and owns its pool. Strike takes what Record made, once the gun has added its own values.
 */
#include "weapons/guns/Hitscan.h"

#include "characters/damage/IDamageable.h"
#include "core/events/GameEvents.h"
#include "engine/physics/Physics.h"
#include "weapons/base/AmmoDataSO.h"
#include "weapons/base/Weapon.h"
#include "weapons/impacts/BulletTracer.h"
#include "weapons/impacts/MaterialImpactManager.h"

// Two separate draws, sideways and upwards, each scaled by the radius. The sum isn't of unit
// length, so a caller that needs a direction has to normalize it.
Vec3 Hitscan::Scatter(const Object& muzzle, Vec3 direction, float radius) {
  float right = radius * Weapon::RandomGaussian();
  float up = radius * Weapon::RandomGaussian();
  return direction + muzzle.Up() * up + muzzle.Right() * right;
}

DamageData Hitscan::Record(const Weapon& gun, const engine::RayHit& hit, Vec3 direction) {
  DamageData damage;
  damage.Direction = direction;
  damage.Point = hit.Point;
  damage.Normal = hit.Normal;
  damage.HitObject = hit.Self();
  damage.SourceTag = gun.OwnerID;
  return damage;
}

void Hitscan::Strike(Weapon& gun, const AmmoDataSO* ammo, const engine::RayHit& hit, DamageData damage,
                     bool bulletHole) {
  damage.Impulse = ammo ? ammo->GetFadedImpulse(hit.Distance) : 0;
  DamageResult result;
  if (auto* struck = hit.Self()->Get<IDamageable>()) {
    // Set before OnDamage, so that both the receiver and the event's listeners get it.
    damage.DamagedObject = struck->GetDamagedObject();
    result = struck->OnDamage(damage);
    if (result.IsApplied) GameEvents::RaiseWeaponHitWithDamage(&gun, damage.SourceTag, damage);
  }
  // What can't be damaged leaves the result at its defaults. An ignored hit shows no impact, yet
  // RaiseWeaponHit below still goes out.
  if (!result.IsIgnored && MaterialImpactManager::Instance)
    MaterialImpactManager::Instance->InstantiateImpact(hit, bulletHole);
  GameEvents::RaiseWeaponHit(hit.Material());
}

std::unique_ptr<ObjectPool<BulletTracer>> Hitscan::MakeTracerPool(std::function<BulletTracer*()> create) {
  return std::make_unique<ObjectPool<BulletTracer>>(
      ObjectPool<BulletTracer>::Calls{.Create = std::move(create),
                                      .Take = [](BulletTracer& tracer) { tracer.Self()->SetActive(true); },
                                      .Return = [](BulletTracer& tracer) { tracer.Self()->SetActive(false); }});
}

BulletTracer* Hitscan::CreateTracer(const AmmoDataSO* ammo, ObjectPool<BulletTracer>* pool) {
  BulletTracer* tracer = ammo ? Object::Instantiate(ammo->TracerPrefab.Get()) : nullptr;
  // The guns test what their pool gives them before they use it, so a missing template costs only
  // the tracer.
  if (!tracer) return nullptr;
  tracer->Pool = pool;
  tracer->Self()->Name = "PooledTracer";
  return tracer;
}
