/*
 * Hands the analytics classes and their settings classes to the Types registry from a single
 * function, which takes no arguments and returns nothing.
 */
#include "Game.h"
#include "analytics/AnalyticsHub.h"
#include "analytics/appsflyer/AppsFlyerListener.h"
#include "analytics/appsflyer/AppsFlyerSettings.h"
#include "analytics/firebase/FirebaseSettings.h"
#include "analytics/framework/AnalyticsSettings.h"
#include "analytics/game/AnalyticsListeners.h"
#include "analytics/game/GameplayLevelAnalytics.h"
#include "analytics/game/UserAnalytics.h"
#include "analytics/performance/PerformanceAnalyticsSettings.h"
#include "analytics/providers/AppMetricaAnalyticsService.h"
#include "analytics/providers/FacebookAnalyticsService.h"
#include "analytics/providers/GAAnalyticsService.h"
#include "analytics/velotrace/VelotraceService.h"

// The classes travel as template arguments, so no object is passed in, and their definitions have
// to come from the headers included above. To register one more class, include its header and add
// its name to one of these lists.
void RegisterAnalytics() {
  Types::Add<AchievementsAnalyticsSystem, ClickSideMissionAnalytics>();
  Types::Add<AnalyticsHub>();
  Types::Add<AppsFlyerListener, AppsFlyerSettings, AppsFlyerAnalyticsOverridesSettings>();
  Types::Add<FirebaseAnalyticsOverridesSettings, FirebaseRevenueFilterSettings>();
  Types::Add<UserAnalytics, GameplayLevelAnalytics, PlayerAnalytics, CurrencyManagerAnalytics, PurchasesAnalytics,
             SimpleAnalyticsEvent>();
  Types::Add<VelotraceSettings, AppMetricaSettings, GAAnalyticsSettings, FacebookSDKSettings>();
  Types::Add<AnalyticsSettings, AnalyticsEventsOverrideSettings, PerformanceAnalyticsSettings>();
}
