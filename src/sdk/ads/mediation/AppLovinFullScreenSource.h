#pragma once

#include "sdk/ads/mediation/AppLovinSource.h"

// Rewarded videos and interstitials. The next one loads when one has closed, failed to open or was thrown away; after
// a failed load it waits 2, 4, 8 ... 64 seconds. A show ends once, whatever the service repeats or forgets: with Error
// when it doesn't open in time, and as closed when the player has been back in the game for a while.
class AppLovinFullScreenSource : public AppLovinSource, public IDestroyableSource {
 public:
  bool IsAdAvailable() const override { return _isAvailable && IsReady(); }
  void DestroyLoadedAd() override;

 protected:
  virtual bool IsReady() const = 0;
  void Subscribe(IMaxSdk::Callbacks& callbacks) override;
  void BeginShow(const AdShowParameters& parameters, float openTimeout);  // before the service is asked to

 private:
  enum class Showing { No, Asked, Displayed };

  void OnLoaded(const MaxAdInfo& info);
  void OnLoadFailed(const MaxAdInfo& info, const MaxErrorInfo& error);
  void OnAdInfoReported(::AdType type, const MaxAdInfo& info);
  void OnDisplayed(const MaxAdInfo& info);
  void OnDisplayFailed(const MaxAdInfo& info, const MaxErrorInfo& error);
  void OnRevenuePaid(const MaxAdInfo& info);
  void OnFullyWatched(const MaxAdInfo& info);
  void OnHidden(const MaxAdInfo& info);
  void SetShowing(Showing showing);
  Routine WatchForReturn();

  static constexpr float CloseTimeout = 5;  // real seconds in the game without a word of the advert's end
  static constexpr int _adUnitCount = 1;
  int _retryAttempt = 0;  // loads that failed since the last success
  bool _isAvailable = false, _isRevenueDue = false;
  Showing _showing = Showing::No;
  MaxAdInfo _lastLoadedAdInfo;
  RoutineHandle _reloadWait, _endWait;
};

class AppLovinRewardedSource : public AbstractRewardedSource, public AppLovinFullScreenSource {
 public:
  static constexpr float OpenTimeout = 20;  // real seconds; long, since one that opens later earns no reward
  void ShowRewardedVideo(const AdShowParameters& parameters) override;

 protected:
  void RequestAd() override { Max().LoadRewardedAd(_adUnitId); }
  bool IsReady() const override { return Max().IsRewardedAdReady(_adUnitId); }
};

class AppLovinInterstitialSource : public AbstractInterstitialSource, public AppLovinFullScreenSource {
 public:
  static constexpr float OpenTimeout = 2;  // real seconds; short, since a change of scene waits for it
  void ShowInterstitial(const AdShowParameters& parameters) override;

 protected:
  void RequestAd() override { Max().LoadInterstitial(_adUnitId); }
  bool IsReady() const override { return Max().IsInterstitialReady(_adUnitId); }
};
