#pragma once

#include "sdk/ads/AdActionParams.h"

// Is told every step of an advert, and overrides those that it cares for.
class IMediationAdsAnalytics {
 public:
  virtual ~IMediationAdsAnalytics() = default;
  virtual void SendAdRequested(const AdActionParams&) {}
  virtual void SendAdLoaded(const AdActionParams&) {}
  virtual void SendAdLoadFailed(const AdActionParams&) {}
  virtual void SendAdTryShow(const AdActionParams&) {}
  virtual void SendAdShow(const AdActionParams&) {}
  virtual void SendAdShowFailed(const AdActionParams&) {}
  virtual void SendAdFullyWatched(const AdActionParams&) {}
  virtual void SendAdClosed(const AdActionParams&) {}
  virtual void SendAdClicked(const AdActionParams&) {}
  virtual void SendAdImpressionReceived(const AdActionParams&) {}
  virtual void SendAdTryDestroy(const AdActionParams&) {}
  virtual void SendAdDestroy(const AdActionParams&) {}
  virtual void SendAdDestroyFailed(const AdActionParams&) {}
};

// A bid that was asked of a marketplace before an advert is loaded.
struct CustomAdapterRequestAdData {
  std::string Mediation, Adapter;
  ::AdType AdType = ::AdType::None;
  std::string AdUnitId;
  float Time = 0;  // seconds until its answer
  int ErrorCode = 0;
  std::string ErrorMessage;
  engine::Value::Members Data;
};

class IAdReplaceAnalytics {
 public:
  virtual ~IAdReplaceAnalytics() = default;
  virtual void SendAdReplaced(const AdReplacementData& data) = 0;
};

class IMediationInitializationAnalytics {
 public:
  virtual ~IMediationInitializationAnalytics() = default;
  virtual void SendMediationInit(const std::string& name, const std::string& version) = 0;
  virtual void SendMediationInitSuccess(const std::string& name, const std::string& version) = 0;
  virtual void SendMediationInitFail(const std::string& name, const std::string& version) = 0;
};

// What an IMediationInitializationAnalytics is as well, if it wants to hear of bids.
class ICustomAdapterAnalytics {
 public:
  virtual ~ICustomAdapterAnalytics() = default;
  virtual void SendCustomAdapterAdRequestStart(const CustomAdapterRequestAdData& request) = 0;
  virtual void SendCustomAdapterAdRequestSuccess(const CustomAdapterRequestAdData& request) = 0;
  virtual void SendCustomAdapterAdRequestFail(const CustomAdapterRequestAdData& request) = 0;
  virtual void SendCustomAdapterAdRequestTimeout(const CustomAdapterRequestAdData& request) = 0;
};

// Where the advertising module reports, as long as one is bound, and where the analytics services ask to be told.
class IMediationAnalyticsService : public IMediationAdsAnalytics,
                                   public IAdReplaceAnalytics,
                                   public IMediationInitializationAnalytics,
                                   public ICustomAdapterAnalytics {
 public:
  virtual void AddAnalyticsAds(std::shared_ptr<IMediationAdsAnalytics> analytics, AdType adType) = 0;
  virtual void AddAdReplaceAnalytics(std::shared_ptr<IAdReplaceAnalytics> analytics) = 0;
  virtual void AddMediationInitializationAnalytics(std::shared_ptr<IMediationInitializationAnalytics> analytics) = 0;
};

class ICrossPromoAdsAnalytics;

// Gets the notices of the publisher's own adverts, whose mediation is called "CrossPromo", in its place.
class ICrossPromoAnalyticsService : public IMediationAdsAnalytics {
 public:
  virtual void AddAnalyticsAds(std::shared_ptr<ICrossPromoAdsAnalytics> analytics, AdType adType) = 0;
  virtual void SendAdVisibilityChanged(const AdActionParams& ad, bool visible) = 0;
  virtual void SendAdLoadingTimeout(const AdActionParams& ad, float seconds) = 0;
};
