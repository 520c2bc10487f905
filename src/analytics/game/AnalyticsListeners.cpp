/*
 * Passes single game happenings on to the AnalyticsHub. Some components subscribe to an event when
 * they are created or started, with themselves as the subscriber; the others offer an operation
 * that is called from outside. They keep no counts and only filter what they pass on.
 */
#include "analytics/game/AnalyticsListeners.h"

#include "analytics/AnalyticsHub.h"
#include "engine/ui/widgets/Button.h"
#include "items/ownership/IPurchasesManager.h"
#include "menus/map/LevelMapPoint.h"
#include "missions/campaign/LocationsService.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "progression/achievements/AchievementDataSO.h"
#include "progression/achievements/AchievementsSystem.h"

using GamePurchases::TransactionData;

void PlayerAnalytics::OnStart() {
  // The component needs a PlayerHumanoid with a health controller on its own object or above, as
  // neither is checked.
  Ref<PlayerHumanoid> player = Self()->GetInParents<PlayerHumanoid>();
  player->HealthController->DeadEvent.Add(this, [](DamageData damage) {
    if (damage.ByGrenade) AnalyticsHub::PlayerKilledGrenade();
  });
}

void CurrencyManagerAnalytics::Describe(Type<CurrencyManagerAnalytics>& type) {
  // Registers the method by name, which is what lets the wallet's event be bound to it.
  type.Operation("OnTransaction", &CurrencyManagerAnalytics::OnTransaction);
}

void CurrencyManagerAnalytics::OnTransaction(TransactionData transaction) {
  using enum TransactionData::TransactionTypes;
  // Transactions of another type go unreported.
  if (transaction.TransactionType == earn) AnalyticsHub::virtual_currency_earn(transaction);
  if (transaction.TransactionType == spend) AnalyticsHub::virtual_currency_spend(transaction);
}

void PurchasesAnalytics::OnCreate() {
  using namespace Vask::PurchasesSystem;
  IPurchasesManager::PurchaseEvent.Add(this, [](const std::string& key, PurchaseActionTypes action) {
    if (action == PurchaseActionTypes::Buy) AnalyticsHub::Purchase(key);
  });
}

void AchievementsAnalyticsSystem::OnStart() {
  // The system must exist by the time this starts, for the subscription isn't tried again.
  if (!AchievementsSystem::Instance) return;
  AchievementsSystem::Instance->RewardEvent.Add(
      this, [](AchievementDataSO* achievement) { AnalyticsHub::AchievementReward(achievement->ID); });
}

void ClickSideMissionAnalytics::Describe(Type<ClickSideMissionAnalytics>& type) {
  type.Field("MapPoint", &ClickSideMissionAnalytics::MapPoint);
}

void ClickSideMissionAnalytics::OnCreate() {
  engine::Button* button = MapPoint ? MapPoint->Get<engine::Button>() : nullptr;
  // A point without a button, or no point at all, leaves the component idle.
  if (!button) return;
  button->Click.Add(this, [this] {
    // Read at each click and not at creation, so the report follows the mission that the point
    // holds then. If no level is found for it, nothing is sent.
    const MissionSO* mission = MapPoint->Mission.Get();
    if (const LevelInfoSO* level = LocationsService::GetLevel(mission, LocationsService::GetMissionLevelIndex(mission)))
      AnalyticsHub::sidemission_click(mission->Key, level->Name);
  });
}

void SimpleAnalyticsEvent::Describe(Type<SimpleAnalyticsEvent>& type) {
  type.Field("EventName", &SimpleAnalyticsEvent::EventName);
  type.Field("EventPlacement", &SimpleAnalyticsEvent::EventPlacement);
  type.Operation("SendEvent", &SimpleAnalyticsEvent::SendEvent);
}

// An empty placement is handed on as it is.
void SimpleAnalyticsEvent::SendEvent() { AnalyticsHub::SendEvent_AppMetrica(EventName, EventPlacement); }
