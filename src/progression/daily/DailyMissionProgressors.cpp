/*
 * Turns game-wide notices into steps on the counters of the player's daily missions. Each
 * DMProgressor subclass subscribes one handler when it is enabled and takes the same one off when
 * it is disabled, so a disabled component counts nothing. The handlers look at the damage where
 * the kind calls for it and end in Count. DailyMissionProgressor listens to nothing itself: a
 * scene's events call it, and it passes them on under the progress key of one mission asset.
 */
#include "progression/daily/DailyMissionProgressors.h"

#include "core/events/GameEvents.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/daily/DailyMissionsManager.h"

// The manager is looked up at each notice; while there is none, the notice is dropped and not made
// up for later.
void DMProgressor::Count() {
  if (Ref manager = DailyMissionsManager::OfPlayer()) manager->AddProgress(ProgressKey, 1);
}

void DMProgressor_Kill::OnEnable() { GameEvents::ActorDead.Add(this, &DMProgressor_Kill::OnDead); }
void DMProgressor_Kill::OnDisable() { GameEvents::ActorDead.Remove(this, &DMProgressor_Kill::OnDead); }

void DMProgressor_Kill::OnDead(const DamageData&) { Count(); }

void DMProgressor_Grenade::OnEnable() { GameEvents::ActorDead.Add(this, &DMProgressor_Grenade::OnDead); }
void DMProgressor_Grenade::OnDisable() { GameEvents::ActorDead.Remove(this, &DMProgressor_Grenade::OnDead); }
// While both are enabled, a grenade kill also counts for DMProgressor_Kill, which listens to the
// same event.
void DMProgressor_Grenade::OnDead(const DamageData& damage) {
  if (damage.ByGrenade) Count();
}

void DMProgressor_Headshot::OnEnable() { GameEvents::ActorHeadshotted.Add(this, &DMProgressor_Headshot::OnHeadshot); }
void DMProgressor_Headshot::OnDisable() {
  GameEvents::ActorHeadshotted.Remove(this, &DMProgressor_Headshot::OnHeadshot);
}
void DMProgressor_Headshot::OnHeadshot(const DamageData& damage) {
  if (damage.ByPlayer()) Count();
}

void DMProgressor_PlayLevel::OnEnable() { GameEvents::WinLevel.Add(this, &DMProgressor_PlayLevel::Count); }
void DMProgressor_PlayLevel::OnDisable() { GameEvents::WinLevel.Remove(this, &DMProgressor_PlayLevel::Count); }

void DMProgressor_UpgradeItem::OnEnable() { GameEvents::ItemUpgraded.Add(this, &DMProgressor_UpgradeItem::Count); }
void DMProgressor_UpgradeItem::OnDisable() { GameEvents::ItemUpgraded.Remove(this, &DMProgressor_UpgradeItem::Count); }

void DMProgressor_WatchAds::OnEnable() {
  RewardedVideoController::GlobalRewardedEvent.Add(this, &DMProgressor_WatchAds::Count);
}
void DMProgressor_WatchAds::OnDisable() {
  RewardedVideoController::GlobalRewardedEvent.Remove(this, &DMProgressor_WatchAds::Count);
}

// --- for scenes ------------------------------------------------------------------------------------------------------
void DailyMissionProgressor::AddProgress(int value) {
  DailyMissionsManager::OfPlayer()->AddProgress(MissionRef->ProgressKey, value);
}

void DailyMissionProgressor::ResetProgress() {
  // This clears the claims too, so a mission that was already paid can be completed and claimed
  // again.
  DailyMissionsManager::OfPlayer()->ResetProgress(MissionRef->ProgressKey);
}
void DailyMissionProgressor::RefreshMissions() { DailyMissionsManager::OfPlayer()->Refresh(); }

void DailyMissionProgressor::Describe(Type<DailyMissionProgressor>& type) {
  using Me = DailyMissionProgressor;
  type.Field("MissionRef", &Me::MissionRef);
  type.Operation("AddProgress", &Me::AddProgress);
  type.Operation("ResetProgress", &Me::ResetProgress);
  type.Operation("RefreshMissions", &Me::RefreshMissions);
}
