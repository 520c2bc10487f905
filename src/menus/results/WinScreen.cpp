/*
 * Collects what a win pays, offers to multiply it, and grants it once. Show gathers _rewards and
 * starts WinIE, which presents them and brings the buttons. The ways to claim on this screen meet
 * in ApplyClaim, where _claimed lets the first one through. OnAppPause may grant the plain rewards
 * earlier and notes that in _secured, so that a later claim adds just the difference. Leave then
 * ends the completed level.
 */
#include "menus/results/WinScreen.h"

#include "engine/data/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"
#include "items/rewards/RewardDataApplyer.h"
#include "items/rewards/RewardItemView.h"
#include "menus/results/RewardsBlockView.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/campaign/LevelInfoSO.h"
#include "missions/level/LevelManager.h"
#include "missions/level/LevelResult.h"

using GameRewards::RewardData;

namespace {

constexpr std::string_view FreeRewardKey = "winscreen_freereward";

RewardData Multiplied(RewardData reward, int multiplier) {
  // The product is taken in 64 bits, so that a large count doesn't overflow before it is capped. A
  // reward that can't increase keeps its count.
  if (reward.CanIncrease && multiplier > 1) reward.Count = AddCapped(0, int64_t(reward.Count) * multiplier);
  return reward;
}

// Gives them so many times; once less those that he has had already.
void Give(const std::vector<RewardData>& rewards, int multiplier, bool hadThem, std::string_view source) {
  for (const RewardData& reward : rewards) {
    // With a multiplier of 3, rewards already had are given 2 more times, which makes 3 in all.
    // With a multiplier of 1 nothing is left to give.
    const int times = multiplier - hadThem;
    // A reward that can't increase is given a single time, and not at all if he has had it.
    if (times > 0 && (reward.CanIncrease || !hadThem))
      GameRewards::RewardDataApplyer::ApplyReward(Multiplied(reward, times), source);
  }
}

}  // namespace

void WinScreen::Describe(Type<WinScreen>& type) {
  type.Base<ResultScreen>();
  type.Field("Placement", &WinScreen::Placement);
  type.Field("LevelNameView", &WinScreen::LevelNameView);
  type.Field("PlaceView", &WinScreen::PlaceView);
  type.Field("RewardMultiplierDelay", &WinScreen::RewardMultiplierDelay);
  type.Field("RewardMultiplierStay", &WinScreen::RewardMultiplierStay);
  type.Field("RewardedVideo", &WinScreen::RewardedVideo);
  type.Field("_rewardVideoMultiplier", &WinScreen::_rewardVideoMultiplier);
  type.Field("FirstFreeRewardEnabled", &WinScreen::FirstFreeRewardEnabled);
  type.Field("RewardVideoButton", &WinScreen::RewardVideoButton);
  type.Field("RewardFreeButton", &WinScreen::RewardFreeButton);
  type.Field("ClaimButton", &WinScreen::ClaimButton);
  type.Field("ClaimEvent", &WinScreen::ClaimEvent);
  type.Field("ClaimRewardedEvent", &WinScreen::ClaimRewardedEvent);
  type.Operation("Claim", &WinScreen::Claim);
  type.Operation("StartClaimRewarded", &WinScreen::StartClaimRewarded);
  type.Operation("ClaimRewarded", &WinScreen::ClaimRewarded);
  type.Operation("ClaimRewardedFree", &WinScreen::ClaimRewardedFree);
}

// With nothing stored the default of 1 counts as yes, so a new player has the free reward until
// ApplyClaim clears it.
bool WinScreen::IsFreeRewardExists() { return engine::Preferences::GetInt(FreeRewardKey, 1) == 1; }
void WinScreen::SetIsFreeRewardExists(bool exists) { engine::Preferences::SetInt(FreeRewardKey, exists); }

// --- showing ---------------------------------------------------------------------------------------------------------
void WinScreen::TryInit() {
  // Show may run more than once; adding the handlers again would make one click claim several
  // times.
  if (std::exchange(_inited, true)) return;
  RewardedVideo->SetControlledButton(RewardVideoButton.Get());
  RewardedVideo->EndVideoComplete.Add(this, &WinScreen::ClaimRewarded);
  // A failed video still pays the plain rewards, so the player isn't left without buttons.
  RewardedVideo->EndVideoFailed.Add(this, &WinScreen::Claim);
  RewardVideoButton->GetButton->Click.Add(this, &WinScreen::StartClaimRewarded);
  ClaimButton->Click.Add(this, &WinScreen::Claim);
  RewardFreeButton->Click.Add(this, &WinScreen::ClaimRewardedFree);
}

