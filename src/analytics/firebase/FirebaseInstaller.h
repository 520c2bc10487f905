#pragma once

#include "analytics/firebase/FirebaseAnalyticsService.h"
#include "analytics/framework/AbstractAnalyticsInstaller.h"

// Firebase hears of the milestones among levels and adverts, and of every impression: as "custom_ad_impression", and
// as "ad_impression" unless the FirebaseRevenueFilterSettings name its network.
class FirebaseInstaller : public AbstractAnalyticsInstaller<FirebaseAnalyticsService> {
 protected:
  void InstallAnalyticsMediationAds(IMediationAnalyticsService&) override;
  void InstallGameEventsAnalytics(IGameEventsAnalyticsService& family) override;
};

class FirebaseAnalyticsConfiguration {
 public:
  static void Configure();
};
