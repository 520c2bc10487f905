#pragma once

#include "menus/results/ResultScreen.h"

class LevelResult;
class RewardedVideoButton;
class RewardedVideoController;
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// Shows what a won level pays and lets the player take it: plainly, or multiplied after a video, which he is spared the
// first time. The first claim grants the rewards and completes the level in one frame, so that both are stored
// together; then the level is left. Until then nothing is granted, and later claims do nothing. Only when the program
// goes to the background before, where the phone may end it, is the win stored with its plain pay; a claim then adds
// what is still due.
class WinScreen : public ResultScreen {
 public:
  std::string Placement = "win_screen";                       // names the rewards' source in reports
  Ref<engine::Text> LevelNameView;                            // may be none, as the next
  Ref<engine::Image> PlaceView;                               // takes the level's picture when that has one
  float RewardMultiplierDelay = 1, RewardMultiplierStay = 2;  // seconds of game time until the cards show it, and after
  Ref<RewardedVideoController> RewardedVideo;
  bool FirstFreeRewardEnabled = true;
  Ref<RewardedVideoButton> RewardVideoButton;
  Ref<engine::Button> RewardFreeButton, ClaimButton;
  SceneEvent<> ClaimEvent, ClaimRewardedEvent;  // after the rewards, before the level's completion

  void Show(const LevelResult& result);

  void Claim();
  void StartClaimRewarded();  // shows the video; one that isn't watched to its end leads to the plain claim
  void ClaimRewarded() { ClaimMultiplied(false); }
  void ClaimRewardedFree() { ClaimMultiplied(true); }

  static bool IsFreeRewardExists();  // once an installation
  static void SetIsFreeRewardExists(bool exists);

  static void Describe(Type<WinScreen>& type);

 protected:
  void OnAppPause(bool paused) override;

 private:
  void TryInit();
  void PrepareOffer();
  Routine WinIE();
  void ClaimMultiplied(bool free);
  bool ApplyClaim(int multiplier, bool rewarded, bool free);  // false when it was claimed before
  Routine ShowMultiplierIE();
  void Leave();

  int _rewardVideoMultiplier = 2;  // authored
  bool _inited = false;
  // A video may outlast the screen.
  std::shared_ptr<bool> _claimed = std::make_shared<bool>(), _secured = std::make_shared<bool>();
};
