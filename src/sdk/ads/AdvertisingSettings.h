#pragma once

#include "sdk/kernel/SettingsAsset.h"

class AdvertisingSettings : public SingletonSettingsAsset<AdvertisingSettings> {
 public:
  PlatformSpecificBoolSetting IsRewardedInterstitialReplaceEnabled{
      .Android = true};  // an interstitial may serve a rewarded request
  PlatformSpecificBoolSetting IsRewardedDestroyOnRevenueReplaceEnabled{
      .Android = true};  // and ends the advert that it stood in for

  static void Describe(Type<AdvertisingSettings>& type) {
    DescribeBase(type);
    type.Field("_isRewardedInterstitialReplaceEnabled", &AdvertisingSettings::IsRewardedInterstitialReplaceEnabled);
    type.Field("_isRewardedDestroyOnRevenueReplaceEnabled",
               &AdvertisingSettings::IsRewardedDestroyOnRevenueReplaceEnabled);
  }
};
