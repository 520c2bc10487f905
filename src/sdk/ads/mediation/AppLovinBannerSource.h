#pragma once

#include "sdk/ads/mediation/AppLovinSource.h"

// A banner is made once; the service loads and renews it by itself. What it earns while hidden is reported when it
// shows again.
class AppLovinBannerSource : public AbstractBannerSource, public AppLovinSource {
 public:
  AppLovinBannerSource() { AppLovinBannerSource::SetDefaultAdvertisingPriority(); }
  bool IsAdAvailable() const override { return _isBannerLoaded; }
  bool IsBannerReadyToShow() const override { return _isBannerLoaded; }
  void ShowBanner(const AdShowParameters& parameters) override;
  void HideBanner() override;
  void DestroyBanner() override;

 protected:
  void SetDefaultAdvertisingPriority() override { SetPriority(AdvertisingPriority::MediationMalfunction); }
  void Subscribe(IMaxSdk::Callbacks& callbacks) override;
  void RequestAd() override;

 private:
  Routine ShowWhenLoaded();
  void OnLoaded(const MaxAdInfo& info);
  void OnLoadFailed(const MaxAdInfo& info, const MaxErrorInfo& error);
  void OnRevenuePaid(const MaxAdInfo& info);
  AdActionParams BannerParams() const;

  std::string _bannerAdNetworkName;
  bool _isBannerLoaded = false, _isBannerCreated = false, _isBannerShown = false;
  std::optional<MaxAdInfo> _cachedImpression;  // only the latest
  RoutineHandle _show;
};
