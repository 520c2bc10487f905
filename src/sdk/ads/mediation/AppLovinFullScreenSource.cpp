/*
 * Drives a rewarded or interstitial ad unit through load, show and reload with the same code.
 * _showing goes from No to Asked in BeginShow, to Displayed in OnDisplayed and back to No in
 * OnDisplayFailed or OnHidden; display, reward and close callbacks that don't fit the state are
 * dropped. _endWait is the one timer of a show: first it limits the opening, then it watches for a
 * close that isn't reported. Both ways out of a show load the next ad.
 */
#include "sdk/ads/mediation/AppLovinFullScreenSource.h"

#include "sdk/ads/mediation/AppLovinHelper.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppEventsDispatcher.h"

void AppLovinFullScreenSource::Subscribe(IMaxSdk::Callbacks& callbacks) {
  using Self = AppLovinFullScreenSource;
  callbacks.Loaded.Add(this, &Self::OnLoaded);
  callbacks.LoadFailed.Add(this, &Self::OnLoadFailed);
  callbacks.Displayed.Add(this, &Self::OnDisplayed);
  callbacks.DisplayFailed.Add(this, &Self::OnDisplayFailed);
  callbacks.RevenuePaid.Add(this, &Self::OnRevenuePaid);
  callbacks.ReceivedReward.Add(this, &Self::OnFullyWatched);
  callbacks.Hidden.Add(this, &Self::OnHidden);
  _context.Helper->AdInfoReported.Add(this, &Self::OnAdInfoReported);
}

// --- loading ---
void AppLovinFullScreenSource::OnLoaded(const MaxAdInfo& info) {
  if (_showing != Showing::No) return;  // said again of the one that shows
  NoteLoaded(info);
  _isAvailable = true;
  _lastLoadedAdInfo = info;
  _retryAttempt = 0;
  Events.Invoke_OnAdRespond(ParamsOf(info));
  _context.Helper->AdLoaded.Raise(AdType(), info);
}

void AppLovinFullScreenSource::OnLoadFailed(const MaxAdInfo& info, const MaxErrorInfo& error) {
  NoteLoadFailed(error);
  _isAvailable = false;
  Runner().Stop(_reloadWait);
  _retryAttempt = AddCapped(_retryAttempt, 1);
  // Doubles the delay with each failure up to a ceiling: the first gives factor 1 and 2 seconds,
  // the third factor 3 and 8 seconds, and from the sixth on factor 6 keeps it at 64.
  const int factor = std::min(6, _retryAttempt / _adUnitCount), delay = 1 << factor;
  LogInfo(format("{} timeout added on {} retry with {}, ad units count = {}, timeout factor = {} delay = {}",
                 AdType() == ::AdType::RewardedVideo ? "Rewarded" : "Interstitial", _retryAttempt, _adUnitId,
                 _adUnitCount, factor, delay));
  _reloadWait = Runner().Run(float(delay), [this] { LoadAd(); });
  Events.Invoke_OnAdRespond(ErrorParamsOf(info, error));
}

void AppLovinFullScreenSource::OnAdInfoReported(::AdType type, const MaxAdInfo& info) {
  if (type != AdType() || info.AdUnitId != _adUnitId || !IsAdAvailable()) return;
  _lastLoadedAdInfo = info;
  Events.Invoke_OnAdDataRefreshed(ParamsOf(info));
}

void AppLovinFullScreenSource::DestroyLoadedAd() {
  if (_adUnitId.empty() || !IsAdAvailable()) return;
  AppLovinHelper& helper = *_context.Helper;
  Events.Invoke_OnTryAdDestroy(ParamsOf(_lastLoadedAdInfo));
  const IMaxAdHelper::DestroyResult result = helper.TryDestroyAd(AdType(), _adUnitId);
  if (result.IsSuccess) {
    Events.Invoke_OnAdDestroyed(ParamsOf(_lastLoadedAdInfo));
    // The exchange clears the info only after the event above has used it, and still hands the old
    // info to the listeners.
    helper.AdDestroyed.Raise(AdType(), std::exchange(_lastLoadedAdInfo, {}));
    return LoadAd();
  }
  Tessaro::Logger().Log(result.IsCriticalError ? ILogger::Level::Error : ILogger::Level::Warning,
                        format("Failed to destroy {} ad: {}",
                               AdType() == ::AdType::RewardedVideo ? "rewarded" : "inter", result.ErrorMessage));
  Events.Invoke_OnAdDestroyFailed(ErrorParamsOf(_lastLoadedAdInfo, {0, result.ErrorMessage}));
  helper.AdDestroyFailed.Raise(AdType(), result);
}

