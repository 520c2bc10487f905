#pragma once

#include "analytics/ads/MediationAdsAnalytics.h"
#include "analytics/framework/AnalyticsSettings.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"

// For a service that counts by an event's name: "af_ad_interstitial5" and "af_ad_reward5", when the player has watched
// as many to their end as TSettings chooses. Videos only where the AnalyticsSettings allow it.
template <class TSettings>
class AdMilestoneAnalytics : public AbstractMediationAdsAnalytics<TSettings> {
 public:
  AdMilestoneAnalytics(IAnalytics& analytics, const char* logName)
      : AbstractMediationAdsAnalytics<TSettings>(analytics), _logName(logName) {}

  void SendAdFullyWatched(const AdActionParams& ad) override {
    if (ad.AdType != AdType::RewardedVideo && ad.AdType != AdType::Interstitial) return WarnOf(ad.AdType);
    const int count = ad.ShowInLifetimeCount;
    if (!this->IsShouldNotify(count, ad.AdType)) return;
    if (ad.AdType == AdType::RewardedVideo) SendRewardEvent(format("af_ad_reward{}", count), {});
    else this->Send(format("af_ad_interstitial{}", count), {});
  }

 protected:
  void SendRewardEvent(const std::string& eventName, EventProperties properties) const {
    if (AnalyticsSettings::Instance().SendRewardEventsToFirebaseAndAppsflyer.CurrentPlatformValue())
      this->Send(eventName, std::move(properties));
    else Tessaro::Logger().LogInfo(format("{}: Skipped sending rewarded event", _logName));
  }
  void WarnOf(AdType adType) const {
    Tessaro::Logger().LogWarning(
        format("{}: Not supported AdType ({})", _logName, EnumerationsUtility::GetName(adType)));
  }

 private:
  const char* _logName;
};
