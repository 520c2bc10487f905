#include "analytics/game/AnalyticsListeners.h"

#include "analytics/AnalyticsHub.h"
#include "items/ownership/IPurchasesManager.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"

using GamePurchases::TransactionData;

void PlayerAnalytics::OnStart() {
  Ref<PlayerHumanoid> player = Self()->GetInParents<PlayerHumanoid>();
  player->HealthController->DeadEvent.Add(this, [](DamageData damage) {
    if (damage.ByGrenade) AnalyticsHub::PlayerKilledGrenade();
  });
}

void CurrencyManagerAnalytics::Describe(Type<CurrencyManagerAnalytics>& type) {
  type.Operation("OnTransaction", &CurrencyManagerAnalytics::OnTransaction);
}

void CurrencyManagerAnalytics::OnTransaction(TransactionData transaction) {
  using enum TransactionData::TransactionTypes;
  if (transaction.TransactionType == earn) AnalyticsHub::virtual_currency_earn(transaction);
  if (transaction.TransactionType == spend) AnalyticsHub::virtual_currency_spend(transaction);
}

void PurchasesAnalytics::OnCreate() {
  using namespace Vask::PurchasesSystem;
  IPurchasesManager::PurchaseEvent.Add(this, [](const std::string& key, PurchaseActionTypes action) {
    if (action == PurchaseActionTypes::Buy) AnalyticsHub::Purchase(key);
  });
}

void SimpleAnalyticsEvent::Describe(Type<SimpleAnalyticsEvent>& type) {
  type.Field("EventName", &SimpleAnalyticsEvent::EventName);
  type.Field("EventPlacement", &SimpleAnalyticsEvent::EventPlacement);
  type.Operation("SendEvent", &SimpleAnalyticsEvent::SendEvent);
}

void SimpleAnalyticsEvent::SendEvent() { AnalyticsHub::SendEvent_AppMetrica(EventName, EventPlacement); }
