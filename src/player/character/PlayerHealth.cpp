/*
 * Keeps the player's health, and beside it a meter of how hard he was hit of late. The outfit sets
 * the maximum and fills him up. A hit enters by OnDamage, which asks CanReceiveDamage, while Kill
 * goes straight to ApplyDamage; there gas filter, armour and the limit on bullets come in turn
 * before health, meter and events change. OnFrame lets the meter sink again.
 */
#include "player/character/PlayerHealth.h"

#include "core/events/GameEvents.h"
#include "items/catalogue/OutfitDataSO.h"
#include "missions/level/LevelManager.h"

using PartTypes = HumanoidBodyPart::PartTypes;

namespace {

constexpr float DeadAt = 0.5f;             // health that the HUD would show as 0
constexpr float CriticalHoldTime = 0.75f;  // seconds, at the least

bool IsBullet(const DamageType& type) {
  return type == DamageTypes::RifleLight || type == DamageTypes::RifleHard || type == DamageTypes::Shotgun ||
         type == DamageTypes::Heavy;
}

}  // namespace

void PlayerHealth::Init() {
  CalculateHealthValues();
  RecalculateEvent.Raise();
}

void PlayerHealth::SetArmor(OutfitDataSO* outfitData, OutfitTypes outfitType) {
  switch (outfitType) {
    case OutfitTypes::Headgear: HeadItem = outfitData; break;
    case OutfitTypes::BodyArmor: TopItem = outfitData; break;
    case OutfitTypes::Pants: LegsItem = outfitData; break;
    case OutfitTypes::Boots: FeetItem = outfitData; break;
    default: break;
  }
  Init();
}

void PlayerHealth::CalculateHealthValues() {
  int sum = 0;
  for (Ref<OutfitDataSO> item : {HeadItem, TopItem, LegsItem, FeetItem})
    if (item) sum = AddCapped(sum, item->GetHealth());
  // Written directly, so a refill raises no HealEvent, and a maximum from SetMaxHealth is lost.
  // With nothing worn both are 0.
  _health = _maxHealth = float(sum);
  IHealthChangedEvent.Raise(_health);
}

void PlayerHealth::SetHealth(float value) {
  value = engine::Clamp(value, 0.f, _maxHealth);
  if (value == _health) return;
  // The new value is stored before the events, so listeners that ask for his health get it. An
  // unchanged value has returned above without any event.
  bool rose = value > std::exchange(_health, value);
  IHealthChangedEvent.Raise(value);
  if (rose) HealEvent.Raise();
}

void PlayerHealth::Revival() {
  _isAlive = true;
  CalculateHealthValues();
}

// --- hits ------------------------------------------------------------------------------------------------------------

bool PlayerHealth::HasGasFilter() const { return HeadItem && HeadItem->GasFilter(); }

bool PlayerHealth::CanReceiveDamage(const DamageData& damage) const {
  const LevelManager* level = LevelManager::Current.Get();
  if (!_isAlive || (level && level->State() == LevelManager::States::End)) return false;
  // Behind a cover he is exposed when he leans out or DamageInShelter is set; without one, only
  // DamageOutOfShelter counts.
  bool exposed = IsProtectedByCover ? DamageInShelter || IsLookOut : DamageOutOfShelter;
  return exposed || damage.Type == DamageTypes::Explosion || damage.Type == DamageTypes::Gas;
}

DamageResult PlayerHealth::OnDamage(DamageData damage) {
  if (!CanReceiveDamage(damage)) return DamageResult::Ignored;
  ApplyDamage(std::move(damage));
  return DamageResult::Applied;
}

void PlayerHealth::Kill() {
  DamageData damage;
  damage.Value = 1'000'000;
  ApplyDamage(damage);
}

void PlayerHealth::ApplyDamage(DamageData damage) {
  if (damage.Type == DamageTypes::Gas && HasGasFilter()) return;
  const auto* struck = damage.HitObject ? damage.HitObject->Get<HumanoidBodyPart>() : nullptr;
  // A hit on no known body part counts as one on the body. Only the head uses the headgear; arms
  // and legs fall to the body armour too.
  PartTypes part = struck ? struck->PartType : PartTypes::Body;
  if (Ref<OutfitDataSO> armor = part == PartTypes::Head ? HeadItem : TopItem) damage = armor->DamageAbsorb(damage);
  // After the armour, so that the limit counts what really gets through to him.
  if (MostInASecond < 1 && IsBullet(damage.Type)) damage.Value = Spare(damage);

  float left = engine::Clamp(_health - damage.Value, 0.f, _maxHealth);
  bool lethal = left <= DeadAt;
  // Before SetHealth, so that its listeners already find him dead. A hit of 9.6 on 10 points
  // leaves 0.4, which is lethal.
  if (lethal) _isAlive = false;
  SetHealth(left);

  // Read after the health has changed, since the curve goes by what is left. A shock of 0.3 holds
  // the meter for 1.05 seconds.
  float shock = CriticalDamageLerp.Evaluate(HealthFraction());
  _criticalDamageReduceDelay = shock + CriticalHoldTime;
  CriticalDamage += shock;

  HitEvent.Raise(damage, part);
  GameEvents::RaiseHitToPlayerWithDamage();
  if (!lethal) return;
  DeadEvent.Raise(damage);
  GameEvents::RaisePlayerDead();
  if (!_isAlive) SetHealth(0);  // a listener may have revived him
}

// What is left of the hit, so that he always has the time to hide.
float PlayerHealth::Spare(const DamageData& shot) {
  const double now = Clock::Game();
  // Shots a second old or older no longer count. With a limit of 0.5 and a maximum of 200 he can
  // lose 100 in a second: after 80, a shot of 30 takes only 20.
  std::erase_if(_shots, [now](const Shot& before) { return before.At <= now - 1; });
  float left = MostInASecond * _maxHealth;
  for (const Shot& before : _shots) left -= before.Took;
  const float value = std::min(shot.Value, std::max(left, 0.f));
  _shots.push_back({now, value});
  return value;
}

void PlayerHealth::OnFrame() {
  // Each hit sets the delay anew, so the meter holds under steady fire. Its first sinking frame
  // also cuts whatever is above 1.
  if (_criticalDamageReduceDelay > 0) _criticalDamageReduceDelay -= Clock::GameStep();
  else CriticalDamage = engine::Clamp01(CriticalDamage - CriticalDamageReduce * Clock::GameStep());
}

void PlayerHealth::Describe(Type<PlayerHealth>& type) {
  using Me = PlayerHealth;
  type.Implements<IAlive>();
  type.Implements<IDamageable>();
  type.Field("DamageInShelter", &Me::DamageInShelter);
  type.Field("DamageOutOfShelter", &Me::DamageOutOfShelter);
  type.Field("MostInASecond", &Me::MostInASecond);
  type.Field("_health", &Me::_health);
  type.Field("MaxHealth", &Me::_maxHealth);
  type.Field("IHealthChangedEvent", &Me::IHealthChangedEvent);
  type.Field("CriticalDamageReduce", &Me::CriticalDamageReduce);
  type.Field("CriticalDamageLerp", &Me::CriticalDamageLerp);
  type.Field("HitEvent", &Me::HitEvent);
  type.Field("HealEvent", &Me::HealEvent);
  type.Field("DeadEvent", &Me::DeadEvent);
  type.Operation("SetHealth", &Me::SetHealth);
  type.Operation("AddHealth", &Me::AddHealth);
  type.Operation("Kill", &Me::Kill);
  type.Operation("Revival", &Me::Revival);
}
