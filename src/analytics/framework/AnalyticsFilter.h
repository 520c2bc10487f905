/*
 * Ties each setter to a fixed service name, which the lookup compares with the service's own
 * ServiceName(). The two must agree to the letter, as a mismatch isn't reported and leaves the
 * service unfiltered.
 */
#pragma once

#include <map>

#include "sdk/abtests/EventFilter.h"

// Keeps each analytics service's filter under the service's name.
class AnalyticsFilter : public IAnalyticsFilter {
 public:
  using Filter = std::shared_ptr<IEventFilter>;
  void SetVelotraceFilter(Filter filter) override { Set("Velotrace", std::move(filter)); }
  void SetAppMetricaAnalyticsFilter(Filter filter) override { Set("AppMetrica", std::move(filter)); }
  void SetAppsFlyerAnalyticsFilter(Filter filter) override { Set("AppsFlyer", std::move(filter)); }
  void SetGameAnalyticsFilter(Filter filter) override { Set("GameAnalytics", std::move(filter)); }
  void SetFacebookAnalyticsFilter(Filter filter) override { Set("Facebook", std::move(filter)); }
  void SetFirebaseAnalyticsFilter(Filter filter) override { Set("Firebase", std::move(filter)); }
  const IEventFilter* GetFilterForAnalytics(const IAnalytics& analytics) const override;

 private:
  void Set(const std::string& service, Filter filter);

  // Setting a service's filter again replaces the old one, so don't keep a pointer from
  // GetFilterForAnalytics beyond that.
  std::map<std::string, Filter> _filters;
};