// --- showing ---
void AppLovinFullScreenSource::BeginShow(const AdShowParameters& parameters, float openTimeout) {
  RememberShow(parameters);
  // The state is set before the SDK is asked to show, because OnDisplayed accepts only Asked.
  // SetShowing also stops _endWait, so the new timer has to start after it.
  SetShowing(Showing::Asked);
  _isRevenueDue = true;
  _endWait = Runner().Run(openTimeout, [this] { OnDisplayFailed(_lastLoadedAdInfo, {-1, "It didn't open in time"}); });
  Events.Invoke_OnAdTryShow(ParamsOf(_lastLoadedAdInfo));
}

void AppLovinFullScreenSource::SetShowing(Showing showing) {
  _showing = showing;
  Runner().Stop(_endWait);
}

void AppLovinFullScreenSource::OnDisplayed(const MaxAdInfo& info) {
  if (_showing != Showing::Asked) return;
  SetShowing(Showing::Displayed);
  _endWait = Runner().Run(WatchForReturn());
  Events.Invoke_OnAdShow(ParamsOf(info));
}

Routine AppLovinFullScreenSource::WatchForReturn() {
  const auto* app = Tessaro::ServiceLocator().Resolve<IAppEventsDispatcher>();
  for (float inGame = 0; inGame < CloseTimeout;) {
    co_await NextFrame();
    // Time in the background sets the count back to zero: after 3 seconds in the game and a spell
    // in the background, a full 5 seconds must pass again. Without a dispatcher all time counts as
    // time in the game.
    inGame = app && app->IsInBackground() ? 0 : inGame + Clock::RealStep();
  }
  Tessaro::Logger().LogWarning(format("[{}] The advert's closing was never reported", SourceName()));
  OnHidden(_lastLoadedAdInfo);
}

// Also reached from the open timeout, with code -1. A display callback that comes after that finds
// No and is ignored.
void AppLovinFullScreenSource::OnDisplayFailed(const MaxAdInfo& info, const MaxErrorInfo& error) {
  if (_showing == Showing::No) return;
  SetShowing(Showing::No);
  Events.Invoke_OnAdShow(ErrorParamsOf(info, error));
  LoadAd();
}

void AppLovinFullScreenSource::OnRevenuePaid(const MaxAdInfo& info) {
  // One payment per show is reported. The flag doesn't depend on _showing, so a payment that
  // arrives after the close still counts.
  if (std::exchange(_isRevenueDue, false)) Events.Invoke_OnImpressionDataReceive(ImpressionParamsOf(info));
}

void AppLovinFullScreenSource::OnFullyWatched(const MaxAdInfo& info) {
  if (_showing != Showing::No && !Events.Data.IsFullyWatched) Events.Invoke_OnAdFullyWatch(ParamsOf(info));
}

void AppLovinFullScreenSource::OnHidden(const MaxAdInfo& info) {
  if (_showing == Showing::No) return;
  if (AdType() == ::AdType::Interstitial) OnFullyWatched(info);  // the service says so only of rewarded videos
  // Has to follow OnFullyWatched, which does nothing once the state is No. It comes before the
  // hide event, so a second report of the close is dropped.
  SetShowing(Showing::No);
  Events.Invoke_OnAdHide(ParamsOf(info));
  LoadAd();
}

void AppLovinRewardedSource::ShowRewardedVideo(const AdShowParameters& parameters) {
  BeginShow(parameters, OpenTimeout);
  Max().ShowRewardedAd(_adUnitId, Events.Data.CachedPlacement);
}

void AppLovinInterstitialSource::ShowInterstitial(const AdShowParameters& parameters) {
  // In a video's place the player waits for a reward, not for a scene.
  BeginShow(parameters, parameters.AdReplacementData ? AppLovinRewardedSource::OpenTimeout : OpenTimeout);
  Max().ShowInterstitial(_adUnitId, Events.Data.CachedPlacement);
}
