/*
 * Turns notices about adverts into calls of the AppsFlyer SDK and lines in the event log. Revenue
 * goes through the analytics service if that can take it, else straight to the SDK. Impressions
 * and clicks of the publisher's own adverts go straight to the SDK, with texts built from the same
 * creative fields. A click also needs a listener component, which is looked up when first wanted
 * and then kept.
 */
#include "analytics/appsflyer/AppsFlyerAdsAnalytics.h"

#include "Version.h"
#include "analytics/appsflyer/AppsFlyerListener.h"
#include "analytics/appsflyer/IAppsFlyerAnalytics.h"
#include "analytics/deeplinks/Uri.h"
#include "engine/device/Device.h"

using Texts = IAppsFlyerSdk::Texts;

namespace {

constexpr const char *ServiceName = "AppsFlyer", *LogName = "AppsFlyerMediationAdsAnalytics";

// Only "AppLovin" has a network of its own here. "Editor" becomes Custom silently, any other name
// becomes Custom with an error in the log, so the revenue is sent in each case.
MediationNetwork NetworkOf(const std::string& mediationName) {
  if (mediationName == "AppLovin") return MediationNetwork::ApplovinMax;
  if (mediationName != "Editor") Tessaro::Logger().LogError(format("Not supported mediation: {}.", mediationName));
  return MediationNetwork::Custom;
}

// An advert without promotion data gives a default record, so the callers need no test for it.
CrossPromoAdActionParams PromotionOf(const AdActionParams& ad) {
  return ad.CrossPromo.value_or(CrossPromoAdActionParams());
}

Texts CreativeOf(const AdActionParams& ad) {
  return {{"af_adset", ad.AdTypeName()}, {"af_ad", PromotionOf(ad).CreativeName}, {"af_ad_id", ad.CreativeId}};
}

// std::exchange hands out the old separator and leaves '&' behind: af_adset=X and af_ad=Y give
// "?af_adset=X&af_ad=Y" after the app id. Only the values are escaped, so a key must already be
// fit for a link.
std::string PromotionLink(const std::string& appId, const Texts& parameters) {
  std::string link = AppsFlyerSettings::Instance().PromotionLinkBase + Uri::Escape(appId);
  char separator = '?';
  for (const auto& [key, value] : parameters)
    link += format("{}{}={}", std::exchange(separator, '&'), key, Uri::Escape(value.Text()));
  return link;
}

}  // namespace

// --- adverts of the mediation ---
AppsFlyerMediationAdsAnalytics::AppsFlyerMediationAdsAnalytics(IAnalytics& analytics)
    : AdMilestoneAnalytics(analytics, LogName) {}

void AppsFlyerMediationAdsAnalytics::SendAdImpressionReceived(const AdActionParams& ad) {
  const AdRevenueData revenue{ad.AdNetworkName, NetworkOf(ad.MediationName), "USD", ad.Revenue()};
  // The reference is only known as IAnalytics, so the cast finds out at run time whether the
  // service takes revenue. If not, the SDK gets the same record with no additional data.
  if (auto* service = dynamic_cast<IAppsFlyerAnalytics*>(&Analytics)) {
    service->SendAdRevenue(revenue);
  } else {
    Tessaro::Logger().LogWarning(
        "AppsFlyerMediationAdsAnalytics has analytics reference that do not inherits IAppsFlyerAnalytics, "
        "fallback to AppsFlyer sdk direct usage.");
    IAppsFlyerSdk::DefaultInstance().LogAdRevenue(revenue, {});
  }
  Tessaro::Logger().LogEvent(
      ServiceName, format("Revenue: Format: {}, Mediation: {}, AdNetwork: {}, Revenue: {}",
                          EnumerationsUtility::GetName(ad.AdType), ad.MediationName, ad.AdNetworkName, ad.Revenue()));
}

