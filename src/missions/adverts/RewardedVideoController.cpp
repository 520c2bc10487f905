/*
 * Offers a rewarded video through a button and pays out when it succeeds. OnFrame follows the
 * availability of the placement and sets the button's look; ShowFor starts the video and carries
 * the grant along to the answer, which ends in OnReward or OnRewardFailed. The reward counter and
 * the last show time are stored preferences, shared by the controllers.
 */
#include "missions/adverts/RewardedVideoController.h"

#include "core/save/PlayerPrefsEx.h"
#include "core/time/TimeManager.h"
#include "engine/audio/Audio.h"
#include "engine/ui/widgets/Button.h"
#include "sdk/ads/TessaroAdvertising.h"

using engine::Preferences;

namespace {
constexpr std::string_view CounterKey = "GlobalRewardCounter", LastShowTimeKey = "GlobalRewardLastShowTime";
}

// --- RewardedVideoButton ---------------------------------------------------------------------------------------------
void RewardedVideoButton::Describe(Type<RewardedVideoButton>& type) {
  type.Field("GetButton", &RewardedVideoButton::GetButton);
  type.Field("NormalState", &RewardedVideoButton::NormalState);
  type.Field("LoadingState", &RewardedVideoButton::LoadingState);
  type.Operation("SetNormal", &RewardedVideoButton::SetNormal);
  type.Operation("SetLoading", &RewardedVideoButton::SetLoading);
}

void RewardedVideoButton::SetLook(bool normal) {
  if (NormalState) NormalState->SetActive(normal);
  if (LoadingState) LoadingState->SetActive(!normal);
  // Looked up on first use if the scene assigned none, then kept.
  if (!GetButton) GetButton = Get<engine::Button>();
  GetButton->Interactable = normal;
}

// --- RewardedVideoController -----------------------------------------------------------------------------------------
void RewardedVideoController::Describe(Type<RewardedVideoController>& type) {
  using Self = RewardedVideoController;
  type.Field("Placement", &Self::Placement);
  type.Field("RewardButton", &Self::RewardButton);
  type.Field("DisableControlledOnDisable", &Self::DisableControlledOnDisable);
  type.Field("StartVideoEvent", &Self::StartVideoEvent);
  type.Field("EndVideoComplete", &Self::EndVideoComplete);
  type.Field("EndVideoFailed", &Self::EndVideoFailed);
  type.Operation("Show", &Self::Show);
  type.Operation("OnRewardFailed", &Self::OnRewardFailed);
  type.Operation("SetControlledButton", &Self::SetControlledButton);
}

int RewardedVideoController::GlobalRewardCounter() { return Preferences::GetInt(CounterKey); }

void RewardedVideoController::SetGlobalRewardCounter(int count) {
  Preferences::SetInt(CounterKey, count);
  Preferences::Flush();
}

int64_t RewardedVideoController::LastShowTime() {
  int64_t time = PlayerPrefsEx::GetLong(LastShowTimeKey);
  // When MendStart reports a correction, the corrected time is stored too, so later reads start
  // from it.
  if (TimeManager::MendStart(time, TimeManager::TimeUtc())) SetLastShowTime(time);
  return time;
}
void RewardedVideoController::SetLastShowTime(int64_t time) { PlayerPrefsEx::SetLong(LastShowTimeKey, time); }

void RewardedVideoController::OnEnable() {
  // Shows the loading look until the next OnFrame has asked the advertising service.
  RewardedVideoAvailability = false;
  UpdateButton();
}

void RewardedVideoController::OnFrame() {
  bool available = TessaroAdvertising::IsAdAvailable(AdType::RewardedVideo, Placement);
  // The service is asked each frame, but the button is touched only when the answer changes.
  if (std::exchange(RewardedVideoAvailability, available) != available) UpdateButton();
}

void RewardedVideoController::OnDisable() {
  if (DisableControlledOnDisable && RewardButton) RewardButton->Self()->SetActive(false);
}

void RewardedVideoController::SetControlledButton(RewardedVideoButton* button) {
  RewardButton = button;
  UpdateButton();
}

void RewardedVideoController::UpdateButton() {
  if (!RewardButton) return;
  if (RewardedVideoAvailability) RewardButton->SetNormal();
  else RewardButton->SetLoading();
}

void RewardedVideoController::ShowFor(std::function<void()> grant) {
  // A call without a ready video, or during a running show, is dropped without an event or a
  // grant.
  if (!RewardedVideoAvailability || _showInProgress) return;
  _showInProgress = true;
  Ref<RewardedVideoController> self = this;
  // Copied before the event, as a listener may change Placement or end this controller.
  const std::string placement = Placement;
  StartVideoEvent.Raise();
  if (SkipVideo) return OnReward(self, grant);
  // Counts videos still waiting for an answer. It is not tied to one controller, so the callback
  // can lower it even after this one is gone.
  ++_awaited;
  TessaroAdvertising::ShowRewardVideo(placement, [self, grant = std::move(grant)](AdActionResultType result) {
    --_awaited;
    // The grant travels with the callback, so the player gets the reward even if the controller
    // has ended meanwhile; a failure is reported only to a living one.
    if (result == AdActionResultType::Success) OnReward(self, grant);
    else if (self) self->OnRewardFailed();
  });
}

void RewardedVideoController::OnRewardFailed() {
  // Cleared before the event, so that a listener can try again.
  _showInProgress = false;
  EndVideoFailed.Raise();
}

void RewardedVideoController::OnReward(Ref<RewardedVideoController> controller, const std::function<void()>& grant) {
  // The order matters: the show is over before any listener runs, and the counter and time are
  // stored before the grant, so code that runs from there on reads the new values.
  // GlobalRewardedEvent is raised with or without a controller; InterstitialAdsController uses it
  // to put off its next advert.
  if (controller) controller->_showInProgress = false;
  SetGlobalRewardCounter(AddCapped(GlobalRewardCounter(), 1));
  SetLastShowTime(TimeManager::TimeUtc());
  if (grant) grant();
  if (controller) controller->EndVideoComplete.Raise();
  GlobalRewardedEvent.Raise();
  if (engine::Audio::IsOpen()) engine::Audio::Restart();  // the video had the output to itself
}
