/*
 * Takes hits off a health value, after the armor if there is one, and announces the outcome
 * through events. DamageEvent comes first, then at death DeadEvent and HeadshotEvent, and last
 * IHealthChangedEvent, which therefore carries 0 after a kill. Hits on the dead are rejected and
 * only raise AfterDeadDamageEvent.
 */
#include "enemies/health/BotHealth.h"

#include "characters/damage/ArmorDataSO.h"
#include "characters/rig/HumanoidBodyPart.h"

bool BotHealth::CanApplyHeadshot(const HumanoidBodyPart* part, const DamageData& damage) {
  return part && part->PartType == HumanoidBodyPart::PartTypes::Head &&
         (damage.Type == DamageTypes::RifleHard || damage.Type == DamageTypes::RifleLight ||
          damage.Type == DamageTypes::Shotgun || damage.Type == DamageTypes::Heavy);
}

DamageResult BotHealth::OnDamage(DamageData damage) {
  if (!_isAlive) {
    AfterDeadDamageEvent.Raise(damage);
    return DamageResult::Rejected;
  }
  const bool inHead = CanApplyHeadshot(damage.HitObject ? damage.HitObject->Get<HumanoidBodyPart>() : nullptr, damage);
  if (Armor) Armor->Absorb(DamageData(damage), damage.Value);
  _health -= damage.Value;
  DamageEvent.Raise(damage);
  // With 10 left, a hit of 9.5 leaves 0.5, which counts as death. _isAlive is asked again because
  // a listener of DamageEvent may have dealt a further hit that killed.
  if (_health < 1 && _isAlive) {
    _health = 0;
    _isAlive = false;
    DeadEvent.Raise(damage);
    if (PlayerTarget) PlayerTarget->DisableTarget();
    if (inHead) HeadshotEvent.Raise();
  }
  IHealthChangedEvent.Raise(_health);
  return DamageResult::Applied;
}

void BotHealth::Describe(Type<BotHealth>& type) {
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.Field("PlayerTarget", &BotHealth::PlayerTarget);
  type.Field("Health", &BotHealth::_health);
  type.Field("MaxHealth", &BotHealth::_maxHealth);
  type.Field("IHealthChangedEvent", &BotHealth::IHealthChangedEvent);
  type.Field("Armor", &BotHealth::Armor);
  type.Field("DamageEvent", &BotHealth::DamageEvent);
  type.Field("DeadEvent", &BotHealth::DeadEvent);
  type.Field("AfterDeadDamageEvent", &BotHealth::AfterDeadDamageEvent);
  type.Field("HeadshotEvent", &BotHealth::HeadshotEvent);
}
