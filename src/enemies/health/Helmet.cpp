/*
 * Takes a helmet from worn to broken or left in place. While it is worn its body is kinematic and
 * its collider a trigger; accepted hits lower Health, and at 0 Break frees it and Push throws it.
 * RemovePhysics is the other end: it destroys body and collider, after which Break and Push leave
 * them alone. The two binding components share Wear, which joins the helmet's hits to the wearer's
 * animation and his death to the helmet.
 */
#include "enemies/health/Helmet.h"

#include "characters/animation/HumanoidAnimation.h"
#include "characters/humanoid/Humanoid.h"
#include "enemies/common/Fallen.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"

namespace {

void Wear(Component* link, Ref<Helmet> helmet, Ref<Humanoid> wearer, SceneEvent<DamageData>& deadEvent, int hitType) {
  // Wearer or helmet may be gone when an event arrives, so both handlers test their Ref.
  helmet->DamageEvent.Add(link, [wearer, hitType](DamageData) {
    if (wearer) wearer->Animation->OnHit(hitType);
  });
  deadEvent.Add(link, [helmet](DamageData) {
    // A broken helmet is left out, since it needs its body to go on falling.
    if (helmet && !helmet->IsBroken()) helmet->RemovePhysics();
  });
}

}  // namespace

void Helmet::OnCreate() {
  _rigidbody->Kinematic = true;
  _collider->Trigger = true;
}

DamageResult Helmet::OnDamage(DamageData damage) {
  if (_isBroken || !DamageApplyFilter.Contains(damage.Type) || damage.DestructionTier < DestructionTier)
    return DamageResult::Rejected;
  // Stopping at 0 lets the exact comparison below work: 30 less 45 gives 0, not -15.
  Health = std::max(Health - damage.Value, 0.f);
  if (Health == 0) {
    // Break comes first, as forces do not move a kinematic body.
    Break();
    Push(damage.Direction, damage.Point);
  }
  DamageEvent.Raise(damage);
  return DamageResult::Applied;
}

void Helmet::Break() {
  // The flag is set even when the physics are gone; only the rest is skipped, which would use a
  // destroyed body.
  if (std::exchange(_isBroken, true) || _physicsRemoved) return;
  _rigidbody->Kinematic = false;
  _collider->Trigger = false;
  Self()->SetParent(nullptr);
  LetShotsPass(*Self());
  StartRoutine(ApplyDragIE());
}

Routine Helmet::ApplyDragIE() {
  co_await Seconds(_applyDragDelay);
  // RemovePhysics may have destroyed the body during the delay.
  if (_rigidbody) _rigidbody->Damping = _rigidbody->AngularDamping = _maxDrag;
}

void Helmet::Push(Vec3 direction, Vec3 point) {
  if (_physicsRemoved) return;
  auto sign = [] { return Random::Range(-1, 1) < 0 ? -1.f : 1.f; };
  // A fixed 1 replaces the shot's own slope: direction (1, -0.5, 0) with ImpactForce (3, 4, 3)
  // gives (3, 4, 0), whatever the mass.
  _rigidbody->AddForceAt(Vec3{direction.x, 1, direction.z} * ImpactForce, point, engine::ForceMode::VelocityChange);
  _rigidbody->AddTorque(Vec3{sign(), sign(), sign()} * ImpactTorque, engine::ForceMode::VelocityChange);
}

void Helmet::RemovePhysics() {
  if (std::exchange(_physicsRemoved, true)) return;
  Object::Destroy(_rigidbody.Get());
  Object::Destroy(_collider.Get());
}

void Helmet::Describe(Type<Helmet>& type) {
  type.Implements<IDamageable>();
  type.Field("Health", &Helmet::Health);
  type.Field("DamageApplyFilter", &Helmet::DamageApplyFilter);
  type.Field("DestructionTier", &Helmet::DestructionTier);
  type.Field("ImpactForce", &Helmet::ImpactForce);
  type.Field("ImpactTorque", &Helmet::ImpactTorque);
  type.Field("_rigidbody", &Helmet::_rigidbody);
  type.Field("_collider", &Helmet::_collider);
  type.Field("DamageEvent", &Helmet::DamageEvent);
  type.Field("_applyDragDelay", &Helmet::_applyDragDelay);
  type.Field("_maxDrag", &Helmet::_maxDrag);
  type.Operation("Break", &Helmet::Break);
  type.Operation("RemovePhysics", &Helmet::RemovePhysics);
}

void HBot_Helmet::OnCreate() { Wear(this, Helmet, Owner->Controlled, Owner->HealthController->DeadEvent, 1); }

void HBot_Helmet::Describe(Type<HBot_Helmet>& type) {
  type.Field("Owner", &HBot_Helmet::Owner);
  type.Field("Helmet", &HBot_Helmet::Helmet);
}

void HelmetSimpleBot::OnCreate() { Wear(this, Helmet, Bot->Controlled, Bot->DeadEvent, HitAnimationType); }

void HelmetSimpleBot::Describe(Type<HelmetSimpleBot>& type) {
  type.Field("Bot", &HelmetSimpleBot::Bot);
  type.Field("Helmet", &HelmetSimpleBot::Helmet);
  type.Field("HitAnimationType", &HelmetSimpleBot::HitAnimationType);
}
