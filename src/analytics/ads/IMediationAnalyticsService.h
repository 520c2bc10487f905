#pragma once

#include "sdk/ads/AdActionParams.h"

// Takes every step of an advert.
class IMediationAdsAnalytics {
 public:
  virtual ~IMediationAdsAnalytics() = default;
  virtual void SendAdRequested(const AdActionParams& ad) = 0;
  virtual void SendAdLoaded(const AdActionParams& ad) = 0;
  virtual void SendAdLoadFailed(const AdActionParams& ad) = 0;
  virtual void SendAdTryShow(const AdActionParams& ad) = 0;
  virtual void SendAdShow(const AdActionParams& ad) = 0;
  virtual void SendAdShowFailed(const AdActionParams& ad) = 0;
  virtual void SendAdFullyWatched(const AdActionParams& ad) = 0;
  virtual void SendAdClosed(const AdActionParams& ad) = 0;
  virtual void SendAdClicked(const AdActionParams& ad) = 0;
  virtual void SendAdImpressionReceived(const AdActionParams& ad) = 0;
  virtual void SendAdTryDestroy(const AdActionParams& ad) = 0;
  virtual void SendAdDestroy(const AdActionParams& ad) = 0;
  virtual void SendAdDestroyFailed(const AdActionParams& ad) = 0;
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

// Where the advertising module reports, as long as one is bound.
class IMediationAnalyticsService : public IMediationAdsAnalytics {
 public:
  virtual void SendAdReplaced(const AdReplacementData& data) = 0;

  virtual void SendMediationInit(const std::string& name, const std::string& version) = 0;
  virtual void SendMediationInitSuccess(const std::string& name, const std::string& version) = 0;
  virtual void SendMediationInitFail(const std::string& name, const std::string& version) = 0;

  virtual void SendCustomAdapterAdRequestStart(const CustomAdapterRequestAdData& request) = 0;
  virtual void SendCustomAdapterAdRequestSuccess(const CustomAdapterRequestAdData& request) = 0;
  virtual void SendCustomAdapterAdRequestFail(const CustomAdapterRequestAdData& request) = 0;
  virtual void SendCustomAdapterAdRequestTimeout(const CustomAdapterRequestAdData& request) = 0;
};

// Gets the notices of the publisher's own adverts, whose mediation is called "CrossPromo", in its place.
class ICrossPromoAnalyticsService : public IMediationAdsAnalytics {};
