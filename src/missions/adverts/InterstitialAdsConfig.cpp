/*
 * Holds the settings for interstitials and looks up the waiting time that belongs to an ad factor.
 */
#include "missions/adverts/InterstitialAdsConfig.h"

void AdFactorTimePair::Describe(Type<AdFactorTimePair>& type) {
  type.Field("Factor", &AdFactorTimePair::Factor);
  type.Field("Time", &AdFactorTimePair::Time);
}

void InterstitialAdsConfig::Describe(Type<InterstitialAdsConfig>& type) {
  type.Base<DataAsset>();
  type.Field("StartFactor", &InterstitialAdsConfig::StartFactor);
  type.Field("MinimalFactor", &InterstitialAdsConfig::MinimalFactor);
  type.Field("LevelWinFactor", &InterstitialAdsConfig::LevelWinFactor);
  type.Field("RewardFactor", &InterstitialAdsConfig::RewardFactor);
  type.Field("ShowAfterLevelComplete", &InterstitialAdsConfig::ShowAfterLevelComplete);
  type.Field("AdFactorTimeList", &InterstitialAdsConfig::AdFactorTimeList);
  type.Field("TestAdFactor", &InterstitialAdsConfig::TestAdFactor);
  type.Operation("PrintTestTime", &InterstitialAdsConfig::PrintTestTime);
}

void InterstitialAdsConfig::OnLoaded() {
  // This only reports; with an empty list the lookup below throws from at().
  if (AdFactorTimeList.empty()) Log::Error(format("{}: AdFactorTimeList needs at least one pair", Key));
}

int64_t InterstitialAdsConfig::GetTimerValueOfAdFactor(float factor) const {
  // Goes on while the next pair's factor still reaches the given one, and stops at the first that
  // does not, hence the falling order. With pairs (100, 300), (50, 180), (0, 60), factor 70 gives
  // 300, 50 gives 180 and -5 gives 60.
  size_t i = 0;
  while (i + 1 < AdFactorTimeList.size() && factor <= AdFactorTimeList[i + 1].Factor) ++i;
  return AdFactorTimeList.at(i).Time;
}

void InterstitialAdsConfig::PrintTestTime() { Log::Info(format("Timer = {}", GetTimerValueOfAdFactor(TestAdFactor))); }