void WinScreen::Show(const LevelResult& result) {
  TryInit();
  Ref<LevelInfoSO> level = result.Level;
  _rewards = result.Rewards;
  // The level's own rewards are added after those of the result, and just the part that
  // StillToGive returns.
  if (level)
    for (const auto& pay : GameRewards::RewardDataApplyer::StillToGive(level->GetRewardItems()))
      _rewards.push_back(pay);
  if (level && LevelNameView) LevelNameView->SetText(level->Name);
  if (level && level->Picture && PlaceView) PlaceView->Sprite = level->Picture;
  // The offer depends on whether there are rewards, so _rewards must be complete by now.
  PrepareOffer();
  // Needed before either branch: it sets the level manager that Claim uses to leave, and it would
  // stop WinIE if it came later.
  ShowView();
  if (level && level->SkipWinScreen) Claim();
  else StartRoutine(WinIE());
}

void WinScreen::PrepareOffer() {
  // The video and the free reward exclude each other. Without rewards neither is offered, and
  // ClaimButton is the way on.
  bool any = !_rewards.empty(), free = any && FirstFreeRewardEnabled && IsFreeRewardExists();
  RewardVideoButton->Self()->SetActive(any && !free);
  RewardFreeButton->Self()->SetActive(free);
}

Routine WinScreen::WinIE() {
  co_await PresentIE();
  // A claim may have been made while the cards came in; the buttons then stay away.
  ControllsRoot->SetActive(!*_claimed);
}

// --- claiming --------------------------------------------------------------------------------------------------------
void WinScreen::Claim() {
  // Leaving depends on this call having made the claim, so a second one can't end the level again.
  if (ApplyClaim(1, false, false)) Leave();
}

void WinScreen::StartClaimRewarded() {
  if (*_claimed || !RewardedVideo->RewardedVideoAvailability) return;  // no answer would bring the buttons back
  ControllsRoot->SetActive(false);
  // The callback takes copies of the rewards and settings because the screen may be destroyed
  // before the video ends. _claimed and _secured are read through their pointers at that time, so
  // a pause during the video still counts.
  RewardedVideo->ShowFor([screen = Ref<WinScreen>(this), claimed = _claimed, secured = _secured, rewards = _rewards,
                          multiplier = _rewardVideoMultiplier, source = Placement,
                          complete = _levelManager ? _levelManager->LateCompletion() : nullptr] {
    if (screen || *claimed) return;  // it claims by itself; else the scene has changed under the video
    Give(rewards, multiplier, *secured, source);
    if (complete) complete();
  });
}

void WinScreen::ClaimMultiplied(bool free) {
  if (!ApplyClaim(_rewardVideoMultiplier, true, free)) return;
  // The multiplier is shown by a routine, which needs an active object.
  if (Self()->Active()) StartRoutine(ShowMultiplierIE());
  else Leave();  // a listener took the screen away
}

bool WinScreen::ApplyClaim(int multiplier, bool rewarded, bool free) {
  ControllsRoot->SetActive(false);
  // The flag is set before anything is given or raised, so a listener that claims again gets
  // false.
  if (std::exchange(*_claimed, true)) return false;
  if (free) SetIsFreeRewardExists(false);
  if (_rewards.empty()) Log::Info("Without rewards");
  // The rewards are granted before the event, so its listeners find them in place.
  Give(_rewards, multiplier, *_secured, Placement);
  (rewarded ? ClaimRewardedEvent : ClaimEvent).Raise();
  if (_levelManager) _levelManager->ApplyLevelCompletion();
  return true;
}

void WinScreen::OnAppPause(bool paused) {
  // A paused app may never come back, so unclaimed rewards are granted now. Setting _secured here
  // keeps a second pause from granting them again.
  if (!paused || !_inited || *_claimed || std::exchange(*_secured, true)) return;
  // They can't have been had before this point, hence false. If he returns and claims at 3, Give
  // adds 2 more.
  Give(_rewards, 1, false, Placement);
  if (_levelManager) _levelManager->ApplyLevelCompletion();
}

Routine WinScreen::ShowMultiplierIE() {
  co_await Seconds(RewardMultiplierDelay);
  const auto& cards = RewardsBlock->Views();
  // Cards and rewards are matched by index, and the shorter list sets the limit in case the cards
  // have been cleared meanwhile.
  for (size_t i = 0; i < std::min(_rewards.size(), cards.size()); ++i)
    if (_rewards[i].CanIncrease && cards[i]) {
      cards[i]->SetMultiplier(_rewardVideoMultiplier);
      cards[i]->PlayPulse();
    }
  co_await Seconds(RewardMultiplierStay);
  Leave();
}

void WinScreen::Leave() {
  // Outside a level there is nothing to leave, and the screen stays.
  if (_levelManager) _levelManager->ExitCompletedLevel();
}
