#pragma once

#include "sdk/ads/AdTypes.h"

// The outside services behind the mediation adapter, as far as it calls them. Whatever stands for one on this platform
// defines its DefaultInstance.

enum class BannerPosition {
  TopLeft,
  TopCenter,
  TopRight,
  Centered,
  CenterLeft,
  CenterRight,
  BottomLeft,
  BottomCenter,
  BottomRight
};
constexpr auto EnumNames(BannerPosition) {
  return std::to_array<EnumName>({{"TopLeft", 0},
                                  {"TopCenter", 1},
                                  {"TopRight", 2},
                                  {"Centered", 3},
                                  {"CenterLeft", 4},
                                  {"CenterRight", 5},
                                  {"BottomLeft", 6},
                                  {"BottomCenter", 7},
                                  {"BottomRight", 8}});
}

struct MaxAdInfo {
  std::string AdUnitId, AdFormat, NetworkName, NetworkPlacement, Placement, CreativeId;
  double Revenue = 0;                   // US dollars
  std::string WaterfallName, TestName;  // the order in which networks were asked, and its test group
};

struct MaxErrorInfo {
  int Code = 0;
  std::string Message;
};

// The mediation service. It calls back on the main thread.
class IMaxSdk {
 public:
  static IMaxSdk& DefaultInstance();
  virtual ~IMaxSdk() = default;

  struct Callbacks {
    Event<const MaxAdInfo&> Loaded, Displayed, Clicked, RevenuePaid, Hidden, ReviewCreativeId;
    Event<const MaxAdInfo&> ReceivedReward, ExpiredAdReloaded;  // not for banners
    Event<const MaxAdInfo&> Expanded, Collapsed;                // only for banners
    Event<const MaxAdInfo&, const MaxErrorInfo&> LoadFailed, DisplayFailed;
  };
  Callbacks Rewarded, Interstitial, Banner;
  Callbacks& CallbacksOf(AdType type) {
    return type == AdType::RewardedVideo ? Rewarded : type == AdType::Interstitial ? Interstitial : Banner;
  }
  Event<> SdkInitialized;  // not before there is a connection

  virtual std::string Version() const = 0;
  virtual void SetVerboseLogging(bool enabled) = 0;
  virtual void SetExtraParameter(const std::string& key, const std::string& value) = 0;
  virtual void SetHasUserConsent(bool hasConsent) = 0;  // without it, it goes by what the consent platform has stored
  virtual void SetDoNotSell(bool doNotSell) = 0;
  virtual void SetCreativeDebuggerEnabled(bool enabled) = 0;
  virtual void SetUserId(const std::string& id) = 0;
  virtual void InitializeSdk(const std::vector<std::string>& adUnitIds) = 0;
  struct SdkConfiguration {
    std::string CountryCode;
  };
  virtual SdkConfiguration GetSdkConfiguration() const = 0;
  virtual void ShowMediationDebugger() = 0;
  // For the next load of that unit.
  virtual void SetAdExtraParameter(const std::string& adUnitId, const std::string& key, const std::string& value) = 0;

  virtual void LoadRewardedAd(const std::string& adUnitId) = 0;
  virtual bool IsRewardedAdReady(const std::string& adUnitId) const = 0;
  virtual void ShowRewardedAd(const std::string& adUnitId, const std::string& placement) = 0;
  virtual void LoadInterstitial(const std::string& adUnitId) = 0;
  virtual bool IsInterstitialReady(const std::string& adUnitId) const = 0;
  virtual void ShowInterstitial(const std::string& adUnitId, const std::string& placement) = 0;

  virtual void CreateBanner(const std::string& adUnitId, BannerPosition position) = 0;  // it loads by itself
  virtual void SetBannerBackgroundColor(const std::string& adUnitId, const Color& color) = 0;
  virtual void SetBannerPlacement(const std::string& adUnitId, const std::string& placement) = 0;
  virtual void ShowBanner(const std::string& adUnitId) = 0;
  virtual void HideBanner(const std::string& adUnitId) = 0;
  virtual void DestroyBanner(const std::string& adUnitId) = 0;
};

// Reaches into the mediation service for what that doesn't offer.
class IMaxAdHelper {
 public:
  static IMaxAdHelper& DefaultInstance();
  virtual ~IMaxAdHelper() = default;

  struct DestroyResult {
    std::string AdUnitId;
    bool IsSuccess = false;
    std::string ErrorMessage;
    bool IsCriticalError = false;
  };
  virtual void SetLoggingEnabled(bool enabled) = 0;
  virtual DestroyResult TryDestroyRewardedAd(const std::string& adUnitId) = 0;
  virtual DestroyResult TryDestroyInterstitialAd(const std::string& adUnitId) = 0;
  // Tells what is loaded, as JSON and on a thread of its own.
  virtual void SetAdInfoListener(std::function<void(const std::string& json)> listener) = 0;
};

// A marketplace that bids for an advert before the mediation service loads it. It calls back on the main thread.
class IAmazonAds {
 public:
  static IAmazonAds& DefaultInstance();
  virtual ~IAmazonAds() = default;

  struct Options {
    std::string AppId, AdNetwork;
    bool Logging = false, UseGeoLocation = false;
    std::string MraidPolicy;
    std::vector<std::string> MraidVersions;
  };
  struct Bid {
    std::string Response;
    std::optional<MaxErrorInfo> Error;
  };
  virtual bool Initialize(const Options& options) = 0;
  virtual void RequestBid(const std::string& slotId, const std::string& slotKind,
                          std::function<void(const Bid&)> callback) = 0;
};

// An advertising network that must be started before the mediation service.
class IFacebookAdsAdapter {
 public:
  static IFacebookAdsAdapter& DefaultInstance();
  virtual ~IFacebookAdsAdapter() = default;

  virtual std::string Version() const = 0;
  virtual void SetDataProcessingOptions(const std::vector<std::string>& options) = 0;
  virtual void Initialize() = 0;
};
