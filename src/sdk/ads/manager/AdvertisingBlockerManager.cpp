/*
 * Keeps a set of reasons for each advert type and raises an event only when that set stops being
 * empty or becomes empty again. ResolveDependencies ties the locks to full-screen adverts, the
 * consent form and the web view. Each of these has its own reason, so when two overlap, the end of
 * one does not free the types while the other lasts.
 */
#include "sdk/ads/manager/AdvertisingBlockerManager.h"

#include "sdk/ads/manager/IAdvertisingManager.h"
#include "sdk/ads/manager/IAdvertisingManagerEvents.h"
#include "sdk/consent/IConsentManager.h"
#include "sdk/consent/IWebPresenter.h"

namespace {
constexpr const char* FullScreenAdReason = "TSSDK_AdBlocker_FullScreenAd";
constexpr const char* CmpReason = "TSSDK_AdBlocker_CMP";
constexpr const char* WebViewReason = "TSSDK_AdBlocker_WebView";
}  // namespace

template <class E, class F>
void AdvertisingBlockerManager::Listen(E& event, F listener) {
  // The subscription happens inside the capture, which keeps the number needed to remove it. The
  // event is held by reference and must still exist when Dispose runs.
  _unsubscribers.push_back([&event, number = event.Add(nullptr, listener)] { event.Remove(number); });
}

void AdvertisingBlockerManager::ResolveDependencies(ServiceLocator& locator) {
  if (auto* events = locator.Resolve<IAdvertisingManagerEvents>()) {
    auto coversScreen = [manager = locator.Resolve<IAdvertisingManager>()](const AdActionParams& ad) {
      // The mask is read at each event, so types added to it later are covered as well.
      return Includes(manager->FullScreenAdTypes(), ad.AdType);
    };
    Listen(events->AdTryShow, [this, coversScreen](AdActionParams& ad) {
      if (coversScreen(ad)) LockAllAdTypes(FullScreenAdReason);
    });
    Listen(events->AdOpened, [this, coversScreen](AdActionParams& ad) {
      // A failed opening releases the lock taken at AdTryShow; after a successful one it stays
      // until AdClosed.
      if (coversScreen(ad) && ad.ActionResultType == AdActionResultType::Error) UnlockAllAdTypes(FullScreenAdReason);
    });
    Listen(events->AdClosed, [this, coversScreen](AdActionParams& ad) {
      if (coversScreen(ad)) UnlockAllAdTypes(FullScreenAdReason);
    });
  }
  if (auto* consent = locator.Resolve<IConsentManager>()) {
    Listen(consent->OnConsentFormShowed, [this] { LockAllAdTypes(CmpReason); });
    Listen(consent->OnConsentFormClosed, [this] { UnlockAllAdTypes(CmpReason); });
  }
  if (auto* webView = locator.Resolve<IWebView>()) {
    Listen(webView->OnShowed, [this] { LockAllAdTypes(WebViewReason); });
    Listen(webView->OnClosed, [this] { UnlockAllAdTypes(WebViewReason); });
  }
}

void AdvertisingBlockerManager::Dispose() {
  // The list is emptied before the calls, so a second Dispose finds nothing to remove.
  for (const auto& unsubscribe : std::exchange(_unsubscribers, {})) unsubscribe();
}

bool AdvertisingBlockerManager::IsAdAvailable(AdType adType) const {
  auto found = _reasons.find(adType);
  return found == _reasons.end() || found->second.empty();
}

void AdvertisingBlockerManager::LockAd(AdType adType, const std::string& reason) {
  std::set<std::string>& reasons = _reasons[adType];
  // A repeated reason is not inserted again and raises nothing. Locks by A, A and B raise one
  // event, and one unlock each by A and B frees the type.
  if (reasons.insert(reason).second && reasons.size() == 1) AdTypeBlocked.Raise(adType);
}

void AdvertisingBlockerManager::UnlockAd(AdType adType, const std::string& reason) {
  std::set<std::string>& reasons = _reasons[adType];
  // Unlocking with a reason that holds no lock erases nothing, so no event is raised for a type
  // that was already free.
  if (reasons.erase(reason) && reasons.empty()) AdTypeUnblocked.Raise(adType);
}

void AdvertisingBlockerManager::LockAllAdTypes(const std::string& reason) {
  for (AdType type : EachAdType) LockAd(type, reason);
}

void AdvertisingBlockerManager::UnlockAllAdTypes(const std::string& reason) {
  for (AdType type : EachAdType) UnlockAd(type, reason);
}
