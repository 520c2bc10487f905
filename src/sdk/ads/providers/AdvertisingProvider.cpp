/*
 * Gathers the sources of one type of advert as their mediators answer, keeps them sorted by
 * priority, and passes show requests to the first that is ready. The source's opened and closed
 * events come back here, update the showing flag and settle the stored callback. A full-screen
 * request stays open until the advert closes or fails to open. A banner request is answered at
 * opening, and Update then keeps the banner in line with what is wanted and what is blocked.
 */
#include "sdk/ads/providers/AdvertisingProvider.h"

#include <algorithm>

#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/ads/manager/AdvertisingBlockerManager.h"
#include "sdk/ads/manager/AdvertisingManagerEvents.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/ServicesInitializer.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/InternetReachabilityService.h"

using enum AdActionResultType;

// --- AbstractAdvertisingProvider -------------------------------------------------------------------------------------
void AbstractAdvertisingProvider::Initialize(const std::vector<IAdvertisingMediator*>& mediators,
                                             IAdvertisingEventsCollector& eventsCollector, IAdvertisingBlocker& blocker,
                                             IInternetReachabilityService& reachability) {
  _eventsCollector = &eventsCollector;
  _blocker = &blocker;
  _reachability = &reachability;
  for (IAdvertisingMediator* mediator : mediators) {
    // A mediator that doesn't serve this type is not waited for, so it can't hold a banner request
    // open.
    if (!Includes(mediator->SupportedAdTypes(), AdType())) continue;
    _awaitedMediators.push_back(mediator);
    dynamic_cast<IInitializable&>(*mediator).OnServiceInitialized.Add(
        this, &AbstractAdvertisingProvider::OnMediatorInitialized);
  }
}

// Runs whatever the status is: a mediator that has answered, even with a failure, is no longer
// awaited.
void AbstractAdvertisingProvider::OnMediatorInitialized(IInitializable& service, InitializationStatus) {
  service.OnServiceInitialized.Remove(this, &AbstractAdvertisingProvider::OnMediatorInitialized);
  auto& mediator = dynamic_cast<IAdvertisingMediator&>(service);
  // Must come before the source is added or reported missing. Both lead to OnSourcesChanged, where
  // the banner's Update gives up only when no mediator is awaited any more.
  std::erase(_awaitedMediators, &mediator);
  // Takes the first module of this type and ignores further ones. AddAdvertisingSource calls
  // OnSourcesChanged itself, hence the return.
  for (AdvertisingSourceBase* source : mediator.SupportedAdsModules())
    if (source->AdType() == AdType()) return AddAdvertisingSource(*source);
  Tessaro::Logger().LogError("There is no supported ads implementor modules for " +
                             EnumerationsUtility::GetName(AdType()));
  // Told even though nothing was added, so that a banner request waiting for the last mediator
  // gets its NotAvailable.
  OnSourcesChanged();
}

void AbstractAdvertisingProvider::AddAdvertisingSource(AdvertisingSourceBase& source) {
  if (std::ranges::count(_sources, &source))
    return Tessaro::Logger().LogError(NameOfType(typeid(*this)) +
                                      " Advertising Provider already has advertisingSource as advertising source.");
  // The collector hears first: the blocker must have let go when the caller gets his answer and asks for the next.
  _eventsCollector->AddAdvertisingEventsSource(source.Events);
  source.Events.OnAdOpened.Add(this, &AbstractAdvertisingProvider::OnAdOpened);
  source.Events.OnAdClosed.Add(this, &AbstractAdvertisingProvider::OnAdClosed);
  source.PriorityChanged.Add(this, &AbstractAdvertisingProvider::OnPriorityChanged);
  _sources.push_back(&source);
  UpdateShowOrder();
  OnSourcesChanged();
}

