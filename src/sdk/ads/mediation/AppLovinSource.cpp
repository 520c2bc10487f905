/*
 * Holds what the rewarded, interstitial and banner sources have in common: listeners, the loading
 * routine and the building of event parameters. Initialize stores the context, registers the
 * listeners and starts the first load. Load collects bids from the custom adapters, raises the
 * request event and calls RequestAd, which the derived sources implement; the answers come back to
 * the callbacks added in Subscribe.
 */
#include "sdk/ads/mediation/AppLovinSource.h"

#include "sdk/ads/mediation/AmazonAdsAdapter.h"
#include "sdk/ads/mediation/AppLovinHelper.h"
#include "sdk/ads/mediation/MediationSettings.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

void AppLovinSource::Initialize(Context context) {
  // The context and the unit id come first because Subscribe and the load rely on them, and LoadAd
  // comes last so that its answer finds the listeners in place.
  _context = std::move(context);
  _adUnitId = AppLovinSdkSettings::Instance().AdUnitId(AdType());
  IMaxSdk::Callbacks& callbacks = Max().CallbacksOf(AdType());
  auto onlyLog = [this](Event<const MaxAdInfo&>& event, const char* name) {
    event.Add(nullptr, [this, name](const MaxAdInfo& info) {
      LogInfo(format("{}. adUnitId: {}; creativeId: {}", name, info.AdUnitId, info.CreativeId));
    });
  };
  onlyLog(callbacks.ReviewCreativeId, "OnAdReviewCreativeIdGeneratedEvent");
  onlyLog(callbacks.ExpiredAdReloaded, "OnExpiredAdReloadedEvent");
  onlyLog(callbacks.Expanded, "OnAdExpandedEvent");
  onlyLog(callbacks.Collapsed, "OnAdCollapsedEvent");
  callbacks.Clicked.Add(nullptr, [this](const MaxAdInfo& info) { Events.Invoke_OnAdClick(ParamsOf(info)); });
  Subscribe(callbacks);
  LoadAd();
}

// --- loading ---
void AppLovinSource::StartLoadingAd() {
  AdsLoader::StartLoadingAd();
  // Stops a load that still waits for bids, so that two of them can't both reach RequestAd.
  StopLoading();
  _load = Runner().Run(Load());
}

void AppLovinSource::StopLoading() { Runner().Stop(_load); }

Routine AppLovinSource::Load() {
  // The adapters are all asked before the first wait, so the waits overlap: two that take 3
  // seconds each hold the load for about 3 seconds, not 6.
  for (ICustomAdapter* adapter : _context.CustomAdapters) adapter->RequestBid(AdType(), _adUnitId);
  for (ICustomAdapter* adapter : _context.CustomAdapters)
    while (adapter->IsRequesting(AdType())) co_await NextFrame();
  Events.Invoke_OnAdRequested(ParamsOf({}));
  RequestAd();
}

void AppLovinSource::NoteLoaded(const MaxAdInfo& info) {
  LogInfo(format("OnAdLoadedEvent. adUnitId: {}; adInfo: {} of {} for {}; adWaterfall: {}", _adUnitId, info.CreativeId,
                 info.NetworkName, info.Revenue, info.WaterfallName));
  _context.AbTestHandler->OnAdLoaded(info);
}

void AppLovinSource::NoteLoadFailed(const MaxErrorInfo& error) {
  LogInfo(format("OnAdLoadFailedEvent. adUnitId: {}; errorInfo: {} {}", _adUnitId, error.Code, error.Message));
}

void AppLovinSource::LogInfo(std::string_view text) const {
  Tessaro::Logger().LogInfo([&] { return format("[{}] {}", SourceName(), text); });
}

// --- parameters ---
AdActionParams AppLovinSource::ParamsOf(const MaxAdInfo& info) const {
  AdActionParams ad = BuildParams();
  ad.AdNetworkName = info.NetworkName;
  ad.CreativeId = info.CreativeId;
  // The unit comes from _adUnitId and not from info, so it is filled in even for ParamsOf({}).
  ad.Mediation = {_adUnitId, info.AdFormat, Max().GetSdkConfiguration().CountryCode, info.Revenue, {}};
  return ad;
}

// The codes aren't only the SDK's own: a failed destroy passes 0, and a show that didn't open in
// time passes -1.
AdActionParams AppLovinSource::ErrorParamsOf(const MaxAdInfo& info, const MaxErrorInfo& error) const {
  AdActionParams ad = ParamsOf(info);
  ad.ActionResultType = AdActionResultType::Error;
  ad.ErrorCode = error.Code;
  ad.ErrorMessage = error.Message;
  return ad;
}

AdActionParams AppLovinSource::ImpressionParamsOf(const MaxAdInfo& info) const {
  AdActionParams ad = ParamsOf(info);
  // ParamsOf has just filled Mediation, so it can be dereferenced here.
  ad.Mediation->ImpressionParameters = {{"adUnitId", _adUnitId},
                                        {"adFormat", info.AdFormat},
                                        {"networkName", info.NetworkName},
                                        {"placement", info.Placement},
                                        {"revenue", info.Revenue},
                                        {"countryCode", ad.Mediation->CountryCode},
                                        {"networkPlacement", info.NetworkPlacement}};
  return ad;
}
