/*
 * Answers hits without any health: one component scales the damage and passes it to the scene, the
 * other pushes a list of bodies and reports its condition as met.
 */
#include "world/explosives/HitReceivers.h"

#include "engine/physics/Rigidbody.h"

DamageResult HitDamageDetector::OnDamage(DamageData damage) {
  if (!CanDetect) return DamageResult::Rejected;
  // This is the method's own copy, so the sender's damage stays as it was: 10 with a multiplier of
  // 1.5 reaches the listeners as 15.
  damage.Value *= DamageMultiplier;
  HitEvent.Raise(damage);
  return DamageResult::Applied;
}

void HitDamageDetector::Describe(Type<HitDamageDetector>& type) {
  type.Implements<IDamageable>();
  type.Field("HitEvent", &HitDamageDetector::HitEvent);
  type.Field("CanDetect", &HitDamageDetector::CanDetect);
  type.Field("DamageMultiplier", &HitDamageDetector::DamageMultiplier);
  type.Operation("ApplyDamage", &HitDamageDetector::ApplyDamage);
  type.Operation("SetCanDetect", &HitDamageDetector::SetCanDetect);
}

DamageResult PhysicsShootTarget::OnDamage(DamageData damage) {
  for (const Ref<engine::Rigidbody>& body : Targets) {
    if (!body) continue;
    // Must come before the push, as a kinematic body does not respond to forces.
    body->SetKinematic(false);
    body->AddForceAt(damage.Direction * ImpactForce, damage.Point, engine::ForceMode::Impulse);
  }
  _isComplete = true;
  // Raised again by each later hit, so a listener has to bear repeats.
  ConditionEvent.Raise(this);
  return DamageResult::Applied;
}

void PhysicsShootTarget::Describe(Type<PhysicsShootTarget>& type) {
  type.Implements<IDamageable>();
  type.Implements<ICondition>();
  type.Field("Targets", &PhysicsShootTarget::Targets);
  type.Field("ImpactForce", &PhysicsShootTarget::ImpactForce);
}
