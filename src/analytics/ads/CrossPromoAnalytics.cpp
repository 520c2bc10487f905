/*
 * Passes the notices about cross-promotion adverts on to the listeners registered for the advert's
 * type, and words the events of one such listener, the banner's. A notice enters the service,
 * which looks up the list under ad.AdType and calls the listeners in the order they were added.
 * The banner listener turns the call into an event name with properties and keeps a running count
 * per event name, which lasts as long as the object does.
 */
#include "analytics/ads/CrossPromoAnalytics.h"

using Members = engine::Value::Members;
using Banner = AbstractCrossPromoBannerAdsAnalyticsWithCounters;

void CrossPromoAnalyticsService::AddAnalyticsAds(std::shared_ptr<ICrossPromoAdsAnalytics> analytics, AdType adType) {
  auto& all = _analyticsAdsByAdType[adType];
  // Null and repeated pointers are dropped silently. The check covers one advert type, so the same
  // object may be registered again under another.
  if (analytics && !std::ranges::count(all, analytics)) all.push_back(std::move(analytics));
}

void CrossPromoAnalyticsService::SendAdVisibilityChanged(const AdActionParams& ad, bool visible) {
  // For a type without listeners the lookup creates an empty list, and the loop does nothing.
  for (const auto& each : _analyticsAdsByAdType[ad.AdType]) each->SendAdVisibilityChanged(ad, visible);
}

void CrossPromoAnalyticsService::SendAdClicked(const AdActionParams& ad) {
  for (const auto& each : _analyticsAdsByAdType[ad.AdType]) each->SendAdClicked(ad);
  // Resolve may give null when no processor is bound; the click is then reported and nothing more
  // happens.
  if (auto* processor = Tessaro::ServiceLocator().Resolve<ICrossPromoClickProcessor>()) processor->OnClick(ad);
}

void CrossPromoAnalyticsService::SendAdShow(const AdActionParams& ad) {
  for (const auto& each : _analyticsAdsByAdType[ad.AdType]) each->SendAdShow(ad);
}

void CrossPromoAnalyticsService::SendAdImpressionReceived(const AdActionParams& ad) {
  for (const auto& each : _analyticsAdsByAdType[ad.AdType]) each->SendAdImpressionReceived(ad);
}

void CrossPromoAnalyticsService::SendAdClosed(const AdActionParams& ad) {
  for (const auto& each : _analyticsAdsByAdType[ad.AdType]) each->SendAdClosed(ad);
}

void CrossPromoAnalyticsService::SendAdShowFailed(const AdActionParams& ad) {
  // The listener's method has another name here: a failed show arrives as SendAdPlayError.
  for (const auto& each : _analyticsAdsByAdType[ad.AdType]) each->SendAdPlayError(ad);
}

void CrossPromoAnalyticsService::SendAdLoadingTimeout(const AdActionParams& ad, float seconds) {
  for (const auto& each : _analyticsAdsByAdType[ad.AdType]) each->SendAdLoadingTimeout(ad, seconds);
}

// --- banners ---
void Banner::SendAdVisibilityChanged(const AdActionParams& ad, bool visible) {
  Send("ad_banner_visible", Members{{"visible", visible ? "on" : "off"}, {"placement", ad.Placement}});
}

void Banner::SendAdClicked(const AdActionParams& ad) {
  const std::string name = "ad_banner_click";
  Send(name, Members{{"med", ad.MediationName}, {"num", ++_counts[name]}, {"placement", ad.Placement}});
}

void Banner::SendAdPlayError(const AdActionParams& ad) {
  SendCounted("ad_banner_show_error_cp", ad, {{"error", ad.ErrorMessage}, {"retry", ad.RetryCount}});
}

void Banner::SendAdLoadingTimeout(const AdActionParams& ad, float seconds) {
  // Shares its event name, and so its count, with SendAdPlayError: a play error followed by a
  // timeout gives "num" 1 and then 2. The "timeout" property tells them apart.
  SendCounted("ad_banner_show_error_cp", ad, {{"retry", ad.RetryCount}, {"timeout", seconds}});
}

void Banner::SendCounted(const std::string& eventName, const AdActionParams& ad, const Members& more) {
  // The count goes up before the event is sent, and the caller's own properties follow the three
  // common ones.
  Members properties{{"num", ++_counts[eventName]}, {"creative_id", ad.CreativeId}, {"source", ad.AdNetworkName}};
  properties.insert(properties.end(), more.begin(), more.end());
  Send(eventName, std::move(properties));
}
