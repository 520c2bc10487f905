/*
 * Starts the mediators and advert providers and sends each request to the provider of its advert
 * type. Initialize fills the list of mediators and the map of providers that the other methods
 * look things up in, so it has to come first. A request to show first considers an advert of
 * another type, and goes to the original provider if that is not chosen or fails. Locks are handed
 * on to the blocker.
 */
#include "sdk/ads/manager/AdvertisingManager.h"

#include <algorithm>

#include "analytics/ads/IMediationAnalyticsService.h"
#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/ads/manager/AdReplacementService.h"
#include "sdk/ads/manager/AdvertisingAnalyticsSupport.h"
#include "sdk/ads/manager/AdvertisingBlockerManager.h"
#include "sdk/ads/manager/AdvertisingManagerEvents.h"
#include "sdk/ads/providers/AdvertisingProvider.h"
#include "sdk/consent/AttModule.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/InternetReachabilityService.h"

namespace {

// The result is dereferenced at once, so a blocker has to be bound before any method that uses it
// is called.
IAdvertisingBlocker& Blocker() { return *Tessaro::ServiceLocator().Resolve<IAdvertisingBlocker>(); }

template <class E>
std::string Name(E value) {
  return EnumerationsUtility::GetName(value);
}

// With no provider the callback is still answered, with NotAvailable, so the caller is not left
// waiting.
void ShowThrough(IAdvertisingProvider* provider, const std::string& placement, const AdResultCallback& callback) {
  if (provider) provider->ShowAd({placement, callback});
  else Answer(callback, AdActionResultType::NotAvailable);
}

}  // namespace

// --- start-up ---
Routine AdvertisingManager::Initialize() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  AdvertisingSettings& settings = AdvertisingSettings::Instance();
  settings.ActiveLoadingAdModules = settings.LoadingAdModules();
  // The analytics subscribe before the mediators are started below, so that they hear of the start
  // as well as of its result.
  locator.Resolve<AdvertisingAnalyticsSupport>()->Initialize(*locator.Resolve<IAdvertisingManagerEvents>());
  auto& collector = *locator.Resolve<IAdvertisingEventsCollector>();
  _replacementService = locator.Resolve<IAdReplacementService>();

  std::vector<IInitializable*> services;
  for (IAdvertisingMediator* mediator : locator.ResolveMany<IAdvertisingMediator>()) {
    // An unsupported mediator is left out completely: it is neither started nor handed to the
    // providers.
    if (!mediator->IsSupportedOnCurrentPlatform()) continue;
    _mediators.push_back(mediator);
    // The cast to a reference throws std::bad_cast if a mediator is not also an IInitializable.
    services.push_back(&dynamic_cast<IInitializable&>(*mediator));
    collector.AddInitializationEvent(*services.back());
  }
  // The providers come after the loop above because each is given the finished list of mediators.
  for (IAdvertisingProvider* provider : locator.ResolveMany<IAdvertisingProvider>()) {
    // The first provider of a type wins. A second one for Banner, say, is not inserted, so it is
    // logged and left uninitialized.
    if (_providers.emplace(provider->AdType(), provider).second)
      provider->Initialize(_mediators, collector, Blocker(), *locator.Resolve<IInternetReachabilityService>());
    else Tessaro::Logger().LogError("Tried to duplicate ad type provider for AdType: " + Name(provider->AdType()));
  }

  co_await ServicesInitializer::Initialize(services, IAttService::IsTrackingAllowed());
  const std::function<bool()> answered = [this] { return IsInitialized(); };
  co_await RoutineUtility::WaitWhile(MediatorsTimeout, answered);
  // Start-up continues with or without an answer; the timeout costs a warning and is not treated
  // as a failure.
  if (!IsInitialized()) Tessaro::Logger().LogWarning("[Advertising] The mediation hasn't answered yet; going on");
}

void AdvertisingManager::ValidateIntegration() {
  if (_mediators.empty()) Tessaro::Logger().LogWarning("Empty list of available advertising services!");
  for (IAdvertisingMediator* mediator : _mediators) {
    Tessaro::Logger().LogInfo("Start validating integration for " + mediator->MediationName());
    mediator->ValidateIntegration();
  }
}

// --- questions ---
bool AdvertisingManager::IsFullScreenAdShowing() const {
  return std::ranges::any_of(_providers, [this](const auto& entry) {
    // A visible banner does not count here unless its type was added through AddFullScreenAdType.
    return Includes(_fullScreenAdTypes, entry.first) && entry.second->IsAdShowing();
  });
}

IAdvertisingProvider* AdvertisingManager::GetAdsProviderForAdType(AdType adType) const {
  // Null is a possible result, after an error in the log, and callers have to check for it.
  if (auto found = _providers.find(adType); found != _providers.end()) return found->second;
  Tessaro::Logger().LogError(Name(adType) + " is not implemented!");
  return nullptr;
}