AppsFlyerNewRewardedAdsAnalytics::AppsFlyerNewRewardedAdsAnalytics(IAnalytics& analytics)
    : AdMilestoneAnalytics(analytics, LogName) {}

// The base method is not called, so this override alone decides what a finished video sends. Types
// that give no reward are dropped silently, and an unexpected one ends in a warning. The lifetime
// count serves twice: it is tested by IsShouldNotify and sent as the value, so the fifth video, if
// let through, sends 5.
void AppsFlyerNewRewardedAdsAnalytics::SendAdFullyWatched(const AdActionParams& ad) {
  if (ad.AdType == AdType::None || ad.AdType == AdType::Interstitial || ad.AdType == AdType::Banner) return;
  if (ad.AdType != AdType::RewardedVideo) return WarnOf(ad.AdType);
  if (IsShouldNotify(ad.ShowInLifetimeCount, ad.AdType))
    SendRewardEvent("af_ad_reward", engine::Value::Members{{"af_rewarded_count", ad.ShowInLifetimeCount}});
}

// The settings are asked again on each call and only for rewarded videos; for another type the
// first test already ends it.
bool AppsFlyerNewRewardedAdsAnalytics::IsShouldNotify(int counter, AdType adType) const {
  return adType == AdType::RewardedVideo &&
         AppsFlyerAnalyticsOverridesSettings::Instance().CurrentNewRewardEventSettings().IsShouldNotify(counter);
}

// --- the publisher's own adverts ---
void AppsFlyerCrossPromoAdsAnalytics::SendAdImpressionReceived(const AdActionParams& ad) {
  const CrossPromoAdActionParams promotion = PromotionOf(ad);
  Texts parameters = CreativeOf(ad);
  parameters.emplace_back("af_siteid", ProgramName);
  IAppsFlyerSdk::DefaultInstance().RecordCrossPromoteImpression(promotion.PlatformAppId, promotion.CampaignName,
                                                                parameters);
  // The SDK has had the app id and the campaign as arguments of their own. They join the texts
  // only now, for the log; put in before the call, they would be handed over twice.
  parameters.insert(parameters.begin(),
                    {{"af_appid", promotion.PlatformAppId}, {"af_campaign", promotion.CampaignName}});
  Tessaro::Logger().LogEvent(ServiceName, "af_cross_promotion_impression", parameters);
}

void AppsFlyerCrossPromoClickProcessor::OnClick(const AdActionParams& ad) {
  const CrossPromoAdActionParams promotion = PromotionOf(ad);
  Texts parameters = CreativeOf(ad);
  // Unlike in the impression, the campaign is put among the texts before the call, because
  // PromotionLink below builds its query from them. The app id is left out, being part of the
  // link's path.
  parameters.emplace_back("af_campaign", promotion.CampaignName);
  parameters.emplace_back("af_siteid", ProgramName);
  IAppsFlyerSdk::DefaultInstance().AttributeAndOpenStore(promotion.PlatformAppId, promotion.CampaignName, parameters,
                                                         Listener());
  if (engine::Device::Reach() == engine::NetworkReach::None)
    engine::Device::OpenUrl(PromotionLink(promotion.PlatformAppId, parameters));
  Tessaro::Logger().LogEvent(ServiceName, "af_cross_promotion", parameters);
}

// Finds the listener's component once and keeps it. With no listener bound nothing is kept, so the
// next click looks again, and OnClick passes the null on to the SDK.
Component* AppsFlyerCrossPromoClickProcessor::Listener() {
  if (_listener) return _listener.Get();
  auto* listener = Tessaro::ServiceLocator().Resolve<IAppsFlyerListener>();
  if (!listener) return nullptr;
  // The handler captures nothing and has no owner, so it may outlive this processor.
  listener->CrossPromoLinkGenerated.Add(
      nullptr, [](const std::string& link) { Tessaro::Logger().LogInfo("CrossPromo link: " + link); });
  _listener = listener->SceneComponent();
  return _listener.Get();
}
