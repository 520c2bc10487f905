/*
 * While the trigger is held, each frame asks whether a shot is due. A due shot takes one round and
 * casts a random number of rays from the muzzle, each settled at once. A ray that hits deals
 * damage scaled by distance, may add a fire record by chance, and leaves a pooled fire dot; hit or
 * miss, it asks for a pooled tracer. Both pools come from OnCreate, and until then ShootingUpdate
 * returns without firing.
 */
#include "weapons/flames/Weapon_Firegun.h"

#include "characters/damage/IDamageable.h"
#include "core/events/GameEvents.h"
#include "engine/physics/Physics.h"
#include "weapons/guns/Hitscan.h"
#include "weapons/impacts/BulletTracer.h"
#include "weapons/impacts/MaterialImpactManager.h"

namespace {

constexpr float ScatterAt = 100, WidestScatter = 20, OffSurface = 0.01f;  // metres

// A copy that finds its way back.
template <class T>
T* CopyFor(const std::unique_ptr<ObjectPool<T>>& pool, const Ref<T>& pattern) {
  T* copy = Object::Instantiate(pattern.Get());
  if (!copy) return nullptr;
  copy->Pool = pool.get();
  copy->Self()->SetActive(false);
  return copy;
}

}  // namespace

void Weapon_Firegun::OnCreate() {
  // The lambda reads _tracers when it runs, not when it is made. A copy made before this
  // assignment is done would get a null Pool.
  _tracers = Hitscan::MakeTracerPool([this] { return CopyFor(_tracers, BulletTracer); });
  _dots = std::make_unique<ObjectPool<MaterialImpact>>(
      ObjectPool<MaterialImpact>::Calls{.Create = [this] { return CopyFor(_dots, FireDot); },
                                        .Return = [](MaterialImpact& dot) { dot.Self()->SetActive(false); }});
}

void Weapon_Firegun::OnDestroy() {
  if (_tracers) _tracers->Clear();
  if (_dots) _dots->Clear();
}

void Weapon_Firegun::OnFrame() {
  if (_triggerDown) ShootingUpdate();
}

void Weapon_Firegun::ShootingUpdate() {
  // _lastShotTime starts at minus infinity, so the first shot is due at once.
  const double due = _lastShotTime + ShotDelay;
  if (!_tracers || Clock::Game() < due || Bullets() <= 0) return;
  _lastShotTime = Hitscan::ShotTime(due);
  SetBullets(Bullets() - 1);
  const engine::Pose muzzle = (ShootPoint() ? ShootPoint() : Self())->World();
  // With Spray 1 and Spread 0.5 this is 1 * 20 * 0.5 = 10, against 100 forward. Multiplying two
  // random points below crowds the pellets towards the middle: 0.5 * 0.5 is only 0.25 of the
  // scatter.
  const float scatter = Spray * WidestScatter * (1 - engine::Clamp01(Spread));
  for (int pellets = Random::Range(BuckshotMin, BuckshotMax); pellets > 0; --pellets) {
    const Vec2 outer = Random::InsideCircle(), inner = Random::InsideCircle();
    const Vec3 direction =
        muzzle.Rotation * Vec3{outer.x * inner.x * scatter, outer.y * inner.y * scatter, ScatterAt}.Normalized();
    Vec3 end = muzzle.Position + direction * Hitscan::MissedTracerLength;
    if (engine::RayHit hit; engine::Physics::Raycast(muzzle.Position, direction, hit)) {
      end = hit.Point;
      Strike(hit, direction);
      if (MaterialImpactManager::Instance) MaterialImpactManager::Instance->InstantiateImpact(hit, true);
      GameEvents::RaiseWeaponHit(hit.Material());
      LeaveFire(hit);
    }
    if (::BulletTracer* tracer = _tracers->Get()) tracer->Init(muzzle.Position, end);
  }
  ShootEvent.Raise();
}

void Weapon_Firegun::Strike(const engine::RayHit& hit, Vec3 direction) {
  auto* struck = hit.Target()->GetInParents<IDamageable>();
  if (!struck) return;
  // A hit at 5 m with a ShootDistance of 20 reads the curve at 0.25, and past 20 m it stays at 1.
  // A ShootDistance of 0 would divide by zero, so the curve is then read at its start, however far
  // the hit.
  const float share = ShootDistance == 0 ? 0 : engine::Clamp01(hit.Distance / ShootDistance);
  DamageData damage = Hitscan::Record(*this, hit, direction);
  damage.Type = DamageTypes::Shotgun;
  damage.Value = DamageDecay.Evaluate(share) * Random::Range(0.85f, 1.f) * float(Damage) * DamageMultiplier;
  const DamageResult result = struck->OnDamage(damage);

  // The fire goes as a second record with no value of its own. It is rolled whether or not the
  // first was applied, and its result is dropped: the event below depends on the pellet's damage
  // alone.
  if (Random::Range(0.f, 100.f) < FireProbability) {
    DamageData fire = damage;
    fire.Type = DamageTypes::Fire;
    fire.Phase = DamageData::DamagePhase::Contact;  // nothing catches fire from any other
    fire.Value = 0;
    struck->OnDamage(fire);
  }
  if (result.IsApplied) GameEvents::RaiseWeaponHitWithDamage(this, damage.SourceTag, damage);
}

void Weapon_Firegun::LeaveFire(const engine::RayHit& hit) {
  MaterialImpact* dot = _dots->Get();
  if (!dot) return;
  // Posed while still inactive, so a reused dot isn't shown where it last lay.
  dot->Self()->SetPose(hit.Point + hit.Normal * OffSurface, Quat::Look(hit.Normal));
  dot->Self()->SetActive(true);
  dot->PlaceDecal(true, hit.Collider.Get());
}

void Weapon_Firegun::Describe(Type<Weapon_Firegun>& type) {
  using Me = Weapon_Firegun;
  type.Base<Weapon>();
  DescribeSockets(type);
  DescribeReloadable(type);
  type.Field("BulletTracer", &Me::BulletTracer);
  type.Field("FireDot", &Me::FireDot);
  type.Field("FireProbability", &Me::FireProbability);
  type.Field("Damage", &Me::Damage);
  type.Field("Spread", &Me::Spread);
  type.Field("ShotDelay", &Me::ShotDelay);
  type.Field("ShootDistance", &Me::ShootDistance);
  type.Field("DamageDecay", &Me::DamageDecay);
  type.Field("Spray", &Me::Spray);
  type.Field("BuckshotMin", &Me::BuckshotMin);
  type.Field("BuckshotMax", &Me::BuckshotMax);
  type.Field("SingleReload", &Me::SingleReload);
  // Called this way it doesn't look at _triggerDown; the delay and the bullets still hold it back.
  type.Operation("ShootingUpdate", &Me::ShootingUpdate);
}