void AbstractAdvertisingProvider::UpdateShowOrder() {
  // Starts again from the order of arrival, so the stable sort puts the earlier of two equals
  // first. Sources arriving with priorities 4, 1, 1 are asked as second, third, first, and the
  // shared 1 at the top brings the warning.
  _showOrder = _sources;
  std::ranges::stable_sort(_showOrder, {}, &AdvertisingSourceBase::Priority);
  if (_showOrder.size() > 1 && _showOrder[0]->Priority() == _showOrder[1]->Priority())
    Tessaro::Logger().LogWarning(
        "[Advertising] Multiple advertising sources have the same top priority. Next ad shown might be from the wrong "
        "source.");
}

// Before Initialize there is no reachability service, which counts as offline; a missing blocker,
// by contrast, counts as not blocked.
bool AbstractAdvertisingProvider::IsOnline() const {
  return _reachability && _reachability->InternetReachability() != engine::NetworkReach::None;
}

bool AbstractAdvertisingProvider::IsBlocked() const { return _blocker && !_blocker->IsAdAvailable(AdType()); }

bool AbstractAdvertisingProvider::IsAdAvailable(const std::string& placement, bool ignoreAdvertisingBlocker) const {
  AdvertisingSourceBase* source = nullptr;
  return IsOnline() && (ignoreAdvertisingBlocker || !IsBlocked()) && TryGetAvailableAdSource(placement, source);
}

// Asks in show order and stops at the first ready source; the placement has no influence. When
// none is ready, source is set to null, whatever it held before.
bool AbstractAdvertisingProvider::TryGetAvailableAdSource(const std::string&, AdvertisingSourceBase*& source) const {
  auto found = std::ranges::find_if(_showOrder, &AdvertisingSourceBase::IsAdAvailable);
  source = found == _showOrder.end() ? nullptr : *found;
  return source;
}

bool AbstractAdvertisingProvider::IsAdTypeEnabled() const {
  return AdvertisingSettings::Instance().IsAdTypeEnabled(AdType());
}

void AbstractAdvertisingProvider::SetAdShowing(bool showing) {
  if (std::exchange(_isAdShowing, showing) != showing)
    Tessaro::Logger().LogInfo(format("[{}] IsAdShowing: {}", NameOfType(typeid(*this)), showing));
}

// --- adverts that cover the screen -----------------------------------------------------------------------------------
void FullScreenAdProvider::ShowAd(const AdShowParameters& parameters) {
  // Being offline is checked first, so it gives NoInternet even when the type is blocked as well.
  // Both refusals answer the new caller directly and leave the callback and placement of a running
  // show untouched.
  if (!IsOnline()) return Answer(parameters.ResultCallback, NoInternet);
  AdvertisingSourceBase* source = nullptr;
  if (IsAdShowing() || IsBlocked() || !TryGetAvailableAdSource(parameters.Placement, source))
    return Answer(parameters.ResultCallback, NotAvailable);
  // The callback and the flag are set before the source is called, so a failure it reports during
  // that call still finds a request to finish.
  _callback = parameters.ResultCallback;
  _placement = parameters.Placement;
  SetAdShowing(true);
  ShowThrough(*source, parameters);
}

void FullScreenAdProvider::HideAd(AdResultCallback callback) {
  Tessaro::Logger().LogError(format("HideAd method for {} not implemented", NameOfType(typeid(*this))));
  Answer(callback, Error);
}

void FullScreenAdProvider::OnAdOpened(AdActionParams& ad) {
  // An advert that couldn't open is handled as closed, which frees the provider and passes on
  // Error. A successful opening answers nothing yet.
  if (ad.ActionResultType == Error) OnAdClosed(ad);
}

void FullScreenAdProvider::OnAdClosed(AdActionParams& ad) {
  // Cleared before the answer, so a caller who asks for the next show from his callback isn't
  // refused. Finish likewise empties _callback before calling it, and the new request's callback
  // survives.
  SetAdShowing(false);
  Finish(ad.ActionResultType);
}

