/*
 * Sends a hit on, weakened, to the first thing that a second ray finds behind the surface, and
 * answers Rejected if nothing there takes damage.
 */
#include "characters/damage/ShotThrough.h"

#include "engine/physics/Physics.h"
#include "weapons/impacts/MaterialImpactManager.h"

DamageResult ShotThrough::OnDamage(DamageData damage) {
  if (_passing) return DamageResult::Rejected;  // its own shot: it is thicker than its Thickness
  OnApplyDamage(damage);
  engine::RayHit behind;
  if (!engine::Physics::Raycast(damage.Point + damage.Direction * Thickness, damage.Direction, behind))
    return DamageResult::Rejected;
  IDamageable* receiver = behind.Target()->Get<IDamageable>();
  if (!receiver) return DamageResult::Rejected;

  // At 0.5, a hit of 40 goes on as 20.
  damage.Value *= DamagageReduceMultiplier;
  damage.Point = behind.Point;
  damage.HitObject = behind.Target();
  // Up only during this call: a hit that comes back here is turned away instead of going round
  // again.
  _passing = true;
  receiver->OnDamage(damage);
  _passing = false;
  if (MaterialImpactManager::Instance) MaterialImpactManager::Instance->InstantiateImpact(behind, true);
  return DamageResult::Applied;
}

void ShotThrough::Describe(Type<ShotThrough>& type) {
  type.Implements<IDamageable>();
  type.Field("DamagageReduceMultiplier", &ShotThrough::DamagageReduceMultiplier);
  type.Field("Thickness", &ShotThrough::Thickness);
}
