/*
 * Turns notices about adverts, mediation starts and bids into named events with properties. An
 * advert's notice goes through SendStep, directly or by way of SendPlaced or SendVisible; there
 * CreateParameters lays down the common properties, the step's own are added, and the name is put
 * together from the advert type and the step. Bids take a similar path through SendBid, while
 * mediation starts have fixed names and go out through SendForced. No counts are kept here: the
 * numbers come from the notice itself.
 */
#include "analytics/ads/MediationAdsAnalytics.h"

#include "sdk/data/ValueUtility.h"
#include "sdk/platform/SoundUtility.h"

using Members = engine::Value::Members;
using Counted = AbstractMediationAdsAnalyticsWithCounters;
using Starts = AbstractMediationInitializationAnalytics;

namespace {

// Gives the middle part of an event name, as "inter" in "ad_inter_show". Types other than the
// three listed share "unknown", so their events can't be told apart by name.
const char* NamePart(AdType adType) {
  switch (adType) {
    case AdType::RewardedVideo: return "reward";
    case AdType::Interstitial: return "inter";
    case AdType::Banner: return "banner";
    default: return "unknown";
  }
}

void SetAll(EventProperties& properties, const Members& more) {
  for (const auto& [key, value] : more) properties.Set(key, value);
}

// The time is sent as text and not as a number: 1.5 seconds becomes "1.5".
std::string TimeOf(const CustomAdapterRequestAdData& request) { return format("{}", request.Time); }

}  // namespace

// --- every step ---
EventProperties Counted::CreateParameters(const AdActionParams& ad, Including including) const {
  EventProperties properties = Members{{MediationParameter, ad.MediationName}};
  // The impression parameters hang on the optional Mediation object. Without it the event still
  // goes out, with the mediation's name as its only common property.
  if (including == Including::ImpressionData && ad.Mediation) SetAll(properties, ad.Mediation->ImpressionParameters);
  if (including == Including::AdNetwork) properties.Set(AdNetworkParameter, ad.AdNetworkName);
  return properties;
}

void Counted::SendStep(std::string_view step, const AdActionParams& ad, Including including,
                       const Members& more) const {
  EventProperties properties = CreateParameters(ad, including);
  SetAll(properties, more);
  // The name uses the type this object was built for, not ad.AdType. For a rewarded video the step
  // "show" gives "ad_reward_show", and "response_error" gives "ad_reward_response_error".
  Send(format("ad_{}_{}", NamePart(_adType), step), std::move(properties));
}

void Counted::SendPlaced(std::string_view step, const AdActionParams& ad) const {
  SendStep(step, ad, Including::AdNetwork,
           {{NumberParameter, ad.ShowInSessionCount},
            {PlacementParameter, ad.Placement},
            {CreativeIdParameter, ad.CreativeId}});
}

void Counted::SendAdRequested(const AdActionParams& ad) {
  // Asks for no ad network: the request event carries the ad unit, the show count and the retry
  // count instead.
  SendStep(
      "request", ad, Including::Nothing,
      {{AdUnitIdParameter, ad.AdUnitId()}, {NumberParameter, ad.ShowInSessionCount}, {RetryParameter, ad.RetryCount}});
}

void Counted::SendAdLoaded(const AdActionParams& ad) {
  // A loaded advert is where the revenue is reported, next to the network and creative that won.
  SendStep("response", ad, Including::AdNetwork,
           {{AdUnitIdParameter, ad.AdUnitId()},
            {NumberParameter, ad.ShowInSessionCount},
            {RetryParameter, ad.RetryCount},
            {RevenueParameter, ad.Revenue()},
            {CreativeIdParameter, ad.CreativeId}});
}

void Counted::SendAdLoadFailed(const AdActionParams& ad) {
  // Leaves out network, creative and revenue, which the successful response has, and puts the
  // error's code and text in their place.
  SendStep("response_error", ad, Including::Nothing,
           {{AdUnitIdParameter, ad.AdUnitId()},
            {NumberParameter, ad.ShowInSessionCount},
            {RetryParameter, ad.RetryCount},
            {ErrorCodeParameter, ad.ErrorCode},
            {ErrorMessageParameter, ad.ErrorMessage}});
}

