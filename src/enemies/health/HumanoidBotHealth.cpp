/*
 * Hits from outside and burn ticks alike go through OnDamage. Weigh first turns the value into
 * what it costs the bot, then the health falls, held up by MinimumHealth if that is set, and the
 * events go out before death is looked at. Die settles the flags and the fire before it raises
 * DeadEvent, so that its listeners find the final state.
 */
#include "enemies/health/HumanoidBotHealth.h"

#include "core/events/GameEvents.h"
#include "enemies/burning/IgnitionHandler.h"
#include "enemies/health/HeadHit.h"

constexpr float BodyBurnTime = 4;  // seconds after his death

void HumanoidBotHealth::OnStart() {
  if (Ignition) Ignition->BurnTick.Add(this, &HumanoidBotHealth::OnBurnTick);
}

bool HumanoidBotHealth::IsBurning() const { return Ignition && Ignition->IsBurning(); }

void HumanoidBotHealth::OnBurnTick() {
  DamageData damage;
  damage.Type = DamageTypes::Fire;
  damage.Value = Ignition->GetTickDamage(_maxHealth, 1);
  OnDamage(damage);
}

DamageResult HumanoidBotHealth::OnDamage(DamageData damage) {
  if (!_isAlive || !_canReceiveDamage) return DamageResult::Rejected;
  if (_firstDamageTime < 0) _firstDamageTime = Clock::Game();
  Weigh(damage);
  const float before = std::exchange(_health, _health - damage.Value);
  const bool held = MinimumHealth > 0 && _health <= MinimumHealth;
  if (held) _health = MinimumHealth;
  // True only on arrival: with a minimum of 30, a hit of 40 on a health of 50 is held at 30 and
  // reported, while the next hit starts from 30 and raises no such event.
  const bool reached = held && before != _health;
  IHealthChangedEvent.Raise(_health);
  if (reached) MinimumHealthReachedEvent.Raise();
  DamageEvent.Raise(damage);
  if (_health < 1 && _isAlive) Die(damage);  // a listener may have killed him already
  return DamageResult::Applied;
}

void HumanoidBotHealth::Weigh(DamageData& damage) {
  damage.Value = DamageClamp.Clamp(damage, _maxHealth);
  if (damage.Type == DamageTypes::Fire && damage.Phase == DamageData::DamagePhase::Contact) {
    if (Ignition) {
      Ignition->OnContact(damage);
      // With an Ignition, a touch's Value is read as a strength, which this line turns into the
      // damage of one tick.
      damage.Value = Ignition->GetTickDamage(_maxHealth, damage.Value);
    }
    damage.Phase = DamageData::DamagePhase::Direct;
  }
  const bool inHead = IsHeadHit(damage);
  damage.IsHeadshot = inHead && HeadshotEnable;
  // At a full health of 100 and MinHits 4, a hit of 60 has been cut to 25 by now; in the head it
  // costs 62.5 with the default multiplier.
  if (inHead) damage.Value *= HeadshotDamageMultiplier;
}

void HumanoidBotHealth::Die(const DamageData& damage) {
  _health = 0;
  // Set before the events, so that a hit dealt by one of their listeners is rejected and he cannot
  // die twice.
  _isAlive = false;
  IHealthChangedEvent.Raise(0);
  if (damage.IsHeadshot) {
    HeadshotEvent.Raise(damage);
    GameEvents::RaiseActorHeadshotted(damage);
  }
  if (Ignition) {
    Ignition->IgnoreContact();  // the dead would burn for ever
    // IsBurning covers a man shot while aflame: he gets the same 4 seconds as one whom fire
    // killed.
    if (damage.Type == DamageTypes::Fire || IsBurning()) Ignition->Burn(BodyBurnTime);
  }
  DeadEvent.Raise(damage);
}

void HumanoidBotHealth::Describe(Type<HumanoidBotHealth>& type) {
  type.Implements<IAlive>();
  type.Implements<IDamageable>();
  type.Field("Health", &HumanoidBotHealth::_health);
  type.Field("MaxHealth", &HumanoidBotHealth::_maxHealth);
  type.Field("IHealthChangedEvent", &HumanoidBotHealth::IHealthChangedEvent);
  type.Field("DamageClamp", &HumanoidBotHealth::DamageClamp);
  type.Field("DamageEvent", &HumanoidBotHealth::DamageEvent);
  type.Field("DeadEvent", &HumanoidBotHealth::DeadEvent);
  type.Field("HeadshotEnable", &HumanoidBotHealth::HeadshotEnable);
  type.Field("HeadshotDamageMultiplier", &HumanoidBotHealth::HeadshotDamageMultiplier);
  type.Field("HeadshotEvent", &HumanoidBotHealth::HeadshotEvent);
  type.Field("Ignition", &HumanoidBotHealth::Ignition);
  type.Field("MinimumHealth", &HumanoidBotHealth::MinimumHealth);
  type.Field("MinimumHealthReachedEvent", &HumanoidBotHealth::MinimumHealthReachedEvent);
  type.Field("_canReceiveDamage", &HumanoidBotHealth::_canReceiveDamage);
  type.Operation("SetInitialHealth", &HumanoidBotHealth::SetInitialHealth);
  type.Operation("SetMinimumHealth", &HumanoidBotHealth::SetMinimumHealth);
  type.Operation("SetMinimumHealthNormalized", &HumanoidBotHealth::SetMinimumHealthNormalized);
}
