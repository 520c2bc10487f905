/*
 * Narrows the shared advert analytics for one service: a call that is not to be reported is
 * overridden with an empty body, and whatever is not overridden keeps the inherited behaviour. The
 * full-screen class is the common base of the rewarded and the interstitial one, which fix their
 * ad type in the constructor. Its three destroy calls all run through SendDestroyStep, and the
 * interstitial class adds its own field by overriding CreateParameters.
 */
#pragma once

#include "analytics/ads/CrossPromoAnalytics.h"
#include "analytics/ads/MediationAdsAnalytics.h"

// What Velotrace hears of adverts: requests, errors and revenue, but not what the player does with them.

class VeloMediationInitializationAnalytics : public AbstractMediationInitializationAnalytics {
 public:
  using AbstractMediationInitializationAnalytics::AbstractMediationInitializationAnalytics;
  // An empty body is needed to keep the call silent; without the override the inherited one would
  // run.
  void SendMediationInit(const std::string&, const std::string&) override {}
};

// The empty overrides do not call the base class, so anything it would do in these four calls is
// skipped as well. Loading is silenced here, unlike in the full-screen class below.
class VeloMediationBannerAdsAnalytics : public AbstractMediationBannerAdsAnalyticsWithCounters {
 public:
  using AbstractMediationBannerAdsAnalyticsWithCounters::AbstractMediationBannerAdsAnalyticsWithCounters;
  void SendAdLoaded(const AdActionParams&) override {}
  void SendAdShow(const AdActionParams&) override {}
  void SendAdClosed(const AdActionParams&) override {}
  void SendAdClicked(const AdActionParams&) override {}
};

// Of videos and interstitials it also hears when a loaded one is thrown away.
class VeloMediationFullScreenAdsAnalytics : public AbstractMediationAdsAnalyticsWithCounters {
 public:
  // SendAdLoaded is not among the silenced calls, so for full-screen ads it stays as inherited.
  void SendAdShow(const AdActionParams&) override {}
  void SendAdClosed(const AdActionParams&) override {}
  void SendAdClicked(const AdActionParams&) override {}
  void SendAdTryDestroy(const AdActionParams& ad) override { SendDestroyStep("try_destroy", ad, false); }
  void SendAdDestroy(const AdActionParams& ad) override { SendDestroyStep("destroy", ad, false); }
  // Of the three steps this one alone passes true, which adds the error code and message to the
  // event.
  void SendAdDestroyFailed(const AdActionParams& ad) override { SendDestroyStep("destroy_error", ad, true); }

 protected:
  using AbstractMediationAdsAnalyticsWithCounters::AbstractMediationAdsAnalyticsWithCounters;

 private:
  // The step is the part of the event that differs; the fields are the same for all three but for
  // the error.
  void SendDestroyStep(std::string_view step, const AdActionParams& ad, bool withError) const;
};

class VeloMediationRewardedAdsAnalytics : public VeloMediationFullScreenAdsAnalytics {
 public:
  explicit VeloMediationRewardedAdsAnalytics(IAnalytics& analytics)
      : VeloMediationFullScreenAdsAnalytics(analytics, AdType::RewardedVideo) {}
};

// One that stands in for a video says why.
class VeloMediationInterstitialAdsAnalytics : public VeloMediationFullScreenAdsAnalytics {
 public:
  explicit VeloMediationInterstitialAdsAnalytics(IAnalytics& analytics)
      : VeloMediationFullScreenAdsAnalytics(analytics, AdType::Interstitial) {}

 protected:
  EventProperties CreateParameters(const AdActionParams& ad, Including including) const override;
};

// Only of an interstitial in the place of a video.
class VeloAdReplaceAnalytics : public ProviderAnalytics, public IAdReplaceAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  // Returns without sending unless the original was a rewarded video and the replacement an
  // interstitial.
  void SendAdReplaced(const AdReplacementData& data) override;
};

// The same narrowing for cross-promotion banners, which also have a change of visibility to
// silence.
class VeloCrossPromoBannerAdsAnalytics : public AbstractCrossPromoBannerAdsAnalyticsWithCounters {
 public:
  using AbstractCrossPromoBannerAdsAnalyticsWithCounters::AbstractCrossPromoBannerAdsAnalyticsWithCounters;
  void SendAdVisibilityChanged(const AdActionParams&, bool) override {}
  void SendAdShow(const AdActionParams&) override {}
  void SendAdClosed(const AdActionParams&) override {}
  void SendAdClicked(const AdActionParams&) override {}
};
