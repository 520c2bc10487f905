#pragma once

#include "analytics/appsflyer/AppsFlyerAnalyticsService.h"
#include "analytics/framework/AbstractAnalyticsInstaller.h"

// The attribution service hears of levels, of adverts and what they pay, and of the publisher's own adverts. It tells
// where the installation came from, and of links.
class AppsFlyerInstaller : public AbstractAnalyticsInstaller<AppsFlyerAnalyticsService> {
 public:
  AppsFlyerInstaller();

 protected:
  void Install() override;
  void InstallAnalyticsMediationAds(IMediationAnalyticsService&) override;
  void InstallGameEventsAnalytics(IGameEventsAnalyticsService& family) override;
  void InstallAnalyticsUser(IUserAnalyticsService& family) override;
  void InstallAnalyticsCrossPromoAds(ICrossPromoAnalyticsService&) override;
};

class AppsFlyerConfiguration {
 public:
  static void Configure();
};
