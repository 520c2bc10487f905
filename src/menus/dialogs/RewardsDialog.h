#pragma once

#include <span>

#include "items/rewards/RewardData.h"

class RewardsBlockView;
namespace GameRewards {
class RewardItemView;
}
namespace Vask::UISystem {
class DialogPopup;
}

// Shows what the player has just received, until he claims it; whoever opens it grants that. Stands beside its
// DialogPopup.
class RewardsDialog : public Component {
 public:
  float ShowRewardDelay = 0.2f;  // seconds of game time from the start of the show to the cards
  Ref<Vask::UISystem::DialogPopup> Dialog;
  Ref<RewardsBlockView> RewardsBlock;
  Ref<GameRewards::RewardItemView> RewardItemViewTemplate;
  SceneEvent<> ClaimEvent;

  // Both build one from that template and show it, the second in a later frame. Nothing when it can't be built.
  static void Open(const AssetReference& asset, const std::vector<GameRewards::RewardData>& rewards);
  static void OpenAsync(const AssetReference& asset, std::vector<GameRewards::RewardData> rewards);

  void Init(std::span<const GameRewards::RewardData> rewards);        // before it is shown; the first call counts
  void SetRewards(std::span<const GameRewards::RewardData> rewards);  // for the next time that it shows
  void Claim();                                                       // the dialog replies 1, then ClaimEvent comes

  static void Describe(Type<RewardsDialog>& type);

 private:
  static void Present(Vask::UISystem::DialogPopup* popup, std::span<const GameRewards::RewardData> rewards);
  void OnShowing();
  Routine ListIE();

  std::vector<GameRewards::RewardData> _rewards;
  bool _initialized = false;
};