void Counted::SendAdTryShow(const AdActionParams& ad) {
  // Much like SendPlaced, but volume and mute state are added. Both are read from the device at
  // this moment and not taken from the notice, so call this when the show is attempted.
  SendStep("try_show", ad, Including::AdNetwork,
           {{NumberParameter, ad.ShowInSessionCount},
            {PlacementParameter, ad.Placement},
            {CreativeIdParameter, ad.CreativeId},
            {DeviceVolumeParameter, ValueUtility::ToStringInvariant(SoundUtility::Volume(), 2)},
            {DeviceIsMutedParameter, SoundUtility::IsMuted()}});
}

void Counted::SendAdShowFailed(const AdActionParams& ad) {
  // Keeps placement and creative beside the error, so that a failure can be traced to the advert
  // that was to be shown.
  SendStep("show_error", ad, Including::AdNetwork,
           {{NumberParameter, ad.ShowInSessionCount},
            {PlacementParameter, ad.Placement},
            {ErrorCodeParameter, ad.ErrorCode},
            {ErrorMessageParameter, ad.ErrorMessage},
            {CreativeIdParameter, ad.CreativeId}});
}

void Counted::SendAdImpressionReceived(const AdActionParams& ad) {
  // The one step here that asks for ImpressionData; the ad network's name is therefore not added
  // under its own key by CreateParameters.
  SendStep("ilrd", ad, Including::ImpressionData,
           {{NumberParameter, ad.ShowInSessionCount}, {CreativeIdParameter, ad.CreativeId}});
}

void AbstractMediationBannerAdsAnalyticsWithCounters::SendAdLoaded(const AdActionParams& ad) {
  // The banner's version leaves out the ad unit and the revenue that the general one sends.
  SendStep("response", ad, Including::AdNetwork,
           {{NumberParameter, ad.ShowInSessionCount},
            {RetryParameter, ad.RetryCount},
            {CreativeIdParameter, ad.CreativeId}});
}

void AbstractMediationBannerAdsAnalyticsWithCounters::SendVisible(const AdActionParams& ad, const char* state) const {
  // Showing and closing a banner make the same event, "ad_banner_visible", and differ in its
  // "visible" value, "on" or "off". It has no count.
  SendStep("visible", ad, Including::Nothing, {{"visible", state}, {PlacementParameter, ad.Placement}});
}

// --- starts and bids ---
void Starts::SendMediationInit(const std::string& name, const std::string& version) {
  // The three start events go through SendForced, unlike the adverts and bids, which use Send.
  // Keep them alike, so that an attempt and its outcome are sent the same way.
  SendForced("med_sdk_init", Members{{"med", name}, {"ver", version}});
}

void Starts::SendMediationInitSuccess(const std::string& name, const std::string& version) {
  SendForced("med_sdk_init_success", Members{{"med", name}, {"ver", version}});
}

void Starts::SendMediationInitFail(const std::string& name, const std::string& version) {
  SendForced("med_sdk_init_error", Members{{"med", name}, {"ver", version}});
}

void Starts::SendCustomAdapterAdRequestStart(const CustomAdapterRequestAdData& request) {
  SendBid("request", request, {});
}

void Starts::SendCustomAdapterAdRequestSuccess(const CustomAdapterRequestAdData& request) {
  SendBid("response", request, {{"time", TimeOf(request)}});
}

void Starts::SendCustomAdapterAdRequestFail(const CustomAdapterRequestAdData& request) {
  SendBid("response_error", request,
          {{"errcode", request.ErrorCode}, {"errtext", request.ErrorMessage}, {"time", TimeOf(request)}});
}

void Starts::SendCustomAdapterAdRequestTimeout(const CustomAdapterRequestAdData& request) {
  SendBid("response_timeout", request, {{"time", TimeOf(request)}});
}

void Starts::SendBid(std::string_view step, const CustomAdapterRequestAdData& request, const Members& outcome) const {
  // The properties are set in a fixed order: mediation and adapter, then the outcome, then the
  // request's own Data, and last the ad unit, which is left out when empty. A timed-out
  // interstitial bid is named "custom_ad_inter_response_timeout".
  EventProperties properties = Members{{"med", request.Mediation}, {"adapter", request.Adapter}};
  SetAll(properties, outcome);
  SetAll(properties, request.Data);
  if (!request.AdUnitId.empty()) properties.Set("adUnitId", request.AdUnitId);
  Send(format("custom_ad_{}_{}", NamePart(request.AdType), step), std::move(properties));
}
