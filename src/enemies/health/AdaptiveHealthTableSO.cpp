/*
 * Turns the damage per second of the saved main weapon into a bot's health, by multiplying it with
 * a number of seconds drawn around HealthMultiplier. Two calls of GetHealth may differ, so a
 * caller who needs one steady value must keep the first.
 */
#include "enemies/health/AdaptiveHealthTableSO.h"

#include "items/catalogue/ItemsRepository.h"
#include "player/loadout/SavedEquipment.h"
#include "weapons/base/WeaponDataSO.h"

float AdaptiveHealthTableSO::ConfigItem::GetHealthMultiplier() const {
  // With 2 seconds and a share of 0.1 the deviation is 0.2, and the result lies between 1.8 and
  // 2.2.
  const float deviation = HealthMultiplier * HealthDeviationPercent;
  return HealthMultiplier + Random::Range(-deviation, deviation);
}

float AdaptiveHealthTableSO::ConfigItem::GetHealth() const {
  const PlayerEquipment* equipment = SavedEquipment();
  Ref<WeaponDataSO> weapon;
  if (equipment) ItemsRepository::GetFromKey(equipment->GetItemFromSlot(EquipmentSlotTypes::Main), weapon);
  const int dps = weapon ? weapon->GetDPS() : 0;
  // A weapon of 150 damage a second and a draw of 2 seconds make 300 health.
  const float health = dps > 0 ? GetHealthMultiplier() * float(dps) : 100;
  Log::Info(format("DPS={} | Points=0 | Health={} | PPower=0", dps, health));
  return health;
}

void AdaptiveHealthTableSO::ConfigItem::Describe(Type<ConfigItem>& type) {
  type.Field("HealthMultiplier", &ConfigItem::HealthMultiplier);
  type.Field("HealthDeviationPercent", &ConfigItem::HealthDeviationPercent);
  type.Field("Headshots", &ConfigItem::Headshots);
  type.Field("LethalFireContact", &ConfigItem::LethalFireContact);
  type.Field("FireContactInterval", &ConfigItem::FireContactInterval);
}

void AdaptiveHealthTableSO::Describe(Type<AdaptiveHealthTableSO>& type) {
  type.Field("Configs", &AdaptiveHealthTableSO::Configs);
}
