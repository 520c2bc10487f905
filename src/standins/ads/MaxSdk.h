#pragma once

#include <map>

#include "engine/data/Value.h"
#include "sdk/ads/mediation/IMaxSdk.h"

// The mediation service and its native helper. What the script may say:
//   Max.InitializeSdk                       "country"
//   Max.LoadRewardedAd, Max.LoadInterstitial, Max.CreateBanner
//                                           "revenue", "network", "creative", "test"; no fill is a "fails"
//   Max.ShowRewardedAd, Max.ShowInterstitial
//                                           "card": the seconds for which an AdvertCard shows. Without one it ends at
//                                           once, before its end when "skips" is true. "clicks": it is clicked;
//                                           "forgets": nobody is told that it has ended
//   MaxAdHelper.AdInfo                      "revenue": what the loaded advert pays after all
//   MaxAdHelper.TryDestroy...               "critical"
// Without a connection it doesn't start, and loads fail.
class MaxSdk : public IMaxSdk, public IMaxAdHelper {
 public:
  std::string Version() const override { return "0"; }
  void SetVerboseLogging(bool enabled) override;
  void SetExtraParameter(const std::string& key, const std::string& value) override;
  void SetHasUserConsent(bool hasConsent) override;
  void SetDoNotSell(bool doNotSell) override;
  void SetCreativeDebuggerEnabled(bool enabled) override;
  void SetUserId(const std::string& id) override;
  void InitializeSdk(const std::vector<std::string>& adUnitIds) override;
  SdkConfiguration GetSdkConfiguration() const override { return _configuration; }
  void ShowMediationDebugger() override;
  void SetAdExtraParameter(const std::string& adUnitId, const std::string& key, const std::string& value) override;

  void LoadRewardedAd(const std::string& adUnitId) override;
  bool IsRewardedAdReady(const std::string&) const override { return _loaded.contains(AdType::RewardedVideo); }
  void ShowRewardedAd(const std::string& adUnitId, const std::string& placement) override;
  void LoadInterstitial(const std::string& adUnitId) override;
  bool IsInterstitialReady(const std::string&) const override { return _loaded.contains(AdType::Interstitial); }
  void ShowInterstitial(const std::string& adUnitId, const std::string& placement) override;

  void CreateBanner(const std::string& adUnitId, BannerPosition position) override;
  void SetBannerBackgroundColor(const std::string& adUnitId, const Color& color) override;
  void SetBannerPlacement(const std::string& adUnitId, const std::string& placement) override;
  void ShowBanner(const std::string& adUnitId) override;
  void HideBanner(const std::string& adUnitId) override;
  void DestroyBanner(const std::string& adUnitId) override;

  void SetLoggingEnabled(bool enabled) override;
  DestroyResult TryDestroyRewardedAd(const std::string& adUnitId) override;
  DestroyResult TryDestroyInterstitialAd(const std::string& adUnitId) override;
  void SetAdInfoListener(std::function<void(const std::string&)> listener) override { _listener = std::move(listener); }

 private:
  Routine StartWhenOnline();
  void Load(const std::string& call, AdType type, const std::string& adUnitId);
  void ReportAdInfo(AdType type, const MaxAdInfo& info);
  void Show(const std::string& call, AdType type, const std::string& adUnitId, const std::string& placement);
  Routine Play(AdType type, MaxAdInfo info, engine::Value answer);
  DestroyResult Destroy(const std::string& call, AdType type, const std::string& adUnitId);
  Routine RefreshBanner(std::string adUnitId);

  SdkConfiguration _configuration;
  std::map<AdType, MaxAdInfo> _loaded;
  std::function<void(const std::string&)> _listener;
  BannerPosition _bannerPosition = BannerPosition::BottomCenter;
  Color _bannerColor;
  Ref<Object> _banner;  // while it shows
  RoutineHandle _bannerRefresh;
};
