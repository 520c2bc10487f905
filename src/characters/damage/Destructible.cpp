/*
 * Takes hits until something breaks, once. A rule component, if one is set, judges the hits alone;
 * otherwise tier and health do. Both ways end in ApplyDestroy, which clears the alive flag that
 * turns later hits away.
 */
#include "characters/damage/Destructible.h"

void Destructible::OnCreate() {
  _health = _maxHealth = StartHealth;
  if (!_destructibleRule) return;
  _destroyRule = dynamic_cast<IDestructibleRule*>(_destructibleRule.Get());
  // After a failed cast the rule stays null, so health decides.
  if (!_destroyRule) Log::Error("Invalid destroy rule", this);
}

DamageResult Destructible::OnDamage(DamageData damage) {
  if (!_isAlive) return DamageResult::Rejected;
  if (_destroyRule) {
    if (!_destroyRule->ShouldDestroy(*this, damage)) return DamageResult::Applied;
    ApplyDestroy(std::move(damage));
    return DamageResult::Destroyed;
  }
  // An equal tier is enough: tier 1 fails against 2, tier 2 passes. The negated test also turns
  // away NaN.
  if (damage.DestructionTier < DestructionTier || !(damage.Value > 0)) return DamageResult::Rejected;
  _health = std::max(_health - damage.Value, 0.f);
  IHealthChangedEvent.Raise(_health);
  if (_health <= 0) ApplyDestroy(std::move(damage));
  return DamageResult::Applied;
}

void Destructible::ApplyDestroy(DamageData damage) {
  if (!_isAlive) return;
  // Cleared before the events, so a listener that deals damage or calls ApplyDestroy again can't
  // raise them twice.
  _isAlive = false;
  DestructionEvent.Raise(std::move(damage));
  ConditionEvent.Raise(this);
}

void Destructible::Describe(Type<Destructible>& type) {
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Field("StartHealth", &Destructible::StartHealth);
  type.Field("DestructionTier", &Destructible::DestructionTier);
  type.Field("DestructionEvent", &Destructible::DestructionEvent);
  type.Field("_destructibleRule", &Destructible::_destructibleRule);
  type.Field("IHealthChangedEvent", &Destructible::IHealthChangedEvent);
  type.Operation("ApplyDestroy", &Destructible::ApplyDestroy);
}

bool DestructibleRuleOnlyExplosion::ShouldDestroy(const Destructible&, const DamageData& damage) {
  return damage.Type == DamageTypes::Explosion && damage.Value >= DamageThreshold;
}

void DestructibleRuleOnlyExplosion::Describe(Type<DestructibleRuleOnlyExplosion>& type) {
  type.Implements<IDestructibleRule>();
  type.Field("DamageThreshold", &DestructibleRuleOnlyExplosion::DamageThreshold);
}
