#pragma once

#include "sdk/ads/AdActionParams.h"

class AdvertisingSourceBase;
class IAdvertisingProvider;

// Decides whether an interstitial serves a request for a rewarded video: when there is no video, or it pays more.
class IAdReplacementService {
 public:
  // True when the replacement is to be preferred.
  using RevenueComparer = std::function<bool(double originalRevenue, double replacementRevenue)>;
  static bool DefaultRevenueComparer(double original, double replacement) { return replacement > original; }

  virtual ~IAdReplacementService() = default;
  virtual void SetRevenueComparer(RevenueComparer comparer) = 0;  // none: the default
  virtual bool IsAdReplacementEnabled(AdType adType, AdType& replacementAdType) const = 0;
  // One of the two. Data is set when it is the replacement, and with it the source of the advert that was passed over.
  virtual IAdvertisingProvider* ChooseAdvertisingProvider(IAdvertisingProvider* original,
                                                          IAdvertisingProvider* replacement,
                                                          const std::string& placement,
                                                          std::shared_ptr<const AdReplacementData>& data,
                                                          AdvertisingSourceBase*& originalAdSource) const = 0;
  // After the show: an advert that paid too little is thrown away, so that a better one loads.
  virtual void TryDestroyAd(AdvertisingSourceBase* originalAdSource, AdType adType,
                            AdReplacementType replacementType) = 0;
};

class AdReplacementService : public IAdReplacementService {
 public:
  void SetRevenueComparer(RevenueComparer comparer) override;
  bool IsAdReplacementEnabled(AdType adType, AdType& replacementAdType) const override;
  IAdvertisingProvider* ChooseAdvertisingProvider(IAdvertisingProvider* original, IAdvertisingProvider* replacement,
                                                  const std::string& placement,
                                                  std::shared_ptr<const AdReplacementData>& data,
                                                  AdvertisingSourceBase*& originalAdSource) const override;
  void TryDestroyAd(AdvertisingSourceBase* originalAdSource, AdType adType, AdReplacementType replacementType) override;

 private:
  RevenueComparer _comparer = DefaultRevenueComparer;
};
