#pragma once

#include "missions/adverts/InterstitialAdsConfig.h"
#include "sdk/ads/AdTypes.h"

enum class RemoteConfigStatus;

// Decides whether an interstitial may be shown now: from a level on, a waiting time after the last one or the start of
// the program, and not within a minute after a rewarded video. Only the ad factor is kept from run to run.
class InterstitialAdsController : public Component {
 public:
  static inline bool Skip = false;  // for developers: none is shown
  static constexpr const char* InterConfigIndexKey = "InterConfigIndex";

  std::vector<Ref<InterstitialAdsConfig>> Configs;  // at least one; that remote value chooses among them

  void Init();
  const InterstitialAdsConfig& Config() const { return *Configs.at(size_t(_interConfigIndex)); }
  void SelectConfig(int index);  // the first, with a message, when there is no such one
  float AdFactor() const;

  bool CanShow() const;
  void TryShowAd(const std::string& placement, AdResultCallback callback);  // NotAvailable at once unless CanShow
  void TryShowAd(const std::string& placement) { TryShowAd(placement, nullptr); }
  void ShowAd(const std::string& placement, AdResultCallback callback);  // whatever CanShow says
  bool IsAdAvailable(const std::string& placement) const;
  std::string GetInfo() const;  // a few lines for developers

  static void Describe(Type<InterstitialAdsController>& type);

 private:
  void OnWinLevel() { SetAdFactor(AdFactor() + Config().LevelWinFactor); }
  void OnReward();
  void OnRemoteConfigUpdated(RemoteConfigStatus status);
  void OnAdShowed(AdActionResultType result);
  void ShowAdFromScene(const std::string& placement) { ShowAd(placement, nullptr); }
  void SetAdFactor(float factor);
  void UpdateTimer();

  static constexpr int64_t _delayAfterReward = 60;  // seconds
  bool _inited = false;
  int _interConfigIndex = 0;
  int64_t _adTimer = 0;                                                     // seconds
  int64_t _lastAdShowTime = 0, _nextShowTime = 0, _rewardLastShowTime = 0;  // Unix seconds
};
