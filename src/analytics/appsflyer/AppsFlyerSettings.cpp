/*
 * Names the settings' fields for the asset system and supplies the sequence that stands for every
 * count.
 */
#include "analytics/appsflyer/AppsFlyerSettings.h"

void AppsFlyerSettings::Describe(Type<AppsFlyerSettings>& type) {
  DescribeBase(type);
  type.Field("DevKey", &AppsFlyerSettings::DevKey);
  type.Field("IosAppId", &AppsFlyerSettings::IosAppId);
  type.Field("IsInitializationAnalyticsActive", &AppsFlyerSettings::IsInitializationAnalyticsActive);
  type.Field("PromotionLinkBase", &AppsFlyerSettings::PromotionLinkBase);
}

// A step of 1 up to INT32_MAX takes in the counts 1, 2, 3 and so on. The new level events always
// use it, the new reward events only as their default.
EventsSequenceLogicSettings AppsFlyerAnalyticsOverridesSettings::EveryCount() {
  Sequence every;  // only the formula: as a list it would fill the memory
  every.NotifyEveryNEvent = 1;
  every.MaxNotifyLevel = INT32_MAX;
  return every;
}

void AppsFlyerAnalyticsOverridesSettings::Describe(Type<AppsFlyerAnalyticsOverridesSettings>& type) {
  // Describes the inherited settings too; without this call only the one field below would be
  // described.
  AnalyticsConstantsSettings::Describe(type);
  type.Field("NewRewardEventSettings", &AppsFlyerAnalyticsOverridesSettings::NewRewardEventSettings);
}
