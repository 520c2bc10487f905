/*
 * Takes damage for an armed machine and, when it is destroyed, silences its gun before telling the
 * listeners.
 */
#include "enemies/machines/Machine.h"

#include "enemies/common/Fallen.h"
#include "weapons/base/Weapon.h"
#include "weapons/guns/WeaponStand.h"

DamageResult Machine::OnDamage(DamageData damage) {
  if (!IsAlive()) return DamageResult::Rejected;
  _health -= damage.Value;
  // Less than 1 is dead: 99.5 off 100 leaves 0.5, which becomes 0.
  if (!IsAlive()) {
    _health = 0;
    CeaseFire();
    OnDead();
    LetShotsPass(*Self());
    DeadEvent.Raise();
    ConditionEvent.Raise(this);
  }
  // Raised after the death events too, so listeners to those hear first.
  IHealthChangedEvent.Raise(_health);
  return DamageResult::Applied;
}

void Machine::CeaseFire() {
  if (Stand && Stand->TargetWeapon) Stand->TargetWeapon->ActionEnd(false);
}

void Machine::Describe(Type<Machine>& type) {
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Field("Stand", &Machine::Stand);
  type.Field("Health", &Machine::_health);
  type.Field("IHealthChangedEvent", &Machine::IHealthChangedEvent);
  type.Field("DeadEvent", &Machine::DeadEvent);
}
