/*
 * Stores and looks up filters; a missing entry and a stored null both come out as null, which
 * ShouldSendEvent takes as leave to send.
 */
#include "analytics/framework/AnalyticsFilter.h"

#include "analytics/framework/IAnalytics.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

const IEventFilter* AnalyticsFilter::GetFilterForAnalytics(const IAnalytics& analytics) const {
  auto found = _filters.find(analytics.ServiceName());
  return found == _filters.end() ? nullptr : found->second.get();
}

void AnalyticsFilter::Set(const std::string& service, Filter filter) {
  // Logged first, since the text reads the filter that the last line moves away. A null replaces
  // an earlier filter and so lifts its blocks.
  Tessaro::Logger().LogInfo([&] {
    if (!filter) return format("Set empty filter for {}, check for proper json format of filter", service);
    std::string text = format("Set filter for {} with events:", service);
    for (const std::string& name : filter->GetBlockedEvents()) text += format(" {};", name);
    return text;
  });
  _filters[service] = std::move(filter);
}
