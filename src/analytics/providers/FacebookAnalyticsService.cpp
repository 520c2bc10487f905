/*
 * Starts the Facebook SDK and keeps its two advertiser flags in step with the player's consent.
 * Initialize hands over the keys and a callback, and the rest of the start waits for that
 * callback: data limits first, then consent, then the report that the app was opened. From then on
 * each consent update sets the flags again. Events are refused with a logged error.
 */
#include "analytics/providers/FacebookAnalyticsService.h"

#include "analytics/providers/IFacebookSdk.h"
#include "sdk/consent/IConsentManager.h"
#include "sdk/consent/StoredConsent.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

void FacebookSDKSettings::Describe(Type<FacebookSDKSettings>& type) {
  DescribeBase(type);
  type.Field("AppName", &FacebookSDKSettings::AppName);
  type.Field("AppId", &FacebookSDKSettings::AppId);
  type.Field("ClientToken", &FacebookSDKSettings::ClientToken);
}

void FacebookAnalyticsService::Initialize(bool isTrackingEnabled) {
  AbstractAnalyticsService::Initialize(isTrackingEnabled);
  // Kept for later, since FollowConsent needs it again at every consent update, long after this
  // call has returned.
  _isTrackingEnabled = isTrackingEnabled;
  Tessaro::Logger().LogInfo("Initialize Facebook");
  const FacebookSDKSettings& settings = FacebookSDKSettings::Instance();
  IFacebookSdk::DefaultInstance().Init(settings.AppId, settings.ClientToken, [this] { OnInitComplete(); });
}

void FacebookAnalyticsService::OnInitComplete() {
  if (IsInitialized()) return;  // one start is counted once
  IFacebookSdk& service = IFacebookSdk::DefaultInstance();
  Tessaro::Logger().LogInfo("Enable Facebook Core LDU");
  service.SetDataProcessingOptions({"LDU"}, 0, 0);
  // Applied once by hand, as the subscription below only hears of later updates. Both this and the
  // data limits come before ActivateApp, so that the opening is reported under them.
  FollowConsent();
  if (auto* consent = Tessaro::ServiceLocator().Resolve<IConsentManager>())
    consent->OnConsentStatusUpdate.Add(this, &FacebookAnalyticsService::FollowConsent);
  if (!service.IsInitialized()) {
    Tessaro::Logger().LogError("Facebook SDK is not initialized");
    return InvokeOnServiceInitialized(InitializationStatus::Failed);
  }
  service.ActivateApp();
  InvokeOnServiceInitialized(InitializationStatus::Success);
}

void FacebookAnalyticsService::FollowConsent() {
  // Both conditions must hold: with tracking enabled but no whole answer the flags go to false,
  // and a later update that completes the answer turns them on.
  const bool agreed = IConsentManager::IsConsentImplied() || StoredConsent::Read().IsWholeAnswer();
  SetFBAdvertiserTracking(_isTrackingEnabled && agreed);
}

void FacebookAnalyticsService::SetFBAdvertiserTracking(bool value) {
  IFacebookSdk::DefaultInstance().SetAdvertiserTrackingEnabled(value);
  IFacebookSdk::DefaultInstance().SetAdvertiserIdCollectionEnabled(value);
}

void FacebookAnalyticsService::SendEventToService(const std::string&, const EventProperties&, bool) {
  Tessaro::Logger().LogError("Facebook Analytics event sending not supported");
}

FacebookAnalyticsInstaller::FacebookAnalyticsInstaller() {
  Tessaro::ServiceLocator().Bind(&FacebookSDKSettings::Instance());
}
