/*
 * Works out the earliest time for the next interstitial and shows one on request. Won levels and
 * rewarded videos change the stored ad factor, the current config turns the factor into a waiting
 * time, and UpdateTimer combines that with the times of the last interstitial and the last reward.
 * The remote configuration can change the config at any point after Init, which recalculates the
 * time.
 */
#include "missions/adverts/InterstitialAdsController.h"

#include "core/events/GameEvents.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "core/time/TimeManager.h"
#include "engine/data/Preferences.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/campaign/LocationsService.h"
#include "sdk/ads/TessaroAdvertising.h"

using engine::Preferences;

namespace {

constexpr std::string_view AdFactorKey = "ADFactor";

GameConfig* TheGameConfig() { return AppContext::Instance ? AppContext::Instance->GameConfigModule.Get() : nullptr; }

}  // namespace

void InterstitialAdsController::Describe(Type<InterstitialAdsController>& type) {
  using Self = InterstitialAdsController;
  type.Field("Configs", &Self::Configs);
  type.Operation("TryShowAd", static_cast<void (Self::*)(const std::string&)>(&Self::TryShowAd));
  type.Operation("ShowAd", &Self::ShowAdFromScene);
}

void InterstitialAdsController::Init() {
  if (std::exchange(_inited, true)) return;
  RewardedVideoController::GlobalRewardedEvent.Add(this, &InterstitialAdsController::OnReward);
  GameEvents::WinLevel.Add(this, &InterstitialAdsController::OnWinLevel);
  // The start counts as a shown interstitial, so the full waiting time has to pass before the
  // first one.
  _lastAdShowTime = TimeManager::TimeUtc();
  UpdateTimer();
  GameConfig* config = TheGameConfig();
  if (!config) return;
  config->RemoteConfigUpdated.Add(this, &InterstitialAdsController::OnRemoteConfigUpdated);
  // The remote values may have arrived before this subscription, so the present status is handled
  // by hand.
  if (config->RemoteConfig) OnRemoteConfigUpdated(config->RemoteConfig->Status());
}

// --- the profile and the factor ---
void InterstitialAdsController::OnRemoteConfigUpdated(RemoteConfigStatus status) {
  if (status == RemoteConfigStatus::NotInitialized) return;
  IValuesGetter* values = TheGameConfig()->RemoteConfig;
  SelectConfig(values ? AddCapped(0, values->GetLong(InterConfigIndexKey)) : 0);
}

void InterstitialAdsController::SelectConfig(int index) {
  // The index comes from remote data and may not fit the list. Falling back to 0 still needs one
  // config, as Config() throws on an empty list.
  if (index < 0 || index >= int(Configs.size())) {
    Log::Error(format("InterConfigIndex Error: {} Set 0", index));
    index = 0;
  }
  _interConfigIndex = index;
  if (_inited) UpdateTimer();
}

float InterstitialAdsController::AdFactor() const {
  // Until a factor has been stored, this follows the StartFactor of whichever config is selected.
  return Preferences::GetFloat(AdFactorKey, float(Config().StartFactor));
}

void InterstitialAdsController::SetAdFactor(float factor) {
  // There is a lower limit but no upper one. With the default settings a win takes 100 to 97.5,
  // and a reward then takes it to 117.5.
  Preferences::SetFloat(AdFactorKey, std::max(Config().MinimalFactor, factor));
  Preferences::Flush();
  UpdateTimer();
}

void InterstitialAdsController::OnReward() {
  // Set first, because SetAdFactor ends in UpdateTimer, which reads it.
  _rewardLastShowTime = TimeManager::TimeUtc();
  SetAdFactor(AdFactor() + Config().RewardFactor);
}

void InterstitialAdsController::UpdateTimer() {
  _adTimer = Config().GetTimerValueOfAdFactor(AdFactor());
  // The wait runs from the last interstitial, so a changed factor also moves a wait already under
  // way. With the last one at 1000, a timer of 180 and a reward at 1150, the later of 1180 and
  // 1210 counts; CanShow is strict, so 1211 is the first second that passes.
  _nextShowTime = std::max(_lastAdShowTime + _adTimer, _rewardLastShowTime + _delayAfterReward);
}

// --- showing ---
bool InterstitialAdsController::CanShow() const {
  return !Skip && LocationsService::GetGlobalLevelIndex() >= Config().ShowAfterLevelComplete &&
         TimeManager::TimeUtc() > _nextShowTime;
}

void InterstitialAdsController::TryShowAd(const std::string& placement, AdResultCallback callback) {
  if (CanShow()) ShowAd(placement, std::move(callback));
  else Answer(callback, AdActionResultType::NotAvailable);
}

void InterstitialAdsController::ShowAd(const std::string& placement, AdResultCallback callback) {
  Ref<InterstitialAdsController> self = this;
  TessaroAdvertising::ShowInterstitialVideo(placement, [self, callback](AdActionResultType result) {
    // The answer may come after this controller is gone; the caller gets it all the same. The
    // timer is updated first, so CanShow is already up to date inside the callback.
    if (self) self->OnAdShowed(result);
    Answer(callback, result);
  });
}

void InterstitialAdsController::OnAdShowed(AdActionResultType result) {
  // An attempt that showed nothing does not restart the wait.
  if (!WasShown(result)) return;
  _lastAdShowTime = TimeManager::TimeUtc();
  UpdateTimer();
}

bool InterstitialAdsController::IsAdAvailable(const std::string& placement) const {
  return TessaroAdvertising::IsAdAvailable(AdType::Interstitial, placement);
}

std::string InterstitialAdsController::GetInfo() const {
  int64_t now = TimeManager::TimeUtc();
  return format(
      "Interstitial Ads:\nAdFactor = {}\nLast show time = {}\nAdTimer = {}\nNext show time = {}\nCurrent time = {}\n"
      "Time Remain = {}",
      AdFactor(), _lastAdShowTime, _adTimer, _nextShowTime, now, _nextShowTime - now);
}
