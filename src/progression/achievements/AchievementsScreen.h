#pragma once

#include "items/rewards/RewardData.h"

class AchievementDataSO;
class AchievementProgressView;

// The page of all achievements: those that wait to be claimed, then those still to be reached, then the rest. It stands
// beside the page's TabContent.
class AchievementsScreen : public Component {
 public:
  Ref<AchievementProgressView> AchievementProgressViewTemplate;
  Ref<Object> AchievementsRoot;
  AssetReference RewardsDialogAsset;

  void HideTab();  // to its menu's default tab

  static void Describe(Type<AchievementsScreen>& type);

 protected:
  void OnEnable() override { Rebuild(); }

 private:
  void Rebuild();
  AchievementProgressView* AddRow(AchievementDataSO* achievement);
  void OnRewards(std::vector<GameRewards::RewardData> rewards);
};
