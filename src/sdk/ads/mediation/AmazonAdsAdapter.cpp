/*
 * Asks Amazon for a bid ahead of a load and passes the outcome to the mediation SDK as an extra
 * parameter of the ad unit. RequestBid picks the slot and starts Request as a routine, whose
 * handle stays in _requests by type. AppLovinSource::Load calls RequestBid and then polls
 * IsRequesting, so the outcome is in place before the load that should carry it. An answer, an
 * error and a timeout are each told to the analytics.
 */
#include "sdk/ads/mediation/AmazonAdsAdapter.h"

#include "analytics/ads/IMediationAnalyticsService.h"
#include "sdk/ads/mediation/MediationSettings.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

void AmazonAdsAdapter::Initialize() {
  Tessaro::Logger().LogInfo("AmazonAdsAdapter: Initializing started.");
  bool initialized =
      IAmazonAds::DefaultInstance().Initialize({.AppId = AmazonSettings::Instance().AppId.CurrentPlatformValue(),
                                                .AdNetwork = "AppLovin",
                                                .Logging = LoggingSettings::Instance().IsExternalSdkInfoLogEnabled(),
                                                .UseGeoLocation = true,
                                                .MraidPolicy = "Custom",
                                                .MraidVersions = {"1.0", "2.0", "3.0"}});
  Tessaro::Logger().LogInfo(format("AmazonAdsAdapter: Amazon is initialized: {}", initialized));
}

bool AmazonAdsAdapter::IsRequesting(AdType type) const {
  auto found = _requests.find(type);
  // A finished routine leaves its handle in the map, so being found isn't enough: it must still be
  // running.
  return found != _requests.end() && found->second.Running();
}

void AmazonAdsAdapter::RequestBid(AdType type, const std::string& adUnitId) {
  if (IsRequesting(type)) return;
  const AmazonSettings& settings = AmazonSettings::Instance();
  // An interstitial takes the video slot when this platform has one configured and the static slot
  // otherwise.
  const bool video = !settings.InterVideoSlotId.CurrentPlatformValue().empty();
  const PlatformSpecificStringSetting* slot = nullptr;
  if (type == AdType::RewardedVideo) slot = &settings.RewardSlotId;
  if (type == AdType::Interstitial) slot = video ? &settings.InterVideoSlotId : &settings.InterStaticSlotId;
  if (type == AdType::Banner) slot = &settings.BannerSlotId;
  if (!slot)
    return Tessaro::Logger().LogError("AmazonAdsAdapter: Unsupported AdType: " + EnumerationsUtility::GetName(type));

  CustomAdapterRequestAdData request;
  request.Mediation = "AppLovin";
  request.Adapter = "Amazon Ad Marketplace";
  request.AdType = type;
  request.AdUnitId = adUnitId;
  // Addresses are compared here, not slot ids, so the chosen setting alone decides the kind: an
  // interstitial with a video slot gives Video, a banner gives Static.
  const char* kind = slot == &settings.RewardSlotId || slot == &settings.InterVideoSlotId ? "Video" : "Static";
  _requests[type] = Tessaro::ServiceLocator().Resolve<IRoutineRunner>()->Run(
      Request(std::move(request), slot->CurrentPlatformValue(), kind));
}

// The parameters are taken by value because the routine runs on after RequestBid has returned and
// its locals are gone.
Routine AmazonAdsAdapter::Request(CustomAdapterRequestAdData request, std::string slotId, std::string slotKind) {
  auto* analytics = Tessaro::ServiceLocator().Resolve<IMediationAnalyticsService>();
  if (analytics) analytics->SendCustomAdapterAdRequestStart(request);
  const double start = Clock::Live();
  auto answer = std::make_shared<std::optional<IAmazonAds::Bid>>();  // it may come when this has given up
  IAmazonAds::DefaultInstance().RequestBid(slotId, slotKind, [answer](const IAmazonAds::Bid& bid) { *answer = bid; });
  const std::function<bool()> answered = [answer] { return answer->has_value(); };
  co_await RoutineUtility::WaitWhile(BidTimeout, answered);
  request.Time = float(Clock::Live() - start);

  const std::optional<IAmazonAds::Bid>& bid = *answer;
  IMaxSdk& max = IMaxSdk::DefaultInstance();
  // Still empty after the wait means a timeout, and then neither parameter is set for this
  // request.
  if (!bid) {
    if (analytics) analytics->SendCustomAdapterAdRequestTimeout(request);
  } else if (bid->Error) {
    request.ErrorCode = bid->Error->Code;
    request.ErrorMessage = bid->Error->Message;
    max.SetAdExtraParameter(request.AdUnitId, "amazon_ad_error", request.ErrorMessage);
    if (analytics) analytics->SendCustomAdapterAdRequestFail(request);
  } else {
    max.SetAdExtraParameter(request.AdUnitId, "amazon_ad_response", bid->Response);
    if (analytics) analytics->SendCustomAdapterAdRequestSuccess(request);
  }
}
