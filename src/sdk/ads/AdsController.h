#pragma once

#include "Common.h"

// Whether rewarded videos are loaded ahead.
class RewardAdsController : public Component {
 public:
  void SetCanLoad(bool canLoad) { _isLoadingEnabled = canLoad; }

 private:
  bool _isLoadingEnabled = false;
};

// The game's adverts: AppContext::Instance->GameConfigModule->Ads.
class AdsController : public Component {
 public:
  Ref<RewardAdsController> RewardAds;

  void Init();

  static void Describe(Type<AdsController>& type) { type.Field("RewardAds", &AdsController::RewardAds); }
};