bool AdvertisingManager::IsAdTypeEnabled(AdType adType) const {
  IAdvertisingProvider* provider = GetAdsProviderForAdType(adType);
  return provider && provider->IsAdTypeEnabled();
}

std::string AdvertisingManager::GetPlacementForAdType(AdType adType) const {
  IAdvertisingProvider* provider = GetAdsProviderForAdType(adType);
  return provider ? provider->Placement() : "";
}

bool AdvertisingManager::IsAdTypeAvailable(AdType adType, const std::string& placement) const {
  IAdvertisingProvider* provider = GetAdsProviderForAdType(adType);
  if (!provider) return false;
  // The flag tells the provider whether it is asked as a replacement. With no rewarded video ready
  // but an interstitial that may stand in for it, the answer is still true.
  if (provider->IsAdAvailable(placement, false)) return true;
  IAdvertisingProvider* replacement = GetReplacementProvider(adType);
  return replacement && replacement->IsAdAvailable(placement, true);
}

IAdvertisingProvider* AdvertisingManager::GetReplacementProvider(AdType adType) const {
  AdType other;
  // The order of the conditions matters: other has no value until IsAdReplacementEnabled has
  // returned true, and is read only after that. The blocker is asked about the requested type, so
  // a locked type gets no replacement.
  bool possible = _replacementService && Blocker().IsAdAvailable(adType) &&
                  _replacementService->IsAdReplacementEnabled(adType, other) && other != adType;
  return possible ? GetAdsProviderForAdType(other) : nullptr;
}

// --- showing ---
void AdvertisingManager::TryShowAdByModule(AdType type, const std::string& placement, AdResultCallback callback) {
  IAdvertisingProvider* provider = GetAdsProviderForAdType(type);
  // Once TryShowReplacement returns true it has taken over the callback, so the original must not
  // be shown here as well.
  if (!TryShowReplacement(provider, type, placement, callback)) ShowThrough(provider, placement, callback);
}

bool AdvertisingManager::TryShowReplacement(IAdvertisingProvider* original, AdType type, const std::string& placement,
                                            const AdResultCallback& callback) {
  IAdvertisingProvider* replacement = GetReplacementProvider(type);
  std::shared_ptr<const AdReplacementData> data;
  AdvertisingSourceBase* originalSource = nullptr;
  // Being chosen is not enough: without data that names a real replacement type the method returns
  // false, and the caller shows the original.
  if (!replacement ||
      _replacementService->ChooseAdvertisingProvider(original, replacement, placement, data, originalSource) !=
          replacement ||
      !data || data->ReplacementType == AdReplacementType::None)
    return false;

  // Everything is captured by value because the result may come after this method has returned.
  // The shared pointer keeps the data alive until then.
  AdShowParameters parameters(placement, [this, original, originalSource, data, callback](AdActionResultType result) {
    if (WasShown(result)) {
      // The original's source is offered for destruction only once the replacement was really
      // shown, as the fallback below may still need it.
      _replacementService->TryDestroyAd(originalSource, data->OriginalAdType, data->ReplacementType);
      return Answer(callback, result);
    }
    Tessaro::Logger().LogError(format("[AdvertisingManager]: Failed to show replaced ad ({} -> {}): {}",
                                      Name(data->OriginalAdType), Name(data->ReplacementAdType), Name(result)));
    // The fallback goes straight to the original provider and not through TryShowAdByModule, so a
    // failed replacement is not tried a second time. The callback is answered through that show
    // instead.
    ShowThrough(original, data->Placement, callback);
  });
  parameters.AdReplacementData = data;
  // Reported before the show starts, so the notice means that a replacement was chosen, not that
  // it was seen.
  if (auto* analytics = Tessaro::ServiceLocator().Resolve<IMediationAnalyticsService>())
    analytics->SendAdReplaced(*data);
  replacement->ShowAd(parameters);
  // True says that the attempt has begun; how it ended is told through the callback.
  return true;
}

void AdvertisingManager::TryHideAdByModule(AdType type, AdResultCallback callback) {
  if (IAdvertisingProvider* provider = GetAdsProviderForAdType(type)) provider->HideAd(std::move(callback));
  else Answer(callback, AdActionResultType::NotAvailable);
}

// --- blocking ---
void AdvertisingManager::LockAd(AdType adType, const std::string& reason) { Blocker().LockAd(adType, reason); }
void AdvertisingManager::LockAllAdTypes(const std::string& reason) { Blocker().LockAllAdTypes(reason); }
void AdvertisingManager::UnlockAd(AdType adType, const std::string& reason) { Blocker().UnlockAd(adType, reason); }
void AdvertisingManager::UnlockAllAdTypes(const std::string& reason) { Blocker().UnlockAllAdTypes(reason); }
