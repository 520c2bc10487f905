#pragma once

#include "analytics/framework/AnalyticsSettings.h"

// Each build brings its own file of these; it is never committed.
class AppsFlyerSettings : public SingletonSettingsAsset<AppsFlyerSettings> {
 public:
  PlatformSpecificStringSetting DevKey;
  std::string IosAppId;
  bool IsInitializationAnalyticsActive = false;  // a start that the service refuses is reported to the others
  std::string PromotionLinkBase = "https://promo.sector27.example/";  // the promoted game's id follows

  const std::string& AndroidDevKey() const { return DevKey.Android; }
  const std::string& IosDevKey() const { return DevKey.Ios; }

  static void Describe(Type<AppsFlyerSettings>& type);
};

// At which counts the service is told of levels and adverts. The "new" events have one name for all counts.
class AppsFlyerAnalyticsOverridesSettings : public AnalyticsConstantsSettings<AppsFlyerAnalyticsOverridesSettings> {
 public:
  PlatformSpecificSetting<Sequence> NewRewardEventSettings;

  Sequence CurrentNewGameEventSettings() const { return EveryCount(); }  // can't be customized
  Sequence CurrentNewRewardEventSettings() const { return Choose(NewRewardEventSettings, EveryCount()); }

  static void Describe(Type<AppsFlyerAnalyticsOverridesSettings>& type);

 protected:
  Sequence DefaultGameEventsSettings() const override { return {5, 20}; }
  Sequence DefaultInterstitialEventsSettings() const override { return {5, 15}; }
  Sequence DefaultRewardedEventsSettings() const override { return {5, 10}; }

 private:
  static Sequence EveryCount();
};
