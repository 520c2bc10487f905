#pragma once

#include "Common.h"

// How the automatic test player plays.
class AutoPlayerConfigSO : public DataAsset {
 public:
  float LevelTimeScale = 4;  // how fast time runs meanwhile
  // For the levels without a flow of their own:
  bool OverHealth = true;   // he has 10000 health
  bool SuperWeapon = true;  // and kills with a shot
  bool SkipAds = true;
  bool SkipReward = true;  // declines what levels offer; else takes it

  static void Describe(Type<AutoPlayerConfigSO>& type) {
    type.Field("LevelTimeScale", &AutoPlayerConfigSO::LevelTimeScale);
    type.Field("OverHealth", &AutoPlayerConfigSO::OverHealth);
    type.Field("SuperWeapon", &AutoPlayerConfigSO::SuperWeapon);
    type.Field("SkipAds", &AutoPlayerConfigSO::SkipAds);
    type.Field("SkipReward", &AutoPlayerConfigSO::SkipReward);
  }
};
