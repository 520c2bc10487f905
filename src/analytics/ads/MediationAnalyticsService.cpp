/*
 * Distributes the notices of the advertising module to the registered listeners and logs most of
 * them on the way. Listeners are kept in three lists: one per advert type for the steps of
 * adverts, one for replacements, and one for mediation starts, which serves bids too. The public
 * methods name a listener method by a member pointer, and the Forward overload that fits its type
 * writes the log line and then calls the listeners in the order they were added. A listener hears
 * only what comes after its registration.
 */
#include "analytics/ads/MediationAnalyticsService.h"

#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

namespace {

// Returns false only when the pointer is already in the list. A null is not stored, yet the answer
// is true, so a false answer also means that the pointer is not null. Equality is that of
// pointers: two separate objects of one class are both added.
template <class T>
bool AddOnce(std::vector<std::shared_ptr<T>>& all, const std::shared_ptr<T>& one) {
  if (std::ranges::count(all, one)) return false;
  if (one) all.push_back(one);
  return true;
}

}  // namespace

void MediationAnalyticsService::AddAnalyticsAds(std::shared_ptr<IMediationAdsAnalytics> analytics, AdType adType) {
  // Refuses an object that is itself a mediation analytics service. Were this service added to its
  // own list, a notice would be forwarded to itself without end. A null passes the cast as null
  // and is then dropped by AddOnce.
  if (!dynamic_cast<IMediationAnalyticsService*>(analytics.get())) AddOnce(_analyticsAdsByAdType[adType], analytics);
}

void MediationAnalyticsService::AddAdReplaceAnalytics(std::shared_ptr<IAdReplaceAnalytics> analytics) {
  // Past this line the pointer is known to be in the list already and so not null, which makes the
  // dereference below valid.
  if (AddOnce(_analyticsAdReplace, analytics)) return;
  // Taking a reference first lets typeid give the object's actual class, not the interface, so the
  // log names the listener that was added twice.
  const IAdReplaceAnalytics& present = *analytics;
  Tessaro::Logger().LogInfo(
      format("[MediationAnalyticsService]: AddAdReplaceAnalytics: {} already present", NameOfType(typeid(present))));
}

void MediationAnalyticsService::AddMediationInitializationAnalytics(
    std::shared_ptr<IMediationInitializationAnalytics> analytics) {
  // The result is ignored, so a repeated listener is dropped without a log line, unlike in
  // AddAdReplaceAnalytics. To hear of bids the object needs no further registration.
  AddOnce(_analyticsAdMediations, analytics);
}

// --- the steps of an advert ---
void MediationAnalyticsService::Forward(const char* operation,
                                        void (IMediationAdsAnalytics::*notice)(const AdActionParams&),
                                        const AdActionParams& ad) {
  // A null operation means that the notice is passed on without a log line.
  if (operation)
    Tessaro::Logger().LogInfo([&] {
      // The text is built inside a lambda, so the logger decides when to run it. The lambda
      // captures by reference and must not outlive this call.
      return format("MediationAnalyticsService: {}: Mediation: {}, AdType: {}", operation, ad.MediationName,
                    EnumerationsUtility::GetName(ad.AdType));
    });
  // The call through the member pointer is virtual, so the listener's own override runs. A
  // listener must not register another for the same type from within its notice, since growing the
  // list would invalidate this loop's iterators.
  for (const auto& each : _analyticsAdsByAdType[ad.AdType]) (*each.*notice)(ad);
}

void MediationAnalyticsService::SendAdRequested(const AdActionParams& ad) {
  // The pointer names the interface's method, but the call lands in the listener's override. This
  // line and those like it must name the same step twice, once for the log and once for the call;
  // the compiler does not notice a mismatch, as the steps share one signature.
  Forward("SendAdRequested", &IMediationAdsAnalytics::SendAdRequested, ad);
}

void MediationAnalyticsService::SendAdLoaded(const AdActionParams& ad) {
  Forward("SendAdLoaded", &IMediationAdsAnalytics::SendAdLoaded, ad);
}

void MediationAnalyticsService::SendAdLoadFailed(const AdActionParams& ad) {
  Forward("SendAdLoadFailed", &IMediationAdsAnalytics::SendAdLoadFailed, ad);
}

void MediationAnalyticsService::SendAdTryShow(const AdActionParams& ad) {
  Forward("SendAdTryShow", &IMediationAdsAnalytics::SendAdTryShow, ad);
}

void MediationAnalyticsService::SendAdShow(const AdActionParams& ad) {
  Forward("SendAdShow", &IMediationAdsAnalytics::SendAdShow, ad);
}

void MediationAnalyticsService::SendAdShowFailed(const AdActionParams& ad) {
  Forward("SendAdShowFailed", &IMediationAdsAnalytics::SendAdShowFailed, ad);
}

void MediationAnalyticsService::SendAdFullyWatched(const AdActionParams& ad) {
  Forward("SendAdFullyWatched", &IMediationAdsAnalytics::SendAdFullyWatched, ad);
}

void MediationAnalyticsService::SendAdClosed(const AdActionParams& ad) {
  Forward("SendAdClosed", &IMediationAdsAnalytics::SendAdClosed, ad);
}

