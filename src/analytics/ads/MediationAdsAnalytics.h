/*
 * Gives a service's analytics classes two ways to report adverts, and one to report mediation
 * starts and bids. The first base supplies a test on a count, which a derived class applies before
 * it sends. The second reports the steps as they come, with one derived base per advert type that
 * fixes the type and adjusts the steps. The third words starts and bids, and being both interfaces
 * in one object it can receive both through a single registration.
 */
#pragma once

#include "analytics/ads/IMediationAnalyticsService.h"
#include "analytics/framework/AnalyticsFamily.h"

// The bases of the objects that word the events on adverts for one service.

// For a service that is told only at some counts of adverts; TSettings, an AnalyticsConstantsSettings, says at which.
template <class TSettings>
class AbstractMediationAdsAnalytics : public ProviderAnalytics, public IMediationAdsAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;

 protected:
  // Chooses the rule by advert type and leaves the decision on the count to it. A type other than
  // rewarded video or interstitial gives false whatever the count. The settings are fetched on
  // each call and not kept.
  virtual bool IsShouldNotify(int counter, AdType adType) const {  // never for banners
    const TSettings& settings = TSettings::Instance();
    if (adType == AdType::RewardedVideo) return settings.CurrentRewardedEventSettings().IsShouldNotify(counter);
    return adType == AdType::Interstitial && settings.CurrentInterstitialEventSettings().IsShouldNotify(counter);
  }
};

// For a service that is told every step, as "ad_reward_show" and the like, with the counts of the notice. It drops a
// step by overriding it with nothing.
class AbstractMediationAdsAnalyticsWithCounters : public ProviderAnalytics, public IMediationAdsAnalytics {
 public:
  void SendAdRequested(const AdActionParams& ad) override;
  void SendAdLoaded(const AdActionParams& ad) override;
  void SendAdLoadFailed(const AdActionParams& ad) override;
  void SendAdTryShow(const AdActionParams& ad) override;
  // Show, close and click carry the same properties, so they differ in the step's name alone.
  void SendAdShow(const AdActionParams& ad) override { SendPlaced("show", ad); }
  void SendAdShowFailed(const AdActionParams& ad) override;
  void SendAdClosed(const AdActionParams& ad) override { SendPlaced("close", ad); }
  void SendAdClicked(const AdActionParams& ad) override { SendPlaced("click", ad); }
  void SendAdImpressionReceived(const AdActionParams& ad) override;

 protected:
  // The property keys are protected so that a derived class which adds or overrides a step can use
  // the same spelling. They are part of what is sent: changing one renames the property in the
  // events of all classes built on this base.
  static constexpr const char* MediationParameter = "med";
  static constexpr const char* RetryParameter = "retry";
  static constexpr const char* NumberParameter = "num";
  static constexpr const char* ErrorCodeParameter = "errcode";
  static constexpr const char* ErrorMessageParameter = "errtext";
  static constexpr const char* PlacementParameter = "placement";
  static constexpr const char* RevenueParameter = "revenue";
  static constexpr const char* CreativeIdParameter = "creative_id";
  static constexpr const char* AdNetworkParameter = "ad_network";
  static constexpr const char* AdUnitIdParameter = "adUnitId";
  static constexpr const char* DeviceVolumeParameter = "volume_music_value";
  static constexpr const char* DeviceIsMutedParameter = "volume_music_muted";

  // The type given here names the events, so the object should be registered for that same type.
  // One built for banners but registered for interstitials would report them as "ad_banner_...".
  AbstractMediationAdsAnalyticsWithCounters(IAnalytics& analytics, AdType adType)
      : ProviderAnalytics(analytics), _adType(adType) {}

