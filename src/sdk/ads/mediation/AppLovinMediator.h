#pragma once

#include "sdk/ads/mediation/AppLovinBannerSource.h"
#include "sdk/ads/mediation/AppLovinFullScreenSource.h"
#include "sdk/ads/mediation/AppLovinHelper.h"
#include "sdk/kernel/ServiceInstaller.h"
#include "sdk/kernel/ServicesInitializer.h"

// Starts the mediation service and brings a source for each type of advert that the settings enable. Without a
// connection it answers Warning at once, and Success when the service has come up after all.
class AppLovinAdvertisingMediatorImplementor : public AbstractInitializable, public IAdvertisingMediator {
 public:
  std::vector<std::shared_ptr<ICustomAdapter>> CustomAdapters;  // asked for bids

  std::string MediationName() const override { return "AppLovin"; }
  std::string MediationVersion() const override;
  AdType SupportedAdTypes() const override;
  std::vector<AdvertisingSourceBase*> SupportedAdsModules() override { return {&_rewarded, &_interstitial, &_banner}; }
  void ValidateIntegration() override;

  bool IsInitialized() const override { return _isInitialized; }
  void Initialize(bool isTrackingEnabled) override;

 private:
  void OnSdkInitialized();
  void SetUserId(const std::string& id);

  AppLovinRewardedSource _rewarded;
  AppLovinInterstitialSource _interstitial;
  AppLovinBannerSource _banner;
  AppLovinAbTestHandler _abTestHandler;
  bool _isInitialized = false;
};

class AppLovinInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::AdvertisingService; }

 protected:
  void Install() override;
};

class AppLovinAdvertisingConfiguration {
 public:
  static void Configure();
};

class FacebookAdsAdapterConfiguration {
 public:
  static void Configure();
};
