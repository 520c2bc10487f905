#pragma once

#include "analytics/appsflyer/IAppsFlyerSdk.h"
#include "analytics/deeplinks/DeepLinkData.h"

class IAppsFlyerDeepLinkData;
class IAppsFlyerDeepLinkService;
class IAppsFlyerListener;

// Where the game and the SDK hear what the attribution service tells.
class AppsFlyerEvents {
 public:
  static inline Event<> SdkInitCalled, SdkStartCalled;  // each once: who comes later hears nothing
  // Where the installation came from: an object that isn't empty. It may hold advertising ids.
  static inline Event<const engine::Value&> ConversionDataSuccess;
  static inline Event<const std::string&> ConversionDataFail;
  static inline Event<const DeepLinkResult&> DeepLinkReceived;  // whatever its status
  static inline Event<const std::string&> InviteLinkGenerated, InviteLinkGeneratedFailure, CrossPromoLinkGenerated;
  static inline Event<const IAppsFlyerDeepLinkData&> DeepLinkActivated, DeepLinkUpdated;

  // Of the service that was set here; null, with an error, without one.
  static const IAppsFlyerDeepLinkData* GetDeepLinkData(DeepLinkType type);
  static void SetDeepLinkService(IAppsFlyerDeepLinkService* service) { _deepLinkService = service; }

  // --- for the service ---
  static void SetAppsFlyerListener(IAppsFlyerListener* listener);  // the first one stays
  static void InvokeInitCalled();
  static void InvokeStartCalled();
  static void InvokeDeepLinkActivated(const IAppsFlyerDeepLinkData& data) { DeepLinkActivated.Raise(data); }
  static void InvokeDeepLinkUpdated(const IAppsFlyerDeepLinkData& data) { DeepLinkUpdated.Raise(data); }

 private:
  static inline Ref<Component> _listener;
  static inline IAppsFlyerDeepLinkService* _deepLinkService = nullptr;
};
