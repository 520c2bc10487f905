/*
 * Offers two ways to take damage for an object: DamageReceiver turns it into an event, filtered by
 * kind, and DamageRetarget hands it to an IDamageable on its target and passes back the result.
 */
#include "characters/damage/DamageReceiver.h"

DamageResult DamageReceiver::OnDamage(DamageData damage) {
  if (DamageType != DamageTypes::None && DamageType != damage.Type) return DamageResult::Rejected;
  DamageEvents.Raise(damage);
  return DamageResult::Applied;
}

void DamageReceiver::Describe(Type<DamageReceiver>& type) {
  type.Implements<IDamageable>();
  type.Field("DamageType", &DamageReceiver::DamageType);
  type.Field("DamageEvents", &DamageReceiver::DamageEvents);
}

void DamageRetarget::SetTarget(Object* target) {
  Target = target;
  if (target) FindDamageable();
}

void DamageRetarget::FindDamageable() {
  _damageable = nullptr;
  // Takes the first one that isn't this component, which would otherwise call itself without end.
  for (IDamageable* damageable : Target->GetAll<IDamageable>())
    if (damageable != this) {  // it may stand on its own target
      _damageable = damageable;
      return;
    }
}

DamageResult DamageRetarget::OnDamage(DamageData damage) {
  if (!IsActive || !Target) return DamageResult::Rejected;
  // Looked up at the first hit if SetTarget hasn't done it, and again at each hit while none is
  // found.
  if (!_damageable) FindDamageable();
  if (!_damageable) return DamageResult::Rejected;
  DamageResult result = _damageable->OnDamage(damage);
  // Raised even when the target rejected the damage.
  RetargetEvent.Raise(damage);
  return result;
}

void DamageRetarget::Describe(Type<DamageRetarget>& type) {
  type.Implements<IDamageable>();
  type.Field("Target", &DamageRetarget::Target);
  type.Field("IsActive", &DamageRetarget::IsActive);
  type.Field("RetargetEvent", &DamageRetarget::RetargetEvent);
  type.Operation("SetTarget", &DamageRetarget::SetTarget);
}
