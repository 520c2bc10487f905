#pragma once

#include "analytics/ads/IMediationAnalyticsService.h"
#include "analytics/framework/AnalyticsFamily.h"

// The family of events on the publisher's adverts for his other games; see AdActionParams::CrossPromo.

// Overrides what it cares for.
class ICrossPromoAdsAnalytics {
 public:
  virtual ~ICrossPromoAdsAnalytics() = default;
  virtual void SendAdVisibilityChanged(const AdActionParams&, bool /*visible*/) {}
  virtual void SendAdClicked(const AdActionParams&) {}
  virtual void SendAdShow(const AdActionParams&) {}
  virtual void SendAdImpressionReceived(const AdActionParams&) {}
  virtual void SendAdClosed(const AdActionParams&) {}
  virtual void SendAdPlayError(const AdActionParams&) {}
  virtual void SendAdLoadingTimeout(const AdActionParams&, float /*seconds*/) {}
};

// Leads the player to the game whose advert he has tapped. The one that is bound is called after the events are sent.
class ICrossPromoClickProcessor {
 public:
  virtual ~ICrossPromoClickProcessor() = default;
  virtual void OnClick(const AdActionParams& ad) = 0;
};

class CrossPromoAnalyticsService : public ICrossPromoAnalyticsService {
 public:
  void AddAnalyticsAds(std::shared_ptr<ICrossPromoAdsAnalytics> analytics, AdType adType) override;
  void SendAdVisibilityChanged(const AdActionParams& ad, bool visible) override;
  void SendAdClicked(const AdActionParams& ad) override;
  void SendAdShow(const AdActionParams& ad) override;
  void SendAdImpressionReceived(const AdActionParams& ad) override;
  void SendAdClosed(const AdActionParams& ad) override;
  void SendAdShowFailed(const AdActionParams& ad) override;  // as an error in playing it
  void SendAdLoadingTimeout(const AdActionParams& ad, float seconds) override;

 private:
  std::map<AdType, std::vector<std::shared_ptr<ICrossPromoAdsAnalytics>>> _analyticsAdsByAdType;
};

class AbstractCrossPromoAdsAnalytics : public ProviderAnalytics, public ICrossPromoAdsAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
};

// Words a banner's events; "num" counts each of them for itself, from 1.
class AbstractCrossPromoBannerAdsAnalyticsWithCounters : public AbstractCrossPromoAdsAnalytics {
 public:
  using AbstractCrossPromoAdsAnalytics::AbstractCrossPromoAdsAnalytics;
  void SendAdVisibilityChanged(const AdActionParams& ad, bool visible) override;
  void SendAdClicked(const AdActionParams& ad) override;
  void SendAdShow(const AdActionParams& ad) override { SendCounted("ad_banner_show_cp", ad, {}); }
  void SendAdClosed(const AdActionParams& ad) override { SendCounted("ad_banner_hide_cp", ad, {}); }
  void SendAdPlayError(const AdActionParams& ad) override;
  void SendAdLoadingTimeout(const AdActionParams& ad, float seconds) override;  // an error too, with its "timeout"

 private:
  void SendCounted(const std::string& eventName, const AdActionParams& ad, const engine::Value::Members& more);

  std::map<std::string, int> _counts;
};
