#include "characters/damage/ExplosionUtil.h"

#include <algorithm>

#include "characters/damage/IDamageable.h"

using engine::Collider;
using engine::Physics;
using engine::RayHit;
using engine::Triggers;

namespace {

// What a blast has damaged so far.
class Damaged {
 public:
  // The object that the receiver stands for; null when it had its share.
  Object* Take(const IDamageable* receiver, Object* hitObject) {
    Object* object = receiver->GetDamagedObject();
    if (!object) object = hitObject;
    if (std::find(_objects.begin(), _objects.end(), object->Id()) != _objects.end()) return nullptr;
    _objects.push_back(object->Id());
    return object;
  }

 private:
  std::vector<uint32_t> _objects;
};

}  // namespace

void ExplosionUtil::Explosion(Vec3 position, float radius, float damage, float force, bool castToTargets,
                              const Object* excludeTransform, const DamageData* refData) {
  std::vector<Collider*> found = Physics::OverlapSphere(position, radius);
  std::vector<Ref<Collider>> colliders(found.begin(), found.end());  // what is hit may end others at once
  Damaged damaged;
  for (const Ref<Collider>& collider : colliders) {
    if (!collider || collider->Self() == excludeTransform) continue;
    Object* object = collider->Self();
    IDamageable* receiver = object->Get<IDamageable>();
    RayHit hit;
    if (!receiver || (castToTargets && !CastToTarget(position, collider.Get(), hit))) continue;
    Object* damagedObject = damaged.Take(receiver, object);
    if (!damagedObject) continue;

    Vec3 direction = (object->Position() - position).Normalized();
    DamageData data = refData ? *refData : DamageData();
    data.Type = DamageTypes::Explosion;
    data.Value = damage;
    data.Direction = direction;
    data.Point = hit.Collider ? hit.Point : object->Position();
    data.Normal = hit.Collider ? hit.Normal : direction;
    data.Impulse = force;
    data.DamagedObject = damagedObject;
    data.HitObject = object;
    receiver->OnDamage(std::move(data));
  }
}

bool ExplosionUtil::CastToTarget(Vec3 castPoint, const Collider* targetCollider, RayHit& hit) {
  hit = {};
  Vec3 direction = (targetCollider->Bounds().Center - castPoint).Normalized();
  return !Physics::Raycast(castPoint, direction, hit, 100) || hit.Collider == targetCollider;
}

void ExplosionUtil::Cast(Vec3 position, float radius, float damage, const DamageType& damageType,
                         const Object* excludeTransform) {
  // Thousands of rays: only where there is somebody to be hit.
  Collider* near[64];
  int count = Physics::OverlapSphere(position, radius, near, LayerMask::All, Triggers::Ignore);
  auto takesDamage = [](Collider* collider) { return collider->Self()->GetInParents<IDamageable>() != nullptr; };
  if (count < int(std::size(near)) && std::none_of(near, near + count, takesDamage)) return;

  Damaged damaged;
  for (const RayHit& hit : SphereRayCast::Cast(position, Vec3::Forward, radius, 5, {})) {
    if (!hit.Collider || hit.Target() == excludeTransform) continue;
    Object* object = hit.Self();
    IDamageable* receiver = object->GetInParents<IDamageable>();
    Object* damagedObject = receiver ? damaged.Take(receiver, object) : nullptr;
    if (!damagedObject) continue;
    receiver->OnDamage({damageType, damage, {}, hit.Point, hit.Normal, 0, 0, damagedObject, object});
  }
}

std::vector<RayHit> SphereRayCast::Cast(Vec3 position, Vec3 forward, float radius, int step, LayerMask ignoredLayers) {
  std::vector<RayHit> hits;
  RayHit hit;
  if (step <= 0) return hits;
  for (int yaw = 0; yaw < 360 - step; yaw += step)
    for (int pitch = 0; pitch < 360 - step; pitch += step) {
      Vec3 direction = Quat::Euler(float(pitch), float(yaw), 0) * forward;
      if (!Physics::Raycast(position, direction, hit, radius, LayerMask{~ignoredLayers.Bits}, Triggers::Ignore))
        continue;
      auto known = [&](const RayHit& other) { return other.Collider == hit.Collider; };
      if (std::none_of(hits.rbegin(), hits.rend(), known)) hits.push_back(hit);
    }
  return hits;
}

void SphereRayCast::Describe(Type<SphereRayCast>& type) {
  type.Field("DebugRadius", &SphereRayCast::DebugRadius);
  type.Field("DebugStep", &SphereRayCast::DebugStep);
}
