#pragma once

#include "sdk/ads/AdTypes.h"
#include "sdk/kernel/SettingsAsset.h"

// Which adverts the game uses, and when they may load.
class AdvertisingSettings : public SingletonSettingsAsset<AdvertisingSettings> {
 public:
  bool IsAdAutoLoadingEnabled = true;  // adverts load whatever ActiveLoadingAdModules says
  AdType SupportedAdModules = AllAdTypes;
  // An interstitial may serve a rewarded request; and when it does because it pays more, the video is thrown away.
  PlatformSpecificBoolSetting IsRewardedInterstitialReplaceEnabled{.Android = true};
  PlatformSpecificBoolSetting IsRewardedDestroyOnRevenueReplaceEnabled{.Android = true};
  float TimeBeforeLoadMediationBannerAfterCrossPromoShow = 1;  // seconds

  AdType ActiveLoadingAdModules = AdType::None;  // those that may load now; begins as LoadingAdModules
  Event<> OnAdLoadingAllowanceChanged;           // by SetLoadingAdModules

  AdType LoadingAdModules() const { return _loadingAdTypes; }  // those that may load from the start
  void SetLoadingAdModules(AdType types);
  bool IsAdTypeEnabled(AdType type) const { return Includes(SupportedAdModules, type); }
  bool IsAdTypeCanBeLoaded(AdType type) const { return Includes(_loadingAdTypes, type); }
  bool IsAnyAdModuleSupported() const { return SupportedAdModules != AdType::None; }

  static void Describe(Type<AdvertisingSettings>& type);

 private:
  AdType _loadingAdTypes = AllAdTypes;
};
