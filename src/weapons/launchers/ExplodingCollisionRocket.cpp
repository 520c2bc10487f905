/*
 * Flies a rocket by fixed steps: each turns it, sweeps the stretch ahead, then moves it on or sets
 * it off. Contact, the timer and outside calls meet in one Explosion, which deals the damage,
 * raises the event, leaves an effect and destroys the rocket. RocketTrail can outlive it because
 * the event comes before the destruction.
 */
#include "weapons/launchers/ExplodingCollisionRocket.h"

#include "characters/damage/ExplosionUtil.h"
#include "core/device/HapticImpulse.h"
#include "engine/render/renderers/ParticleEffect.h"

using engine::Physics;
using engine::RayHit;
using engine::Triggers;

bool ExplodingCollisionRocket::CastPath(Vec3 position, Vec3 direction, float distance, float radius, RayHit& hit) {
  if (radius <= 0) return Physics::Raycast(position, direction, hit, distance, LayerMask::Default, Triggers::Ignore);
  return Physics::SphereCast(position, radius, direction, hit, distance, LayerMask::Default, Triggers::Ignore);
}

void ExplodingCollisionRocket::SetTarget(Object* target, const RayHit& hit) {
  if (!target) return;
  _aimTarget = target;
  // Kept in the target's own space, the point follows the target as it moves and turns.
  _hitPointLocal = target->ToLocal(hit.Point);
}

void ExplodingCollisionRocket::OnFixedStep() {
  if (_exploded) return;
  MoveFixedUpdate();
  // A rocket that has just hit still counts this step; if its time runs out too, Explosion ignores
  // the second call.
  AutoDestroyTimer();
}

void ExplodingCollisionRocket::MoveFixedUpdate() {
  const Vec3 position = Self()->Position();
  Quat rotation = Self()->Rotation();
  // Within 1 cm of the point the direction means little, so the last rotation stays. Without a
  // target it stays as well.
  if (_aimTarget)
    if (Vec3 way = _aimTarget->ToWorld(_hitPointLocal) - position; way.SqrLength() > 0.0001f)
      rotation = Quat::Look(way);
  const Vec3 direction = rotation.Forward();
  const float step = Speed * Clock::FixedStep;
  RayHit hit;
  // Testing the whole step before moving keeps a fast rocket from jumping through thin things: at
  // 20 m/s and 50 steps a second, each step is 0.4 m long.
  if (!CastPath(position, direction, step, CastRadius, hit)) return Move(position + direction * step, rotation);
  Move(hit.Point, rotation);
  Explosion(hit.Point, rotation);
}

void ExplodingCollisionRocket::AutoDestroyTimer() {
  _autoExplodeTimer += Clock::FixedStep;
  if (_autoExplodeTimer > DestroyAfterSeconds) Explosion();
}

void ExplodingCollisionRocket::Explosion() {
  const Object* place = ExplosionPoint ? ExplosionPoint.Get() : Self();
  Explosion(place->Position(), place->Rotation());
}

void ExplodingCollisionRocket::Explosion(Vec3 explosionPoint, Quat explosionRotation) {
  // Set before the damage and the event, so that whatever they trigger can't set the rocket off
  // again.
  if (std::exchange(_exploded, true)) return;
  DamageData source;
  source.SourceTag = _sourceTag;
  ExplosionUtil::Explosion(explosionPoint, ExplosionRadius, ExplosionDamage, ExplosionForce, ExplosionRaycasting,
                           Self(), &source);
  if (ExplosionHapticSource) ExplosionHapticSource->GenerateImpulse();
  ExplosionEvent.Raise();
  // An empty list, or an empty entry that is drawn, leaves no effect.
  if (!ExplosionPrefabs.empty())
    if (Ref<Object> effect = ExplosionPrefabs[size_t(Random::Range(0, int(ExplosionPrefabs.size())))])
      Object::Instantiate(effect.Get(), explosionPoint, explosionRotation);
  Object::Destroy(Self());
}

void ExplodingCollisionRocket::Describe(Type<ExplodingCollisionRocket>& type) {
  using Me = ExplodingCollisionRocket;
  type.Field("ExplosionRadius", &Me::ExplosionRadius);
  type.Field("ExplosionForce", &Me::ExplosionForce);
  type.Field("ExplosionDamage", &Me::ExplosionDamage);
  type.Field("ExplosionRaycasting", &Me::ExplosionRaycasting);
  type.Field("Speed", &Me::Speed);
  type.Field("DestroyAfterSeconds", &Me::DestroyAfterSeconds);
  type.Field("ExplosionPrefabs", &Me::ExplosionPrefabs);
  type.Field("ExplosionHapticSource", &Me::ExplosionHapticSource);
  type.Field("ExplosionPoint", &Me::ExplosionPoint);
  type.Field("ExplosionEvent", &Me::ExplosionEvent);
  type.Field("CastRadius", &Me::CastRadius);
  // The cast picks the overload without arguments.
  type.Operation("Explosion", static_cast<void (Me::*)()>(&Me::Explosion));
}

// --- RocketTrail ---
void RocketTrail::Leave() {
  // Detached first, or destroying the rocket would take the smoke with it.
  Self()->SetParent(nullptr);
  if (auto* smoke = Get<engine::ParticleEffect>()) smoke->Stop();
  Object::Destroy(Self(), FadeTime);
}

void RocketTrail::Describe(Type<RocketTrail>& type) {
  type.Field("FadeTime", &RocketTrail::FadeTime);
  type.Operation("Leave", &RocketTrail::Leave);
}
