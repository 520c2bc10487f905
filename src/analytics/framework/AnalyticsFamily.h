#pragma once

#include "analytics/framework/AnalyticsParameters.h"
#include "sdk/kernel/Tessaro.h"

// Hands a notice to every object that a service has entered under that interface, in the order of entering.
template <class Interface, class Declarer, class... Parameters, class... Arguments>
void NotifyProviders(void (Declarer::*notice)(Parameters...), const Arguments&... arguments) {
  for (Interface* each : Tessaro::ServiceLocator().ResolveMany<Interface>()) (each->*notice)(arguments...);
}

// The base of the objects that word one family's events for one service.
class ProviderAnalytics {
 public:
  explicit ProviderAnalytics(IAnalytics& analytics) : Analytics(analytics) {}

 protected:
  void Send(const std::string& eventName, EventProperties properties,
            const AnalyticsEventCustomParameters& customParams = {}) const {
    Analytics.SendEvent(eventName, std::move(properties), customParams.ResolveFor(Analytics.ServiceName()), false);
  }
  void SendForced(const std::string& eventName, EventProperties properties) const {
    Analytics.SendEvent(eventName, std::move(properties), {}, true);
  }

  IAnalytics& Analytics;
};
