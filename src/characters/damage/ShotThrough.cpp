#include "characters/damage/ShotThrough.h"

#include "engine/physics/Physics.h"
#include "weapons/impacts/MaterialImpactManager.h"

DamageResult ShotThrough::OnDamage(DamageData damage) {
  if (_passing) return DamageResult::Rejected;  // its own shot, handed back by a hitbox that stands elsewhere
  OnApplyDamage(damage);
  struct Passing {
    bool& Mark;
    ~Passing() { Mark = false; }
  } passing{_passing = true};

  // The ray may start in front of this surface again, or of one that lies on it: those it has passed don't count.
  auto passed = [](const engine::RayHit& hit) {
    const IDamageable* nearest = hit.Self()->GetInParents<IDamageable>();
    const Object* whole = nearest ? nearest->GetDamagedObject() : nullptr;  // of which a hitbox is a part
    return std::ranges::any_of(std::array<const Object*, 2>{hit.Self(), whole}, [](const Object* object) {
      const auto* through = object ? object->Get<ShotThrough>() : nullptr;
      return through && through->_passing;
    });
  };
  engine::RayHit hits[8];
  const engine::RayHit* behind = nullptr;
  int count = engine::Physics::RaycastAll(damage.Point + damage.Direction * Thickness, damage.Direction, hits);
  for (int i = 0; i < count && !behind; ++i)
    if (!passed(hits[i])) behind = &hits[i];
  IDamageable* receiver = behind ? behind->Target()->Get<IDamageable>() : nullptr;
  if (!receiver) return DamageResult::Rejected;

  damage.Value *= DamagageReduceMultiplier;
  damage.Point = behind->Point;
  damage.HitObject = behind->Target();
  receiver->OnDamage(damage);
  if (MaterialImpactManager::Instance) MaterialImpactManager::Instance->InstantiateImpact(*behind, true);
  return DamageResult::Applied;
}

void ShotThrough::Describe(Type<ShotThrough>& type) {
  type.Implements<IDamageable>();
  type.Field("DamagageReduceMultiplier", &ShotThrough::DamagageReduceMultiplier);
  type.Field("Thickness", &ShotThrough::Thickness);
}
