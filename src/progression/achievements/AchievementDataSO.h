#pragma once

#include "items/rewards/RewardData.h"

// A goal: it opens when one of the player's statistics reaches a value, and then offers its rewards once.
class AchievementDataSO : public DataAsset {
 public:
  std::string ID;  // stands in saves
  std::string StatKey;
  int ValueForOpen = 1;
  Ref<Texture> OpenedIcon, ClosedIcon;
  std::string Header, Description;
  bool CanX2 = true;  // a video may double its rewards
  std::vector<GameRewards::RewardItem> RewardItems;

  bool IsOpened() const;
  int Progress() const;  // 0 to ValueForOpen

  static void Describe(Type<AchievementDataSO>& type);
};

class AchievementsListSO : public DataAsset {
 public:
  std::vector<Ref<AchievementDataSO>> Items;

  static void Describe(Type<AchievementsListSO>& type);
};
