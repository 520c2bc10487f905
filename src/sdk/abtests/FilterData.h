#pragma once

#include "sdk/remoteconfig/RemoteData.h"

// For each analytics service the names of events that it isn't sent, as JSON: {"BlockedEvents": ["screen_show"]}
class FilterData : public AbstractRemoteData<FilterData> {
 public:
  std::string AppMetricaAnalyticsFilter, AppsFlyerAnalyticsFilter, FirebaseAnalyticsFilter, VelotraceFilter;

  FilterData();
  bool IsPermanent() const override { return false; }

  static void Describe(Type<FilterData>& type);
};
