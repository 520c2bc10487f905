#pragma once

#include "Common.h"

struct AdFactorTimePair {
  float Factor = 0;
  int64_t Time = 0;  // seconds between interstitials

  static void Describe(Type<AdFactorTimePair>& type);
};

// How often interstitials come. The player has an ad factor, which won levels lower and rewarded videos raise; the
// higher it is, the longer he is left alone.
class InterstitialAdsConfig : public DataAsset {
 public:
  int StartFactor = 100;
  float MinimalFactor = 0;
  float LevelWinFactor = -2.5f, RewardFactor = 20;  // added to the factor
  int ShowAfterLevelComplete = 7;                   // the first global level number at which they show
  std::vector<AdFactorTimePair> AdFactorTimeList;   // at least one; the highest factor first
  float TestAdFactor = 100;

  // The time of the last pair whose factor is at least this one; above all of them, the first pair's.
  int64_t GetTimerValueOfAdFactor(float factor) const;
  void PrintTestTime();  // logs that of TestAdFactor

  void OnLoaded() override;
  static void Describe(Type<InterstitialAdsConfig>& type);
};