void RewardedProvider::ShowThrough(AdvertisingSourceBase& source, const AdShowParameters& parameters) {
  // The sources derive virtually from AdvertisingSourceBase, which rules out a static_cast. A
  // source of the wrong class would throw std::bad_cast.
  dynamic_cast<AbstractRewardedSource&>(source).ShowRewardedVideo(parameters);
}

void InterstitialProvider::ShowThrough(AdvertisingSourceBase& source, const AdShowParameters& parameters) {
  dynamic_cast<AbstractInterstitialSource&>(source).ShowInterstitial(parameters);
}

// --- BannerProvider --------------------------------------------------------------------------------------------------
void BannerProvider::Initialize(const std::vector<IAdvertisingMediator*>& mediators,
                                IAdvertisingEventsCollector& eventsCollector, IAdvertisingBlocker& blocker,
                                IInternetReachabilityService& reachability) {
  AbstractAdvertisingProvider::Initialize(mediators, eventsCollector, blocker, reachability);
  // Only banners follow the blocker while they are up; full-screen adverts ask it when a show is
  // requested.
  blocker.AdTypeBlocked.Add(this, &BannerProvider::OnBlockChanged);
  blocker.AdTypeUnblocked.Add(this, &BannerProvider::OnBlockChanged);
}

void BannerProvider::ShowAd(const AdShowParameters& parameters) {
  // A new request takes the place of one still unanswered. The earlier caller gets NotAvailable at
  // the end, when the new request is already in place.
  AdResultCallback earlier = std::exchange(_callback, parameters.ResultCallback);
  _placement = parameters.Placement;
  _isWanted = true;
  // With a banner on screen Update would find nothing to do and leave the new request unanswered,
  // so it is answered here.
  if (IsAdShowing()) Finish(Success);
  else Update();
  Answer(earlier, NotAvailable);
}

// Can be called at any time and repeatedly: it acts only when the wanted state and _activeSource
// disagree.
void BannerProvider::Update() {
  const bool show = _isWanted && !IsBlocked();
  // The pointer is cleared before HideBanner runs, so an Update set off by that call doesn't hide
  // the banner a second time.
  if (!show && _activeSource) std::exchange(_activeSource, nullptr)->HideBanner();
  if (!show || _activeSource) return;
  if (ShowOrder().empty()) {
    // The request stays open while a mediator is still starting; OnSourcesChanged comes back here
    // when it has answered.
    if (AwaitsSources()) return;
    Tessaro::Logger().LogError("[Advertising] Something went wrong. AdvertisingSources has no sources");
    _isWanted = false;
    return Finish(NotAvailable);
  }
  AdvertisingSourceBase* source = nullptr;
  // With nothing loaded yet, the top source is told to show all the same and does so once it is
  // ready. The check above guarantees that there is one.
  if (!TryGetAvailableAdSource(_placement, source)) source = ShowOrder().front();
  _activeSource = dynamic_cast<AbstractBannerSource*>(source);
  _activeSource->ShowBanner({_placement, nullptr});
}

void BannerProvider::OnAdOpened(AdActionParams& ad) {
  // Any result but Success clears the flag and is passed to the waiting caller. _isWanted and
  // _activeSource stay as they are.
  SetAdShowing(ad.ActionResultType == Success);
  Finish(ad.ActionResultType);
}

void BannerProvider::HideBanner(AdResultCallback callback) {
  const bool wasWanted = std::exchange(_isWanted, false);
  if (!wasWanted) Tessaro::Logger().LogInfo("No active banner showing");
  Update();
  // Ends a show request that never opened, before the caller of this method gets his own answer.
  Finish(NotAvailable);
  Answer(callback, wasWanted ? Success : NotAvailable);
}

void BannerProvider::DestroyBanner() {
  // Withdraws the wish first, so that Update doesn't bring the banner back while the sources
  // destroy theirs.
  if (_isWanted) HideBanner(nullptr);
  for (AdvertisingSourceBase* source : std::vector(ShowOrder()))  // the order changes meanwhile
    dynamic_cast<AbstractBannerSource&>(*source).DestroyBanner();
}
