#pragma once

#include "items/rewards/RewardData.h"
#include "progression/battlepass/BattlePassData.h"

namespace BattlePassModule {

// One tier of a season: what the player gets for that many points.
class BattlePassItemSO : public DataAsset {
 public:
  int RequiredPoints = 0;
  std::string Key;  // unique within the season, never empty
  GameRewards::RewardItem FreeReward;
  bool FreeRewardBigFrame = false;
  bool FreeAutoEquip = false;          // a weapon goes into its slot at once
  GameRewards::RewardItem PremReward;  // for those who own the season's pass
  bool PremRewardBigFrame = false;
  bool PremAutoEquip = false;

  static void Describe(Type<BattlePassItemSO>& type);
};

// A season.
class BattlePassDataSO : public DataAsset {
 public:
  int UnlockLevelIndex = 11;
  BattlePassData DefaultData;                // with which it begins; its key names the season and its premium pass
  std::vector<Ref<BattlePassItemSO>> Items;  // with rising points

  BattlePassData GetDefaultDataCopy() const { return DefaultData; }

  static void Describe(Type<BattlePassDataSO>& type);
};

}  // namespace BattlePassModule
