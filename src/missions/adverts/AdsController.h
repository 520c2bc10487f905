#pragma once

#include "Common.h"

class InterstitialAdsController;

// Whether rewarded videos are loaded ahead.
class RewardAdsController : public Component {
 public:
  void Init();  // a second one ends itself
  void SetCanLoad(bool canLoad);
  static bool IsLoadingEnabled() { return _instance && _instance->_isLoadingEnabled; }

 private:
  static inline Ref<RewardAdsController> _instance;
  bool _isLoadingEnabled = false;
};

// The game's adverts: AppContext::Instance->GameConfigModule->Ads. Lets each type load from a level on.
class AdsController : public Component {
 public:
  Ref<InterstitialAdsController> InterstitialAds;
  Ref<RewardAdsController> RewardAds;

  void Init();  // once, when the remote configuration is there
  void RefreshLoading(int globalLevelIndex);

  static void Describe(Type<AdsController>& type);

 private:
  void OnLevelCompleted(int completedGlobalLevelIndex) { RefreshLoading(AddCapped(completedGlobalLevelIndex, 1)); }

  int _interstitialLoadFromLevel = 1, _rewardedLoadFromLevel = 1;  // global level numbers
  bool _isInitialized = false;
  std::optional<bool> _lastInterstitialLoadRequest, _lastRewardedLoadRequest;
};
