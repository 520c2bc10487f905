#pragma once

#include "sdk/ads/mediation/IMaxSdk.h"
#include "sdk/kernel/SettingsAsset.h"

// The mediation service's unit for one type of advert.
struct AdModuleSettings {
  ::AdType AdType = ::AdType::None;
  std::string AndroidModuleId{};
  std::vector<std::string> IosModuleIds{};

  static void Describe(Type<AdModuleSettings>& type);
};

class AppLovinSdkSettings : public SingletonSettingsAsset<AppLovinSdkSettings> {
 public:
  static constexpr AdType AdDestroyEnabledAdTypes = AdType::RewardedVideo | AdType::Interstitial;

  std::string SdkKey;  // read by the service's own set-up; empty in the repository
  std::vector<AdModuleSettings> AdModulesSettings{{AdType::Banner}, {AdType::Interstitial}, {AdType::RewardedVideo}};
  BannerPosition AppLovinBannerPosition = BannerPosition::BottomCenter;
  Color BannerBackgroundColor;

  const AdModuleSettings* GetAdModuleSettingsForAdType(AdType type) const;  // the first, or null
  std::string AdUnitId(AdType type) const;                                  // on this platform
  static bool IsAdDestroyEnabled(AdType type) { return Includes(AdDestroyEnabledAdTypes, type); }

  static void Describe(Type<AppLovinSdkSettings>& type);
};

class AmazonSettings : public SingletonSettingsAsset<AmazonSettings> {
 public:
  PlatformSpecificStringSetting AppId, BannerSlotId, RewardSlotId;
  PlatformSpecificStringSetting InterVideoSlotId, InterStaticSlotId;  // the second serves where the first is empty

  static void Describe(Type<AmazonSettings>& type);
};

class GoogleAdaptersSettings : public SingletonSettingsAsset<GoogleAdaptersSettings> {
 public:
  PlatformSpecificStringSetting AppId;  // for a phone's manifest

  static void Describe(Type<GoogleAdaptersSettings>& type);
};
