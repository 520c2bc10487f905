#include "characters/damage/ShotThrough.h"

#include "engine/physics/Physics.h"
#include "weapons/impacts/MaterialImpactManager.h"

DamageResult ShotThrough::OnDamage(DamageData damage) {
  OnApplyDamage(damage);

  // The ray may start in front of this surface again, or of one that lies on it: those it has passed don't count.
  engine::RayHit hits[8];
  const engine::RayHit* behind = nullptr;
  int count = engine::Physics::RaycastAll(damage.Point + damage.Direction * Thickness, damage.Direction, hits);
  for (int i = 0; i < count && !behind; ++i) {
    auto* through = hits[i].Target()->Get<ShotThrough>();
    if (through != this && !(through && through->_passing)) behind = &hits[i];
  }
  IDamageable* receiver = behind ? behind->Target()->Get<IDamageable>() : nullptr;
  if (!receiver) return DamageResult::Rejected;

  damage.Value *= DamagageReduceMultiplier;
  damage.Point = behind->Point;
  damage.HitObject = behind->Target();
  struct Passing {
    bool& Mark;
    ~Passing() { Mark = false; }
  } passing{_passing = true};
  receiver->OnDamage(damage);
  if (MaterialImpactManager::Instance) MaterialImpactManager::Instance->InstantiateImpact(*behind, true);
  return DamageResult::Applied;
}

void ShotThrough::Describe(Type<ShotThrough>& type) {
  type.Implements<IDamageable>();
  type.Field("DamagageReduceMultiplier", &ShotThrough::DamagageReduceMultiplier);
  type.Field("Thickness", &ShotThrough::Thickness);
}
