/*
 * Connects the game with the achievements in both directions. Scene events, a bot's hits and
 * death, and the story's level total go into AchievementsSystem through its static calls, which do
 * nothing without an instance. AchievementsListener goes the other way and turns the system's
 * OpenEvent into a badge.
 */
#include "progression/achievements/AchievementsHooks.h"

#include "core/attention/AppNotifications.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "missions/campaign/LocationsService.h"
#include "progression/achievements/AchievementDataSO.h"
#include "progression/achievements/AchievementsSystem.h"

void AchievementsTrigger::Describe(Type<AchievementsTrigger>& type) {
  using Self = AchievementsTrigger;
  type.Field("Key", &Self::Key);
  type.Field("Ref", &Self::Ref);
  type.Field("DefaultAddValue", &Self::DefaultAddValue);
  // The casts choose one overload each, since the address of an overloaded method is ambiguous by
  // itself.
  type.Operation("AddStat", static_cast<void (Self::*)()>(&Self::AddStat));
  type.Operation("AddStatValue", static_cast<void (Self::*)(int)>(&Self::AddStat));
  type.Operation("AddStatByKey", static_cast<void (Self::*)(std::string_view)>(&Self::AddStatByKey));
  type.Operation("AddStatValueByKey", static_cast<void (Self::*)(std::string_view, int)>(&Self::AddStatByKey));
}

// A set Ref wins even if its StatKey is empty; Key isn't tried then, and the system ignores the
// call.
void AchievementsTrigger::AddStat(int value) { AddStatByKey(Ref ? Ref->StatKey : Key, value); }
void AchievementsTrigger::AddStatByKey(std::string_view key, int value) { AchievementsSystem::AddStatG(key, value); }

void HBotAchievements::Describe(Type<HBotAchievements>& type) { type.Field("Bot", &HBotAchievements::Bot); }

void HBotAchievements::OnStart() {
  _counts = true;
  // Bot and its HealthController must be set by now. The handlers stay subscribed after disabling,
  // and _counts is what silences them.
  Bot->HealthController->HeadshotEvent.Add(this, [this](const DamageData& damage) {
    if (_counts && damage.ByPlayer()) AchievementsSystem::AddStatG("Headshots", 1);
  });
  Bot->HealthController->DeadEvent.Add(this, [this](const DamageData&) {
    if (_counts) AchievementsSystem::AddStatG("KillEnemy", 1);
  });
}

void AchievementsListener::OnStart() {
  // Instance is used without a check, so the system must have been created before this component
  // starts.
  AchievementsSystem::Instance->OpenEvent.Add(this, [](AchievementDataSO*) {
    if (AppNotifications::Instance) AppNotifications::Instance->Show("Achievements");
  });
}

void StoryAchievements::OnStart() {
  const LocationsDataSO* campaign = LocationsService::GetLocationsData();
  if (!campaign) return;
  int won = 0;
  for (const LocationsDataSO::LocationEntry& entry : campaign->Items) {
    if (!entry.Location) continue;
    for (const auto& each : entry.Location->Missions)
      if (each.Mission && each.Mission->IsMain) won += LocationsService::GetCompletedLevelCount(each.Mission.Get());
  }
  // The total is set, not added, so counting again at the next start doesn't inflate it. With
  // false it can't fall: a count of 5 leaves a stored 7 alone, while 8 replaces it.
  AchievementsSystem::SetStatG(Key, won, false);
}
