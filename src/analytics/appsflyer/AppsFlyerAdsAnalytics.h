#pragma once

#include "analytics/ads/AdMilestoneAnalytics.h"
#include "analytics/ads/CrossPromoAnalytics.h"
#include "analytics/appsflyer/AppsFlyerSettings.h"

// What the attribution service hears of adverts.

// The milestones, and what each impression has paid.
class AppsFlyerMediationAdsAnalytics : public AdMilestoneAnalytics<AppsFlyerAnalyticsOverridesSettings> {
 public:
  explicit AppsFlyerMediationAdsAnalytics(IAnalytics& analytics);
  void SendAdImpressionReceived(const AdActionParams& ad) override;
};

// "af_ad_reward" with its count, as a rule for every video that is watched to its end.
class AppsFlyerNewRewardedAdsAnalytics : public AdMilestoneAnalytics<AppsFlyerAnalyticsOverridesSettings> {
 public:
  explicit AppsFlyerNewRewardedAdsAnalytics(IAnalytics& analytics);
  void SendAdFullyWatched(const AdActionParams& ad) override;

 protected:
  bool IsShouldNotify(int counter, AdType adType) const override;
};

// That an advert for another of the publisher's games was seen.
class AppsFlyerCrossPromoAdsAnalytics : public AbstractCrossPromoAdsAnalytics {
 public:
  using AbstractCrossPromoAdsAnalytics::AbstractCrossPromoAdsAnalytics;
  void SendAdImpressionReceived(const AdActionParams& ad) override;
};

// Has the service open that game's page in the store. Without a connection the browser gets its link as well.
class AppsFlyerCrossPromoClickProcessor : public ICrossPromoClickProcessor {
 public:
  void OnClick(const AdActionParams& ad) override;

 private:
  Component* Listener();

  Ref<Component> _listener;
};
