#pragma once

#include "sdk/ads/AdTypes.h"

class IAdvertisingManagerEvents;

// The game's door to the SDK's adverts. Whether one is there is asked, not told; each request gets exactly one answer,
// NotAvailable before the SDK has started.
class TessaroAdvertising {
 public:
  static bool IsAdAvailable(AdType adType, const std::string& placement);  // cheap enough for every frame
  static void ShowRewardVideo(const std::string& placement, AdResultCallback resultAction);
  static void ShowInterstitialVideo(const std::string& placement, AdResultCallback resultAction);
  static void DisplayBanner(const std::string& placement, AdResultCallback resultAction = nullptr);
  static void HideBanner(AdResultCallback resultAction = nullptr);

  // A type isn't shown until every reason that locked it has unlocked it.
  static void LockAd(AdType adType, const std::string& reason);
  static void UnlockAd(AdType adType, const std::string& reason);
  static void SetAdLoadingStatus(AdType adType, bool canBeLoaded);

  static bool IsVideoAdsShowing();  // one covers the screen
  // Of the show that runs, or the last one.
  static std::string RewardPlacement();
  static std::string InterstitialPlacement();
  static std::string BannerPlacement();
  static void ValidateIntegration();  // lets each mediation service check its set-up

  static inline Event<AdType> OnAdLoaded, OnAdTryShow, OnAdOpened, OnAdShowFailed, OnAdClosed, OnAdClicked;
  static inline Event<> OnRewardedVideoAdRewarded;  // also for an interstitial that stood in for the video
  static inline Event<> BeforeFullScreenAdOpened, AfterFullScreenAdOpened;

  // The advertising module makes one: it raises the events above until it is disposed of.
  explicit TessaroAdvertising(IAdvertisingManagerEvents& events);
  TessaroAdvertising(const TessaroAdvertising&) = delete;
  ~TessaroAdvertising() { Dispose(); }
  void Dispose();

 private:
  std::vector<std::function<void()>> _unsubscribers;
};
