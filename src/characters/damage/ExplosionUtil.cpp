/*
 * Finds who is in reach of a point and hands them damage. Explosion asks the physics for
 * overlapping colliders and takes a receiver on the collider's own object; Cast sends rays and
 * also looks for one further up. In both, Damaged lets an object through once per call, however
 * many of its colliders are met. SphereRayCast gives the bare hits of the same fan, with no early
 * end.
 */
#include "characters/damage/ExplosionUtil.h"

#include <algorithm>

#include "characters/damage/IDamageable.h"

using engine::Collider;
using engine::Physics;
using engine::RayHit;
using engine::Triggers;

namespace {

constexpr float FarthestSight = 100;  // metres

// What a blast has damaged so far.
class Damaged {
 public:
  // The object that the receiver stands for; null when it had its share.
  Object* Take(const IDamageable* receiver, Object* hitObject) {
    // Several hitboxes of one body name the same object, so only the first of them passes the hit
    // on.
    Object* object = receiver->GetDamagedObject();
    if (!object) object = hitObject;
    if (std::find(_objects.begin(), _objects.end(), object->Id()) != _objects.end()) return nullptr;
    _objects.push_back(object->Id());
    return object;
  }

 private:
  std::vector<uint32_t> _objects;
};

// The first hit on each collider by a fan of rays, until `enough` says so of a new one.
template <class Enough>
std::vector<RayHit> CastFan(Vec3 position, Vec3 forward, float radius, int step, LayerMask layers, Enough enough) {
  std::vector<RayHit> hits;
  RayHit hit;
  if (step <= 0) return hits;
  // With a step of 5 each angle runs from 0 to 350: 71 values, 5041 rays at most. A step of 0
  // would never end, hence the test above.
  for (int yaw = 0; yaw < 360 - step; yaw += step)
    for (int pitch = 0; pitch < 360 - step; pitch += step) {
      Vec3 direction = Quat::Euler(float(pitch), float(yaw), 0) * forward;
      if (!Physics::Raycast(position, direction, hit, radius, layers, Triggers::Ignore)) continue;
      auto known = [&](const RayHit& other) { return other.Collider == hit.Collider; };
      // Neighbouring rays often meet the same collider, so the newest hits are searched first.
      if (std::any_of(hits.rbegin(), hits.rend(), known)) continue;
      if (enough(hits.emplace_back(hit))) return hits;
    }
  return hits;
}

// Whom a hit on the collider would hurt, or null.
Object* VictimOf(const Collider& collider) {
  const IDamageable* receiver = collider.Self()->GetInParents<IDamageable>();
  if (!receiver) return nullptr;
  Object* victim = receiver->GetDamagedObject();
  return victim ? victim : collider.Self();
}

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
    // The copy comes first, so the blast's own values win over those in refData.
    DamageData data = refData ? *refData : DamageData();
    data.Type = DamageTypes::Explosion;
    data.Value = damage;
    data.Direction = direction;
    // The hit is filled only by a sight test that met the target; else the object's own position
    // stands in.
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
  const Vec3 way = targetCollider->Bounds().Center - castPoint;
  return !Physics::Raycast(castPoint, way, hit, std::min(way.Length(), FarthestSight)) ||
         hit.Collider == targetCollider;
}

void ExplosionUtil::Cast(Vec3 position, float radius, float damage, const DamageType& damageType,
                         const Object* excludeTransform) {
  // Thousands of rays: only as long as somebody within reach hasn't been found.
  Collider* near[64];
  const int count = Physics::OverlapSphere(position, radius, near, LayerMask::All, Triggers::Ignore);
  // A full buffer of 64 may have left colliders out; then the search can't end early.
  const bool allKnown = count < int(std::size(near));
  // From near up to sought stand the colliders whose victim no ray has met yet.
  Collider** sought = std::remove_if(near, near + count, [](Collider* collider) { return !VictimOf(*collider); });
  if (allKnown && sought == near) return;
  auto allFound = [&](const RayHit& hit) {
    if (hit.Target() == excludeTransform) return false;
    const Object* victim = VictimOf(*hit.Collider);
    // One hit strikes off all colliders of that victim: with three on a body, meeting an arm is
    // enough.
    sought = std::remove_if(near, sought, [victim](Collider* collider) { return VictimOf(*collider) == victim; });
    return allKnown && sought == near;
  };

  Damaged damaged;
  // The whole fan is cast before the first OnDamage, so the pointers in near are not used after a
  // hit has destroyed something.
  for (const RayHit& hit : CastFan(position, Vec3::Forward, radius, 5, LayerMask::All, allFound)) {
    if (!hit.Collider || hit.Target() == excludeTransform) continue;
    Object* object = hit.Self();
    IDamageable* receiver = object->GetInParents<IDamageable>();
    Object* damagedObject = receiver ? damaged.Take(receiver, object) : nullptr;
    if (!damagedObject) continue;
    receiver->OnDamage({damageType, damage, {}, hit.Point, hit.Normal, 0, 0, damagedObject, object});
  }
}

std::vector<RayHit> SphereRayCast::Cast(Vec3 position, Vec3 forward, float radius, int step, LayerMask ignoredLayers) {
  // Inverted, since CastFan wants the layers to hit.
  return CastFan(position, forward, radius, step, {~ignoredLayers.Bits}, [](const RayHit&) { return false; });
}

void SphereRayCast::Describe(Type<SphereRayCast>& type) {
  type.Field("DebugRadius", &SphereRayCast::DebugRadius);
  type.Field("DebugStep", &SphereRayCast::DebugStep);
}
