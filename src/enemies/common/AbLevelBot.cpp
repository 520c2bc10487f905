/*
 * Picks a bot's preset by the remote variant and writes its numbers into whatever stands beside
 * it. TryGetPreset only reads; the caller passes the result to ApplyPreset, which hands health and
 * damage to their own methods. Values of 0 or less change nothing.
 */
#include "enemies/common/AbLevelBot.h"

#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HBotHandler.h"
#include "enemies/simplebot/SimpleBot.h"
#include "missions/difficulty/AbHooks.h"
#include "weapons/guns/Weapon_Rifle.h"
#include "weapons/guns/Weapon_Shotgun.h"

int AbLevelBot::GetPresetIndex() {
  GameConfig* config = AppContext::Instance ? AppContext::Instance->GameConfigModule.Get() : nullptr;
  return config && config->RemoteConfig ? AbLevelRewards::GetRewardVariantIndex() : -1;
}

bool AbLevelBot::TryGetPreset(PresetData& preset) const {
  preset =
      Presets.empty() ? PresetData() : Presets[size_t(engine::Clamp(GetPresetIndex(), 0, int(Presets.size()) - 1))];
  return !Presets.empty();
}

void AbLevelBot::ApplyPreset(PresetData preset) {
  ApplyHealth(preset.Health);
  ApplyWeaponDamage(preset.Damage);
}

void AbLevelBot::ApplyHealth(int health) {
  if (health <= 0) return;
  // The first match wins, so the handler gets the health only where neither kind of bot is on the
  // same object.
  if (auto* simple = Get<SimpleBot>()) simple->SetInitialHealth(float(health));
  else if (auto* bot = Get<HumanoidBot>()) bot->HealthController->SetInitialHealth(float(health));
  else if (auto* handler = Get<HBotHandler>()) handler->SetInitialHealth(float(health));
}

void AbLevelBot::ApplyWeaponDamage(int damage) {
  if (damage <= 0) return;
  Weapon* first = Self()->GetInChildren<Weapon>(true);
  // A missing weapon needs no test, since a dynamic_cast of null gives null. If the first weapon
  // is neither rifle nor shotgun, later ones aren't tried.
  if (auto* rifle = dynamic_cast<Weapon_Rifle*>(first)) rifle->Damage = damage;
  else if (auto* shotgun = dynamic_cast<Weapon_ShotgunBase*>(first)) shotgun->Damage = damage;
}

void AbLevelBot::PresetData::Describe(Type<PresetData>& type) {
  type.Field("Health", &PresetData::Health);
  type.Field("Damage", &PresetData::Damage);
}

void AbLevelBot::Describe(Type<AbLevelBot>& type) {
  type.Field("Presets", &AbLevelBot::Presets);
  type.Field("ID", &AbLevelBot::ID);
  type.Operation("ApplyHealth", &AbLevelBot::ApplyHealth);
  type.Operation("ApplyWeaponDamage", &AbLevelBot::ApplyWeaponDamage);
}
