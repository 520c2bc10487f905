#pragma once

#include "Common.h"
#include "engine/data/Value.h"

enum class MediationNetwork { ApplovinMax, Custom };
constexpr auto EnumNames(MediationNetwork) { return std::to_array<EnumName>({{"ApplovinMax", 0}, {"Custom", 1}}); }

// What one impression has paid.
struct AdRevenueData {
  std::string MonetizationNetwork;
  ::MediationNetwork MediationNetwork;
  std::string CurrencyIso4217Code;
  double EventRevenue;
};

enum class DeepLinkStatus { FOUND = 0, NOT_FOUND = 1, ERROR = 2 };
constexpr auto EnumNames(DeepLinkStatus) {
  return std::to_array<EnumName>({{"FOUND", 0}, {"NOT_FOUND", 1}, {"ERROR", 2}});
}
enum class DeepLinkError { TIMEOUT = 0, NETWORK = 1, HTTP_STATUS_CODE = 2, UNEXPECTED = 3 };
constexpr auto EnumNames(DeepLinkError) {
  return std::to_array<EnumName>({{"TIMEOUT", 0}, {"NETWORK", 1}, {"HTTP_STATUS_CODE", 2}, {"UNEXPECTED", 3}});
}

// The outcome of looking for a link.
struct DeepLinkResult {
  DeepLinkStatus Status = DeepLinkStatus::NOT_FOUND;
  engine::Value Parameters = {};  // an object
  bool IsDeferred = false;        // it was tapped before the game was installed
  DeepLinkError Error = DeepLinkError::UNEXPECTED;
};

// What the component that is handed to the attribution SDK is told, on the main thread.
class IAppsFlyerCallbacks {
 public:
  virtual ~IAppsFlyerCallbacks() = default;
  virtual void OnConversionDataSuccess(const std::string& json) = 0;  // where the installation came from
  virtual void OnConversionDataFail(const std::string& error) = 0;
  virtual void OnInviteLinkGenerated(const std::string& link) = 0;
  virtual void OnInviteLinkGeneratedFailure(const std::string& error) = 0;
  virtual void OnOpenStoreLinkGenerated(const std::string& link) = 0;
};

// The calls that are made on the attribution SDK. It sends nothing before StartSdk.
class IAppsFlyerSdk {
 public:
  using Texts = engine::Value::Members;  // every value is a text
  struct Consent {
    std::optional<bool> IsSubjectToGdpr = {}, ForDataUsage = {}, ForAdsPersonalization = {}, ForAdStorage = {};
  };

  static IAppsFlyerSdk& DefaultInstance();

  virtual ~IAppsFlyerSdk() = default;
  Event<int, const std::string&> RequestResponse;  // to the start: a status code, and what went wrong
  Event<const DeepLinkResult&> DeepLinkReceived;

  virtual void AddOwnComponent(Object& listenerObject) = 0;
  virtual void SetDebug(bool isDebug) = 0;
  // A listener is an IAppsFlyerCallbacks, or null.
  virtual void InitSdk(const std::string& devKey, const std::string& appId, Component* listener) = 0;
  virtual void EnableTcfDataCollection(bool enabled) = 0;  // it reads the consent platform's stored answers itself
  virtual void SetConsentData(const Consent& consent) = 0;
  virtual void StartSdk() = 0;
  virtual const std::string& GetAppsFlyerId() = 0;  // empty until it is known

  virtual void SendEvent(const std::string& name, const Texts& values) = 0;
  virtual void LogAdRevenue(const AdRevenueData& revenue, const Texts& additional) = 0;
  virtual void RecordCrossPromoteImpression(const std::string& appId, const std::string& campaign,
                                            const Texts& parameters) = 0;
  virtual void AttributeAndOpenStore(const std::string& appId, const std::string& campaign, const Texts& parameters,
                                     Component* listener) = 0;
};
