#pragma once

#include "items/rewards/RewardData.h"

class AbTestData;
namespace engine {
class Text;
}

// The remote value "AbDifficultyTest" chooses one of several variants; a list that is shorter gives its last one.
class AbLevelRewards {
 public:
  struct RewardsEntry {
    std::vector<GameRewards::RewardItem> RewardItems;

    static void Describe(Type<RewardsEntry>& type);
  };

  static int GetRewardVariantIndex();
  // The player's variant of a level's rewards; false when there is none.
  static bool TryGetRewardItems(const std::vector<RewardsEntry>& collection,
                                std::vector<GameRewards::RewardItem>& items);
};

// Shows the player's variant of a text.
class AbSideMissionView : public Component {
 public:
  Ref<engine::Text> InfoView;
  std::vector<std::string> AbTexts;

  static void Describe(Type<AbSideMissionView>& type);

 protected:
  void OnEnable() override;
};

// Hands the player's test groups to the game's reports.
class AbAnalytics : public Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void Apply(const AbTestData& data);

  AbTestData* _abTestData = nullptr;
};
