/*
 * Ties the advertising settings to their names in the stored asset and announces changes of the
 * types that may load. ActiveLoadingAdModules isn't described, as it is state of the running game.
 */
#include "sdk/ads/AdvertisingSettings.h"

void AdvertisingSettings::Describe(Type<AdvertisingSettings>& type) {
  using Self = AdvertisingSettings;
  DescribeBase(type);
  type.Field("_isAdAutoLoadingEnabled", &Self::IsAdAutoLoadingEnabled);
  type.Field("_supportedAdModules", &Self::SupportedAdModules);
  type.Field("_loadingAdTypes", &Self::_loadingAdTypes);
  type.Field("_isRewardedInterstitialReplaceEnabled", &Self::IsRewardedInterstitialReplaceEnabled);
  type.Field("_isRewardedDestroyOnRevenueReplaceEnabled", &Self::IsRewardedDestroyOnRevenueReplaceEnabled);
  type.Field("_timeBeforeLoadMediationBannerAfterCrossPromoShow",
             &Self::TimeBeforeLoadMediationBannerAfterCrossPromoShow);
}

// Leaves ActiveLoadingAdModules as it is. The event comes after the assignment, so listeners read
// the new types, and it comes even when nothing changed.
void AdvertisingSettings::SetLoadingAdModules(AdType types) {
  _loadingAdTypes = types;
  OnAdLoadingAllowanceChanged.Raise();
}
