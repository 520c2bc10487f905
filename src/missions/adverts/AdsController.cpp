/*
 * Turns the loading of interstitials and rewarded videos on or off by the player's global level.
 * AdsController::Init starts both parts, listens for completed levels and sets the first state;
 * after that a completed level leads to RefreshLoading with the next level's number. Init has to
 * come before the rewarded part can answer IsLoadingEnabled, which reads the shared instance.
 */
#include "missions/adverts/AdsController.h"

#include "missions/adverts/InterstitialAdsController.h"
#include "missions/campaign/LocationsService.h"
#include "missions/level/SingleLevelManager.h"
#include "sdk/ads/TessaroAdvertising.h"

// --- RewardAdsController ---------------------------------------------------------------------------------------------
void RewardAdsController::Init() {
  // The first controller stays the shared instance; a different one that comes while it exists is
  // destroyed.
  if (_instance && _instance.Get() != this) Object::Destroy(this);
  else _instance = this;
}

void RewardAdsController::SetCanLoad(bool canLoad) {
  _isLoadingEnabled = canLoad;
  TessaroAdvertising::SetAdLoadingStatus(AdType::RewardedVideo, canLoad);
}

// --- AdsController ---------------------------------------------------------------------------------------------------
void AdsController::Describe(Type<AdsController>& type) {
  type.Field("InterstitialAds", &AdsController::InterstitialAds);
  type.Field("RewardAds", &AdsController::RewardAds);
  type.Field("_interstitialLoadFromLevel", &AdsController::_interstitialLoadFromLevel);
  type.Field("_rewardedLoadFromLevel", &AdsController::_rewardedLoadFromLevel);
  type.Operation("RefreshLoading", &AdsController::RefreshLoading);
}

void AdsController::Init() {
  if (std::exchange(_isInitialized, true)) return;
  InterstitialAds->Init();
  RewardAds->Init();
  SingleLevelManager::ApplyCompleteLevelEvent.Add(this, &AdsController::OnLevelCompleted);
  RefreshLoading(LocationsService::GetGlobalLevelIndex());
}

void AdsController::RefreshLoading(int globalLevelIndex) {
  bool interstitials = globalLevelIndex >= _interstitialLoadFromLevel;
  // The last request starts out empty, which differs from both true and false, so the first call
  // gets through even to switch loading off. Later ones pass only on a change: from level 3 on,
  // level 2 sends false, level 3 sends true and level 4 sends nothing.
  if (std::exchange(_lastInterstitialLoadRequest, interstitials) != interstitials)
    TessaroAdvertising::SetAdLoadingStatus(AdType::Interstitial, interstitials);
  bool videos = globalLevelIndex >= _rewardedLoadFromLevel;
  // Goes through the controller, so that its own flag changes along with the advertising service.
  if (std::exchange(_lastRewardedLoadRequest, videos) != videos) RewardAds->SetCanLoad(videos);
}