void MediationAnalyticsService::SendAdClicked(const AdActionParams& ad) {
  Forward("SendAdClicked", &IMediationAdsAnalytics::SendAdClicked, ad);
}

void MediationAnalyticsService::SendAdImpressionReceived(const AdActionParams& ad) {
  Forward("SendAdImpressionReceived", &IMediationAdsAnalytics::SendAdImpressionReceived, ad);
}

void MediationAnalyticsService::SendAdTryDestroy(const AdActionParams& ad) {
  // The three notices about destroying an advert pass null for the name and so leave no trace in
  // the log.
  Forward(nullptr, &IMediationAdsAnalytics::SendAdTryDestroy, ad);
}

void MediationAnalyticsService::SendAdDestroy(const AdActionParams& ad) {
  Forward(nullptr, &IMediationAdsAnalytics::SendAdDestroy, ad);
}

void MediationAnalyticsService::SendAdDestroyFailed(const AdActionParams& ad) {
  Forward(nullptr, &IMediationAdsAnalytics::SendAdDestroyFailed, ad);
}

void MediationAnalyticsService::SendAdReplaced(const AdReplacementData& data) {
  Tessaro::Logger().LogInfo([&] {
    return format(
        "MediationAnalyticsService: SendAdReplaced: {} -> {} ({})", EnumerationsUtility::GetName(data.OriginalAdType),
        EnumerationsUtility::GetName(data.ReplacementAdType), EnumerationsUtility::GetName(data.ReplacementType));
  });
  // Replacements are not sorted by advert type, since two types are involved: all listeners in
  // this list get the notice and can look at both in the data.
  for (const auto& each : _analyticsAdReplace) each->SendAdReplaced(data);
}

// --- the start of a mediation service ---
void MediationAnalyticsService::Forward(const char* operation,
                                        void (IMediationInitializationAnalytics::*notice)(const std::string&,
                                                                                          const std::string&),
                                        const std::string& name, const std::string& version) {
  // Here the text is built at once and handed over as a string, not as a lambda.
  Tessaro::Logger().LogInfo(format("MediationAnalyticsService: {}: {}, {}", operation, name, version));
  // Starts concern a whole mediation service, so there is no advert type to choose by and the full
  // list is called.
  for (const auto& each : _analyticsAdMediations) (*each.*notice)(name, version);
}

void MediationAnalyticsService::SendMediationInit(const std::string& name, const std::string& version) {
  Forward("SendMediationInit", &IMediationInitializationAnalytics::SendMediationInit, name, version);
}

void MediationAnalyticsService::SendMediationInitSuccess(const std::string& name, const std::string& version) {
  Forward("SendMediationInitSuccess", &IMediationInitializationAnalytics::SendMediationInitSuccess, name, version);
}

void MediationAnalyticsService::SendMediationInitFail(const std::string& name, const std::string& version) {
  Forward("SendMediationInitFail", &IMediationInitializationAnalytics::SendMediationInitFail, name, version);
}

// --- bids ---
void MediationAnalyticsService::Forward(const char* operation,
                                        void (ICustomAdapterAnalytics::*notice)(const CustomAdapterRequestAdData&),
                                        const CustomAdapterRequestAdData& request) {
  // The request's advert type goes into the log but does not select listeners, unlike for the
  // steps of an advert.
  Tessaro::Logger().LogInfo([&] {
    return format("MediationAnalyticsService: {}: Mediation: {}, Adapter: {}, AdType: {}", operation, request.Mediation,
                  request.Adapter, EnumerationsUtility::GetName(request.AdType));
  });
  // Bids use the list of the start listeners. The cast asks each object whether it implements the
  // bid interface as well; those that don't are skipped and still get the start notices.
  for (const auto& each : _analyticsAdMediations)
    if (auto* adapters = dynamic_cast<ICustomAdapterAnalytics*>(each.get())) (adapters->*notice)(request);
}

void MediationAnalyticsService::SendCustomAdapterAdRequestStart(const CustomAdapterRequestAdData& request) {
  // The type of the member pointer selects the overload of Forward that takes a bid request.
  Forward("SendCustomAdapterAdRequestStart", &ICustomAdapterAnalytics::SendCustomAdapterAdRequestStart, request);
}

void MediationAnalyticsService::SendCustomAdapterAdRequestSuccess(const CustomAdapterRequestAdData& request) {
  Forward("SendCustomAdapterAdRequestSuccess", &ICustomAdapterAnalytics::SendCustomAdapterAdRequestSuccess, request);
}

void MediationAnalyticsService::SendCustomAdapterAdRequestFail(const CustomAdapterRequestAdData& request) {
  Forward("SendCustomAdapterAdRequestFail", &ICustomAdapterAnalytics::SendCustomAdapterAdRequestFail, request);
}

void MediationAnalyticsService::SendCustomAdapterAdRequestTimeout(const CustomAdapterRequestAdData& request) {
  Forward("SendCustomAdapterAdRequestTimeout", &ICustomAdapterAnalytics::SendCustomAdapterAdRequestTimeout, request);
}
