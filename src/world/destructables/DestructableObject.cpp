#include "world/destructables/DestructableObject.h"

#include "engine/physics/Physics.h"

// --- DestructableObject ---
DamageResult DestructableObject::Wear(float health, const DamageData& damage) {
  if (_isDestroyed) return DamageResult::Rejected;
  Health -= health;
  // The limit is 1, not 0: health 100 worn by 99.5 leaves 0.5, which already counts as destroyed
  // and is stored as 0.
  if (Health < 1) {
    Health = 0;
    // Set before the views change and the event goes out, so a hit that a listener deals in return
    // is rejected and cannot destroy it twice.
    _isDestroyed = true;
    OnDestructed(damage);
    DestroyEvent.Raise();
  }
  return DamageResult::Applied;
}

void DestructableObject::OnDestructed(const DamageData&) {
  if (NormalView) NormalView->SetActive(false);
  if (DestroyView) DestroyView->SetActive(true);
}

void DestructableObject::Describe(Type<DestructableObject>& type) {
  type.Implements<IDamageable>();
  type.Field("Health", &DestructableObject::Health);
  type.Field("NormalView", &DestructableObject::NormalView);
  type.Field("DestroyView", &DestructableObject::DestroyView);
  type.Field("DestroyEvent", &DestructableObject::DestroyEvent);
  type.Operation("SetSelfToNormalView", &DestructableObject::SetSelfToNormalView);
}

// --- DestructableImpulseObjectParticle ---
void DestructableImpulseObjectParticle::OnStart() {
  if (!NormalView && IsNormalView) SetSelfToNormalView();
}

DamageResult DestructableImpulseObjectParticle::OnDamage(DamageData damage) {
  DamageResult result = Wear(damage.Impulse, damage);
  // Wear rejects whatever comes after the breaking hit, so both tests hold for that one hit alone
  // and the particle is made once.
  if (result.IsApplied && IsDestroyed() && DestructParticle)
    Object::Instantiate(DestructParticle.Get(), damage.Point, Quat::Look(damage.Normal));
  return result;
}

void DestructableImpulseObjectParticle::Describe(Type<DestructableImpulseObjectParticle>& type) {
  type.Base<DestructableObject>();
  type.Field("DestructParticle", &DestructableImpulseObjectParticle::DestructParticle);
  type.Field("IsNormalView", &DestructableImpulseObjectParticle::IsNormalView);
}

// --- DestructableObjectOptimizer ---
void DestructableObjectOptimizer::OnCreate() {
  // The list is taken once, so an object that becomes a child later is neither hidden here nor
  // switched on by ActivateChilds.
  _children.assign(Self()->Children().begin(), Self()->Children().end());
  for (const Ref<Object>& child : _children) child->SetActive(false);
}

void DestructableObjectOptimizer::ActivateChilds() {
  for (const Ref<Object>& child : _children)
    if (child) child->SetActive(true);
}

DamageResult DestructableObjectOptimizer::OnDamage(DamageData damage) {
  engine::RayHit hit;
  // A hit that comes back during the handing on, or one with nothing further along its path, still
  // counts as applied but wakes nothing.
  if (_handingOn || !engine::Physics::SphereCast(damage.Point, 0.01f, damage.Direction, hit))
    return DamageResult::Applied;
  // Something that takes no damage skips the handing on, yet the event and the children still
  // follow.
  if (IDamageable* behind = hit.Self()->Get<IDamageable>(); behind && behind != this) {
    _handingOn = true;  // or a hit that is handed back would go round for ever
    behind->OnDamage(std::move(damage));
    _handingOn = false;
  }
  OnFirstHit.Raise();
  ActivateChilds();
  return DamageResult::Applied;
}

void DestructableObjectOptimizer::Describe(Type<DestructableObjectOptimizer>& type) {
  type.Implements<IDamageable>();
  type.Field("OnFirstHit", &DestructableObjectOptimizer::OnFirstHit);
  type.Operation("ActivateChilds", &DestructableObjectOptimizer::ActivateChilds);
}
