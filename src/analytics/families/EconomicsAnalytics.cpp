/*
 * Carries currency events from the game to the analytics providers. EconomicsEvents looks up the
 * family service and forwards the call, the service notifies the providers, and a provider builds
 * the event in SendCurrencyEvent. The balance takes another way: it is stored in the service, and
 * the provider reads it back while it builds an event, so a balance must be set before the events
 * that should carry it.
 */
#include "analytics/families/EconomicsAnalytics.h"

using Custom = AnalyticsEventCustomParameters;
using Members = engine::Value::Members;
using Params = VirtualCurrencyAnalyticsParams;

// Looked up anew for each call, so a family bound later is found; null makes the callers below do
// nothing.
static IEconomicsAnalyticsService* Family() { return Tessaro::ServiceLocator().Resolve<IEconomicsAnalyticsService>(); }

EventProperties VirtualCurrencyAnalyticsParams::CreateProperties() const {
  return Members{{"name", Name},   {"category", Category}, {"placement", Placement}, {"current_value", CurrentValue},
                 {"value", Value}, {"type", Type}};
}

void EconomicsAnalyticsService::SendVirtualCurrencySpend(const Params& currencyParams, const Custom& customParams) {
  NotifyProviders<IEconomicsAnalytics>(&IEconomicsNotices::SendVirtualCurrencySpend, currencyParams, customParams);
}

void EconomicsAnalyticsService::SendVirtualCurrencyEarn(const Params& currencyParams, const Custom& customParams) {
  NotifyProviders<IEconomicsAnalytics>(&IEconomicsNotices::SendVirtualCurrencyEarn, currencyParams, customParams);
}

void EconomicsEvents::SendVirtualCurrencySpend(const Params& currencyParams, const Custom& customParams) {
  if (auto* family = Family()) family->SendVirtualCurrencySpend(currencyParams, customParams);
}

void EconomicsEvents::SendVirtualCurrencyEarn(const Params& currencyParams, const Custom& customParams) {
  if (auto* family = Family()) family->SendVirtualCurrencyEarn(currencyParams, customParams);
}

void EconomicsEvents::SetCurrenciesBalance(CurrenciesBalance balance) {
  if (auto* family = Family()) family->SetCurrenciesBalance(std::move(balance));
}

CurrenciesBalance EconomicsEvents::GetCurrenciesBalance() {
  auto* family = Family();
  // Without a family the balance is empty, and AttachBalance then adds nothing.
  return family ? family->GetCurrenciesBalance() : CurrenciesBalance();
}

void AttachBalance(EventProperties& properties, const CurrenciesBalance& balance) {
  // {"coins": 50} becomes one nested "balance" object, not a property for each currency.
  if (!balance.empty()) properties.Set("balance", Members(balance.begin(), balance.end()));
}

void AbstractEconomicsAnalytics::SendCurrencyEvent(const std::string& eventName, const Params& currencyParams,
                                                   const Custom& customParams) const {
  EventProperties properties = currencyParams.CreateProperties();
  AttachBalance(properties, GetCachedBalance());
  Send(eventName, std::move(properties), customParams);
}
