/*
 * Ties pieces to their whole and trades the one drawing for many at the first hit. On creation the
 * whole gives itself to each piece through Init, which stores the owner and, for pieces with
 * health, hides their renderer. A hit on a piece goes to the owner first, which reveals the pieces
 * once, and then wears the piece's own health.
 */
#include "world/destructables/DestructablePartial.h"

#include "engine/physics/Collider.h"
#include "engine/render/renderers/Renderer.h"

// --- the whole ---
void DestructablePartialObject::OnCreate() {
  for (const Ref<DestructablePartialPart>& part : Parts)
    if (part) OnPartInit(part.Get());
}

void DestructablePartialObject::Describe(Type<DestructablePartialObject>& type) {
  type.Field("Parts", &DestructablePartialObject::Parts);
}

void DestructablePartialRoot::OnPartInit(DestructablePartialPart* part) { part->Init(this); }

DamageResult DestructablePartialRoot::OnDamage(DestructablePartialPart*, const DamageData&) {
  // The flag belongs to the whole, so a first hit on one piece makes later hits on the others pass
  // straight through here.
  if (std::exchange(_destructed, true)) return DamageResult::Applied;
  if (NormalView) NormalView->SetEnabled(false);
  for (const Ref<DestructablePartialPart>& part : Parts)
    if (part) part->Activate();  // the struck one too: it may outlast the hit
  return DamageResult::Applied;
}

void DestructablePartialRoot::Describe(Type<DestructablePartialRoot>& type) {
  type.Base<DestructablePartialObject>();
  type.Field("NormalView", &DestructablePartialRoot::NormalView);
}

// --- its pieces ---
DamageResult DestructablePartialPart::OnDamage(DamageData damage) {
  return Owner ? Owner->OnDamage(this, damage) : DamageResult::Applied;
}

void DestructablePartialChild_Impulse::Init(DestructablePartialObject* owner) {
  DestructablePartialPart::Init(owner);
  _renderer = Get<engine::Renderer>();
  _collider = Get<engine::Collider>();
  Show(false);
}

void DestructablePartialChild_Impulse::Activate() { Show(true); }

// The collider goes on for either value, because an undrawn piece must still catch the hit that
// starts the change.
void DestructablePartialChild_Impulse::Show(bool drawn) {
  if (_renderer) _renderer->SetEnabled(drawn);
  if (_collider) _collider->SetEnabled(true);
}

DamageResult DestructablePartialChild_Impulse::OnDamage(DamageData damage) {
  // The owner comes first: its Activate would otherwise show a piece that has already finished.
  // Its answer is also what the caller gets, whatever the health does below.
  DamageResult result = DestructablePartialPart::OnDamage(damage);
  // With the default health of 1, an impulse of 0.2 leaves 0.8 and breaks the piece. In the other
  // mode, with a barrier of 5, an impulse of 4 takes nothing and one of 5 takes the full damage
  // value.
  if (ImpulseAsDamage) Health -= damage.Impulse;
  else if (damage.Impulse >= ImpulseDamageBarrier) Health -= damage.Value;
  if (Health >= 1) return result;
  Health = 0;
  if (std::exchange(_isComplete, true)) return result;  // a blast may still hold it in its list
  if (DestroyEffectPrefab) Object::Instantiate(DestroyEffectPrefab.Get(), Self()->Position(), Self()->Rotation());
  Self()->SetActive(false);
  ConditionEvent.Raise(this);
  return result;
}

void DestructablePartialChild_Impulse::Describe(Type<DestructablePartialChild_Impulse>& type) {
  using Me = DestructablePartialChild_Impulse;
  type.Base<DestructablePartialPart>();
  type.Implements<ICondition>();
  type.Field("DestroyEffectPrefab", &Me::DestroyEffectPrefab);
  type.Field("Health", &Me::Health);
  type.Field("ImpulseAsDamage", &Me::ImpulseAsDamage);
  type.Field("ImpulseDamageBarrier", &Me::ImpulseDamageBarrier);
}
