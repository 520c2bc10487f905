/*
 * Passes the game's requests to the advertising manager and the manager's notices back to the
 * game. Requests are static and look the manager up anew each time; without one they answer
 * NotAvailable, log an error or return an empty result. In the other direction, an instance
 * subscribes to the manager's events and raises the static ones, filtered by how each step ended,
 * until Dispose.
 */
#include "sdk/ads/TessaroAdvertising.h"

#include "sdk/ads/AdActionParams.h"
#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/ads/manager/IAdvertisingManager.h"
#include "sdk/ads/manager/IAdvertisingManagerEvents.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

namespace {

// Not kept in a variable, so calls begin to work as soon as a manager is bound.
IAdvertisingManager* Manager() { return Tessaro::ServiceLocator().Resolve<IAdvertisingManager>(); }

// For requests that are lost without a manager. Mere questions use Manager(), because they may be
// asked every frame and would flood the log.
IAdvertisingManager* ManagerOrError() {
  IAdvertisingManager* manager = Manager();
  if (!manager) Tessaro::Logger().LogError("Advertising not initialised.");
  return manager;
}

// The callback is moved only when there is a manager, so the other branch still has it to answer
// with. That answer comes before Show returns.
void Show(AdType type, const std::string& placement, AdResultCallback callback) {
  if (IAdvertisingManager* manager = ManagerOrError()) manager->TryShowAdByModule(type, placement, std::move(callback));
  else Answer(callback, AdActionResultType::NotAvailable);
}

std::string PlacementOf(AdType type) { return Manager() ? Manager()->GetPlacementForAdType(type) : ""; }

}  // namespace

// --- requests ---
bool TessaroAdvertising::IsAdAvailable(AdType adType, const std::string& placement) {
  IAdvertisingManager* manager = Manager();
  return manager && manager->IsAdTypeAvailable(adType, placement);
}

void TessaroAdvertising::ShowRewardVideo(const std::string& placement, AdResultCallback resultAction) {
  Show(AdType::RewardedVideo, placement, std::move(resultAction));
}

void TessaroAdvertising::ShowInterstitialVideo(const std::string& placement, AdResultCallback resultAction) {
  Show(AdType::Interstitial, placement, std::move(resultAction));
}

void TessaroAdvertising::DisplayBanner(const std::string& placement, AdResultCallback resultAction) {
  Show(AdType::Banner, placement, std::move(resultAction));
}

void TessaroAdvertising::HideBanner(AdResultCallback resultAction) {
  if (IAdvertisingManager* manager = ManagerOrError())
    manager->TryHideAdByModule(AdType::Banner, std::move(resultAction));
  else Answer(resultAction, AdActionResultType::NotAvailable);
}

void TessaroAdvertising::LockAd(AdType adType, const std::string& reason) {
  if (IAdvertisingManager* manager = ManagerOrError()) manager->LockAd(adType, reason);
}

void TessaroAdvertising::UnlockAd(AdType adType, const std::string& reason) {
  if (IAdvertisingManager* manager = ManagerOrError()) manager->UnlockAd(adType, reason);
}

// Works without a manager, since it only changes a setting, and raises no event. With rewarded
// videos and interstitials active, 3, forbidding interstitials leaves 3 & ~2 = 1; allowing banners
// then gives 1 | 4 = 5.
void TessaroAdvertising::SetAdLoadingStatus(AdType adType, bool canBeLoaded) {
  AdType& active = AdvertisingSettings::Instance().ActiveLoadingAdModules;
  active = canBeLoaded ? active | adType : Without(active, adType);
}

bool TessaroAdvertising::IsVideoAdsShowing() { return Manager() && Manager()->IsFullScreenAdShowing(); }
std::string TessaroAdvertising::RewardPlacement() { return PlacementOf(AdType::RewardedVideo); }
std::string TessaroAdvertising::InterstitialPlacement() { return PlacementOf(AdType::Interstitial); }
std::string TessaroAdvertising::BannerPlacement() { return PlacementOf(AdType::Banner); }

void TessaroAdvertising::ValidateIntegration() {
  if (IAdvertisingManager* manager = ManagerOrError()) manager->ValidateIntegration();
}

// --- events ---
TessaroAdvertising::TessaroAdvertising(IAdvertisingManagerEvents& events) {
  // Subscribes and notes at once how to undo it, so Dispose needs no list of its own. The
  // listeners are plain function pointers without captures: they can reach only the static events.
  // The reference to the event is kept, so the events object has to live until Dispose.
  auto listen = [this](AdEvent& event, void (*listener)(AdActionParams&)) {
    _unsubscribers.push_back([&event, number = event.Add(nullptr, listener)] { event.Remove(number); });
  };
  // A failed load isn't passed on to the game.
  listen(events.AdRespond, [](AdActionParams& ad) {
    if (ad.ActionResultType == AdActionResultType::Success) OnAdLoaded.Raise(ad.AdType);
  });
  listen(events.AdTryShow, [](AdActionParams& ad) { OnAdTryShow.Raise(ad.AdType); });
  listen(events.AdOpened, [](AdActionParams& ad) {
    (ad.ActionResultType == AdActionResultType::Success ? OnAdOpened : OnAdShowFailed).Raise(ad.AdType);
  });
  // Skip counts as shown, so the game also hears of a video that was closed early. Other results
  // raise nothing.
  listen(events.AdClosed, [](AdActionParams& ad) {
    if (WasShown(ad.ActionResultType)) OnAdClosed.Raise(ad.AdType);
  });
  listen(events.AdClicked, [](AdActionParams& ad) { OnAdClicked.Raise(ad.AdType); });
  listen(events.AdFullyWatched, [](AdActionParams& ad) {
    // What was asked for decides, not what was shown: an interstitial that replaced a rewarded
    // video earns the reward, one shown for its own sake doesn't.
    if ((ad.AdReplacementData ? ad.AdReplacementData->OriginalAdType : ad.AdType) != AdType::RewardedVideo) return;
    Tessaro::Logger().LogInfo("[TessaroAdvertising]: Invoke OnRewardedVideoAdRewarded");
    OnRewardedVideoAdRewarded.Raise();
  });
  listen(events.BeforeFullScreenAdOpened, [](AdActionParams&) { BeforeFullScreenAdOpened.Raise(); });
  listen(events.AfterFullScreenAdOpened, [](AdActionParams&) { AfterFullScreenAdOpened.Raise(); });
}

void TessaroAdvertising::Dispose() {
  // The list is emptied before the calls, so the destructor finds nothing left to do after an
  // earlier Dispose.
  for (const auto& unsubscribe : std::exchange(_unsubscribers, {})) unsubscribe();
}
