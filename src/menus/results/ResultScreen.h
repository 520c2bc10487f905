#pragma once

#include "items/rewards/RewardData.h"

class LevelManager;
class RewardsBlockView;
namespace GameRewards {
class RewardItemView;
}
namespace Vask::UISystem {
class UIScreenView;
}

// What the win screen and the fail screen share. It stands on the object of a UIScreenView, lays the rewards out as
// cards and brings its buttons a moment later.
class ResultScreen : public Component {
 public:
  Ref<AudioClip> ShowAudio;
  Ref<RewardsBlockView> RewardsBlock;
  Ref<GameRewards::RewardItemView> RewardViewTemplate;
  float FirstCardDelay = 0.45f, CardInterval = 0.16f;  // seconds; for cards that come in by a SimpleUIAnimator
  Ref<Object> DailyMissionsRoot;                       // kept hidden; may be none
  float ShowControllsDelay = 1;                        // seconds of game time
  Ref<Object> ControllsRoot;                           // holds the buttons

  static void Describe(Type<ResultScreen>& type);

 protected:
  void ShowView();      // without cards and buttons
  Routine PresentIE();  // the sound and the cards; ends when the buttons are due

  Ref<LevelManager> _levelManager;  // none outside a level
  std::vector<GameRewards::RewardData> _rewards;

 private:
  void OnShowed();
  void FillRewards();

  Ref<Vask::UISystem::UIScreenView> _screenView;
};