  // What every event begins with: the mediation's name, and of these what is asked for.
  enum class Including { Nothing, AdNetwork, ImpressionData };
  // Virtual, so a derived class can change the common properties of all steps in one place;
  // SendStep calls it before adding the step's own.
  virtual EventProperties CreateParameters(const AdActionParams& ad, Including including) const;
  // The step is the last part of the event's name, and "more" holds the properties that belong to
  // this step alone.
  void SendStep(std::string_view step, const AdActionParams& ad, Including including,
                const engine::Value::Members& more) const;
  void SendPlaced(std::string_view step, const AdActionParams& ad) const;  // with count, placement and creative

 private:
  // Set once by the constructor and used for naming; it does not filter the notices that arrive.
  AdType _adType;
};

// Adds the step of watching to the end, sent as "ad_reward_full". The general base leaves that
// notice at the interface's empty default.
class AbstractMediationRewardedAdsAnalyticsWithCounters : public AbstractMediationAdsAnalyticsWithCounters {
 public:
  explicit AbstractMediationRewardedAdsAnalyticsWithCounters(IAnalytics& analytics)
      : AbstractMediationAdsAnalyticsWithCounters(analytics, AdType::RewardedVideo) {}
  void SendAdFullyWatched(const AdActionParams& ad) override { SendPlaced("full", ad); }
};

// Takes the general steps unchanged. A notice that an interstitial was watched to its end
// therefore sends nothing, unless a derived class overrides it.
class AbstractMediationInterstitialAdsAnalyticsWithCounters : public AbstractMediationAdsAnalyticsWithCounters {
 public:
  explicit AbstractMediationInterstitialAdsAnalyticsWithCounters(IAnalytics& analytics)
      : AbstractMediationAdsAnalyticsWithCounters(analytics, AdType::Interstitial) {}
};

// Reports a banner as something switched on and off rather than as a single showing. Click, failed
// load and impression are inherited, so those events still carry the show count from the notice.
class AbstractMediationBannerAdsAnalyticsWithCounters : public AbstractMediationAdsAnalyticsWithCounters {
 public:
  explicit AbstractMediationBannerAdsAnalyticsWithCounters(IAnalytics& analytics)
      : AbstractMediationAdsAnalyticsWithCounters(analytics, AdType::Banner) {}
  // Sends the mediation's name alone, without the ad unit, show count and retry count of the
  // general request.
  void SendAdRequested(const AdActionParams& ad) override { SendStep("request", ad, Including::Nothing, {}); }
  void SendAdLoaded(const AdActionParams& ad) override;
  // Without this empty override, and the one for a failed show, the inherited methods would send
  // "ad_banner_try_show" and "ad_banner_show_error".
  void SendAdTryShow(const AdActionParams&) override {}
  void SendAdShow(const AdActionParams& ad) override { SendVisible(ad, "on"); }
  void SendAdShowFailed(const AdActionParams&) override {}
  void SendAdClosed(const AdActionParams& ad) override { SendVisible(ad, "off"); }

 private:
  void SendVisible(const AdActionParams& ad, const char* state) const;
};

// The start of a mediation service, and the bids that are asked for it.
class AbstractMediationInitializationAnalytics : public ProviderAnalytics,
                                                 public IMediationInitializationAnalytics,
                                                 public ICustomAdapterAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void SendMediationInit(const std::string& name, const std::string& version) override;
  void SendMediationInitSuccess(const std::string& name, const std::string& version) override;
  void SendMediationInitFail(const std::string& name, const std::string& version) override;

  // A bid is expected to begin with the start notice and end in one of the other three. Nothing
  // here ties them together or checks the order; that is up to the caller.
  void SendCustomAdapterAdRequestStart(const CustomAdapterRequestAdData& request) override;
  void SendCustomAdapterAdRequestSuccess(const CustomAdapterRequestAdData& request) override;
  void SendCustomAdapterAdRequestFail(const CustomAdapterRequestAdData& request) override;
  void SendCustomAdapterAdRequestTimeout(const CustomAdapterRequestAdData& request) override;

 private:
  // The outcome holds what the step adds to the common properties, and is empty for the start of a
  // bid.
  void SendBid(std::string_view step, const CustomAdapterRequestAdData& request,
               const engine::Value::Members& outcome) const;
};
