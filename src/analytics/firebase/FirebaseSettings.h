#pragma once

#include "analytics/framework/AnalyticsSettings.h"

// At which counts Firebase is told of levels and adverts.
class FirebaseAnalyticsOverridesSettings : public AnalyticsConstantsSettings<FirebaseAnalyticsOverridesSettings> {
 protected:
  Sequence DefaultGameEventsSettings() const override { return {5, 20}; }
  Sequence DefaultInterstitialEventsSettings() const override { return {5, 15}; }
  Sequence DefaultRewardedEventsSettings() const override { return {5, 10}; }
};

// The networks that tell Firebase of their impressions themselves, so that "ad_impression" would count them twice.
class FirebaseRevenueFilterSettings : public SingletonSettingsAsset<FirebaseRevenueFilterSettings> {
 public:
  bool RevenueFilterEnabledAndroid = false, RevenueFilterEnabledIos = false;
  std::vector<std::string> NetworksToFilter{"AdMob", "Google Ad Manager"};  // parts of their names, in any case

  bool RevenueFilterEnabled() const { return RevenueFilterEnabledAndroid; }

  static void Describe(Type<FirebaseRevenueFilterSettings>& type) {
    DescribeBase(type);
    type.Field("RevenueFilterEnabledAndroid", &FirebaseRevenueFilterSettings::RevenueFilterEnabledAndroid);
    type.Field("RevenueFilterEnabledIos", &FirebaseRevenueFilterSettings::RevenueFilterEnabledIos);
    type.Field("NetworksToFilter", &FirebaseRevenueFilterSettings::NetworksToFilter);
  }
};
