/*
 * Hands the locator one installer for each provider and gives up ownership of it. A further
 * provider needs its include and its own line in Configure.
 */
#include "analytics/providers/AnalyticsProviders.h"

#include "analytics/providers/AppMetricaAnalyticsService.h"
#include "analytics/providers/FacebookAnalyticsService.h"
#include "analytics/providers/GAAnalyticsService.h"
#include "analytics/velotrace/VelotraceInstaller.h"

void AnalyticsProvidersConfiguration::Configure() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  locator.AddInstaller(std::make_unique<VelotraceInstaller>());
  locator.AddInstaller(std::make_unique<AppMetricaInstaller>());
  locator.AddInstaller(std::make_unique<GAAnalyticsInstaller>());
  locator.AddInstaller(std::make_unique<FacebookAnalyticsInstaller>());
}
