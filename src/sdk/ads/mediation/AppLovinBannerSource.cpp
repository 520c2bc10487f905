/*
 * Creates a banner for the ad unit, shows and hides it, and reports its loads and earnings.
 * RequestAd makes the banner and OnLoaded marks it loaded; ShowBanner starts a routine that waits
 * for that mark before it asks the SDK to show. Revenue paid while the banner is hidden waits in
 * _cachedImpression until ShowWhenLoaded sends it.
 */
#include "sdk/ads/mediation/AppLovinBannerSource.h"

#include "sdk/ads/mediation/MediationSettings.h"
#include "sdk/kernel/RoutineRunner.h"

void AppLovinBannerSource::Subscribe(IMaxSdk::Callbacks& callbacks) {
  callbacks.Loaded.Add(this, &AppLovinBannerSource::OnLoaded);
  callbacks.LoadFailed.Add(this, &AppLovinBannerSource::OnLoadFailed);
  callbacks.RevenuePaid.Add(this, &AppLovinBannerSource::OnRevenuePaid);
}

AdActionParams AppLovinBannerSource::BannerParams() const {
  AdActionParams ad = ParamsOf({});
  ad.AdNetworkName = _bannerAdNetworkName;
  return ad;
}

// --- loading ---
void AppLovinBannerSource::RequestAd() {
  // A repeated load ends here while the banner exists; DestroyBanner clears the flag, so the next
  // load creates a new one.
  if (std::exchange(_isBannerCreated, true)) return;
  const AppLovinSdkSettings& settings = AppLovinSdkSettings::Instance();
  Max().CreateBanner(_adUnitId, settings.AppLovinBannerPosition);
  Max().SetBannerPlacement(_adUnitId, Events.Data.CachedPlacement);
  Max().SetBannerBackgroundColor(_adUnitId, settings.BannerBackgroundColor);
  LogInfo("Banner created");
}

void AppLovinBannerSource::OnLoaded(const MaxAdInfo& info) {
  if (!_isBannerCreated) return;  // destroyed meanwhile
  NoteLoaded(info);
  SetPriority(AdvertisingPriority::MediationRegular);
  _bannerAdNetworkName = info.NetworkName;
  _isBannerLoaded = true;
  Events.Invoke_OnAdRespond(ParamsOf(info));
}

// _isBannerLoaded and the priority stay as they are, so a banner that loaded earlier can still be
// shown after a failed renewal.
void AppLovinBannerSource::OnLoadFailed(const MaxAdInfo& info, const MaxErrorInfo& error) {
  NoteLoadFailed(error);
  Events.Invoke_OnAdRespond(ErrorParamsOf(info, error));
}

void AppLovinBannerSource::DestroyBanner() {
  if (!_isBannerCreated) return;
  SetDefaultAdvertisingPriority();
  _cachedImpression.reset();
  _isBannerLoaded = _isBannerCreated = false;
  StopLoading();
  Max().DestroyBanner(_adUnitId);
}

// --- showing ---
void AppLovinBannerSource::ShowBanner(const AdShowParameters& parameters) {
  RememberShow(parameters);
  if (!_isBannerLoaded && _context.Helper) LoadAd();  // before Initialize, that will load it
  Events.Invoke_OnAdTryShow(BannerParams());
  Runner().Stop(_show);
  _show = Runner().Run(ShowWhenLoaded());
}

Routine AppLovinBannerSource::ShowWhenLoaded() {
  co_await Until([this] { return _isBannerLoaded; });
  LogInfo("Actually show ad");
  Max().ShowBanner(_adUnitId);
  Max().SetBannerPlacement(_adUnitId, Events.Data.CachedPlacement);
  _isBannerShown = true;  // first: a listener may hide it again
  Events.Invoke_OnAdShow(BannerParams());
  if (!_cachedImpression) co_return;
  // The parameters are built before the reset, which empties their source, and the reset comes
  // before the event, so a listener that shows the banner again can't have it sent twice.
  const auto impression = ImpressionParamsOf(*_cachedImpression);
  _cachedImpression.reset();
  Events.Invoke_OnImpressionDataReceive(impression);
}

void AppLovinBannerSource::HideBanner() {
  // Without this, a load that finishes later would bring up a banner that was already hidden.
  Runner().Stop(_show);
  Max().HideBanner(_adUnitId);
  _isBannerShown = false;
  Events.Invoke_OnAdHide(BannerParams());
}

void AppLovinBannerSource::OnRevenuePaid(const MaxAdInfo& info) {
  if (_isBannerShown) return Events.Invoke_OnImpressionDataReceive(ImpressionParamsOf(info));
  LogInfo("OnAdRevenuePaidEvent. Cached to be sent later.");
  _cachedImpression = info;
}
