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

// Shows what the player has just received; whoever opens it grants that. Stands beside its DialogPopup:
//
//   if (DialogPopupBuilder::TryBuild("dialogs/rewards", popup)) {
//     popup->Get<RewardsDialog>()->Init(rewards);
//     popup->Show();
//   }
class RewardsDialog : public Component {
 public:
  float ShowRewardDelay = 0.2f;  // seconds of game time from the start of the show to the cards
  Ref<Vask::UISystem::DialogPopup> Dialog;
  Ref<RewardsBlockView> RewardsBlock;
  Ref<GameRewards::RewardItemView> RewardItemViewTemplate;
  SceneEvent<> ClaimEvent;

  void Init(std::span<const GameRewards::RewardData> rewards);        // before it is shown; the first call counts
  void SetRewards(std::span<const GameRewards::RewardData> rewards);  // for the next time that it shows
  void Claim();                                                       // the dialog replies 1, then ClaimEvent comes

  static void Describe(Type<RewardsDialog>& type);

 private:
  void OnShowing();
  Routine ListIE();

  std::vector<GameRewards::RewardData> _rewards;
  bool _initialized = false;
};
