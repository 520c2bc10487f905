#include "Game.h"
#include "analytics/AnalyticsHub.h"
#include "analytics/framework/AnalyticsSettings.h"
#include "analytics/performance/PerformanceAnalyticsSettings.h"

void RegisterAnalytics() {
  Types::Add<AnalyticsHub>();
  Types::Add<AnalyticsSettings, AnalyticsEventsOverrideSettings, PerformanceAnalyticsSettings>();
}
