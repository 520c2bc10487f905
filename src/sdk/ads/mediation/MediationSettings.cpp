/*
 * Binds the members of the mediation settings to the field names of their assets, and finds the ad
 * unit for a type of advert.
 */
#include "sdk/ads/mediation/MediationSettings.h"

void AdModuleSettings::Describe(Type<AdModuleSettings>& type) {
  type.Field("_adType", &AdModuleSettings::AdType);
  type.Field("_androidModuleId", &AdModuleSettings::AndroidModuleId);
  type.Field("_iosModuleIds", &AdModuleSettings::IosModuleIds);
}

void AppLovinSdkSettings::Describe(Type<AppLovinSdkSettings>& type) {
  DescribeBase(type);
  type.Field("_sdkKey", &AppLovinSdkSettings::SdkKey);
  type.Field("_adModulesSettings", &AppLovinSdkSettings::AdModulesSettings);
  type.Field("_appLovinBannerPosition", &AppLovinSdkSettings::AppLovinBannerPosition);
  type.Field("_bannerBackgroundColor", &AppLovinSdkSettings::BannerBackgroundColor);
}

// Compares for equality, although AdType values can be combined: a module set to Banner |
// Interstitial would be found for neither type alone. The pointer leads into AdModulesSettings, so
// it holds only until that vector changes.
const AdModuleSettings* AppLovinSdkSettings::GetAdModuleSettingsForAdType(AdType type) const {
  for (const AdModuleSettings& module : AdModulesSettings)
    if (module.AdType == type) return &module;
  return nullptr;
}

// An empty result has two causes a caller can't tell apart: no module for the type, or a module
// whose Android id is blank. IosModuleIds plays no part.
std::string AppLovinSdkSettings::AdUnitId(AdType type) const {
  const AdModuleSettings* module = GetAdModuleSettingsForAdType(type);
  return module ? module->AndroidModuleId : "";
}

void AmazonSettings::Describe(Type<AmazonSettings>& type) {
  DescribeBase(type);
  type.Field("_appId", &AmazonSettings::AppId);
  type.Field("_bannerSlotId", &AmazonSettings::BannerSlotId);
  type.Field("_rewardSlotId", &AmazonSettings::RewardSlotId);
  type.Field("_interVideoSlotId", &AmazonSettings::InterVideoSlotId);
  type.Field("_interStaticSlotId", &AmazonSettings::InterStaticSlotId);
}

void GoogleAdaptersSettings::Describe(Type<GoogleAdaptersSettings>& type) {
  DescribeBase(type);
  type.Field("_appId", &GoogleAdaptersSettings::AppId);
}
