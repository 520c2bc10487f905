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

// Shows what the player has just received; whoever opens it grants that. It asks for nothing: it goes by itself, or at
// his next touch, whatever that is for. Stands beside its DialogPopup.
class RewardsDialog : public Component {
 public:
  float ShowRewardDelay = 0.2f;  // seconds of game time from the start of the show to the cards
  float StayTime = 1.8f;         // seconds of real time from the cards to their claim
  Ref<Vask::UISystem::DialogPopup> Dialog;
  Ref<RewardsBlockView> RewardsBlock;
  Ref<GameRewards::RewardItemView> RewardItemViewTemplate;
  SceneEvent<> ClaimEvent;

  // Both build one from that template and show it, the second in a later frame. Nothing when it can't be built. While
  // another is on the screen, it waits: two claims within a moment are seen one after the other.
  static void Open(const AssetReference& asset, const std::vector<GameRewards::RewardData>& rewards);
  static void OpenAsync(const AssetReference& asset, std::vector<GameRewards::RewardData> rewards);

  void Init(std::span<const GameRewards::RewardData> rewards);        // before it is shown; the first call counts
  void SetRewards(std::span<const GameRewards::RewardData> rewards);  // for the next time that it shows
  void Claim();                                                       // the dialog replies 1, then ClaimEvent comes

  static void Describe(Type<RewardsDialog>& type);

 private:
  static void Present(Vask::UISystem::DialogPopup* popup, std::span<const GameRewards::RewardData> rewards);
  Routine ShowInTurnIE();
  void OnShowing();
  Routine ListIE();
  Routine StayIE();

  std::vector<GameRewards::RewardData> _rewards;
  bool _initialized = false;
};
