/*
 * Brings the AppsFlyer SDK and its modules up in two phases and then passes events and revenue to
 * it. ResolveDependencies must come first, as PreInitialize uses the locator and settings it
 * stores. PreInitialize creates the listener, hands it to the SDK and each module, and sets the
 * consent mode; Initialize starts them and launches a routine that watches the AppsFlyer id. The
 * listener's component is shared by both phases.
 */
#include "analytics/appsflyer/AppsFlyerAnalyticsService.h"

#include "analytics/appsflyer/AppsFlyerDeepLinkService.h"
#include "analytics/appsflyer/AppsFlyerEvents.h"
#include "analytics/appsflyer/AppsFlyerListener.h"
#include "analytics/appsflyer/AppsFlyerModule.h"
#include "analytics/appsflyer/AppsFlyerSettings.h"
#include "analytics/framework/AnalyticsManager.h"
#include "analytics/user/UserInfo.h"
#include "sdk/consent/IConsentManager.h"
#include "sdk/kernel/RoutineRunner.h"

static IAppsFlyerSdk& Sdk() { return IAppsFlyerSdk::DefaultInstance(); }

// The locator is kept as a plain pointer and asked again in later calls, so it has to outlive this
// service.
void AppsFlyerAnalyticsService::ResolveDependencies(ServiceLocator& locator) {
  _locator = &locator;
  _settings = locator.Resolve<AppsFlyerSettings>();
  _loggingSettings = locator.Resolve<LoggingSettings>();
}

// --- before the player is asked ---
void AppsFlyerAnalyticsService::PreInitialize() {
  Tessaro::Logger().LogInfo("[AppsFlyer] PreInitialize AppsFlyer");
  const std::vector<IAppsFlyerModule*> modules = _locator->ResolveMany<IAppsFlyerModule>();
  const bool isDebug = _loggingSettings->IsExternalSdkInfoLogEnabled();
  // Debugging is set before InitSdk and before any module's Init, so that it already holds while
  // they come up.
  Sdk().SetDebug(isDebug);
  for (IAppsFlyerModule* module : modules) module->SetDebug(isDebug);
  // The link service subscribes to AppsFlyerEvents here, ahead of InitSdk. Later, it could miss a
  // link that the SDK reports while it is initialised.
  if (auto* deepLinks = _locator->Resolve<IAppsFlyerDeepLinkService>()) deepLinks->Initialise();

  IAppsFlyerListener* listener = CreateAndBindAppsFlyerListener();
  // A cast of a null listener gives null, so a failed creation also skips the subscription. The
  // responses are reported only if the settings ask for it.
  auto* responses = dynamic_cast<IResponseHandler*>(listener);
  if (responses && _settings->IsInitializationAnalyticsActive)
    responses->RequestResponseReceived.Add(this, &AppsFlyerAnalyticsService::OnResponseReceived);
  // Needs _listener, which CreateAndBindAppsFlyerListener has just filled; if that failed, the
  // reference is still empty and the start goes on without it.
  Sdk().InitSdk(_settings->AndroidDevKey(), _settings->IosAppId, _listener.Get());
  AppsFlyerEvents::SetAppsFlyerListener(listener);
  for (IAppsFlyerModule* module : modules) {
    module->SetAppsFlyerListener(listener);
    module->Init();
  }
  AppsFlyerEvents::InvokeInitCalled();

  // With a consent manager bound, the SDK is to collect the TCF data itself. With none, the player
  // is declared not subject to GDPR.
  if (_locator->Resolve<IConsentManager>()) Sdk().EnableTcfDataCollection(true);
  else Sdk().SetConsentData({.IsSubjectToGdpr = false});
}

IAppsFlyerListener* AppsFlyerAnalyticsService::CreateAndBindAppsFlyerListener() {
  // Lives only until this method returns, so a listener made by it must not keep a pointer to its
  // factory.
  AppsFlyerListenerFactory byDefault;
  auto* factory = _locator->Resolve<IAppsFlyerListenerFactory>();
  if (!factory) {
    Tessaro::Logger().LogError("AppsFlyerListenerFactory must be non-null. Default factory will be used.");
    factory = &byDefault;
  }
  IAppsFlyerListener* listener = factory->CreateListener();
  if (listener) {
    _locator->Bind(listener);
    _listener = listener->SceneComponent();
  } else {
    Tessaro::Logger().LogError("AppsFlyerListener must be non-null. Not valid factory was provided: " +
                               NameOfType(typeid(*factory)));
  }
  return listener;
}

// --- after he has answered ---
void AppsFlyerAnalyticsService::Initialize(bool isTrackingEnabled) {
  AbstractAnalyticsService::Initialize(isTrackingEnabled);
  Tessaro::Logger().LogInfo("[AppsFlyer] Initialize AppsFlyer (StartSdk)");
  if (_listener) _listener->Self()->SetParent(_locator->Resolve<IAnalyticsManagerSettings>()->Parent.Get());
  Sdk().StartSdk();
  // The modules are looked up anew. One has to be bound before PreInitialize, since only there
  // does it get its listener and its Init.
  for (IAppsFlyerModule* module : _locator->ResolveMany<IAppsFlyerModule>()) module->Start();
  AppsFlyerEvents::InvokeStartCalled();
  InvokeOnServiceInitialized(InitializationStatus::Success);
  StartAppsFlyerIdCheck();
}

// Without a family of response events the response is dropped silently.
void AppsFlyerAnalyticsService::OnResponseReceived(const ServiceResponseData& response) {
  if (auto* family = _locator->Resolve<IServiceResponseAnalyticsService>())
    family->SendResponseFromService(ServiceName(), response.RequestName, response.Code, response.Description);
}

void AppsFlyerAnalyticsService::StartAppsFlyerIdCheck() {
  _locator->Resolve<IRoutineRunner>()->Run(WatchAppsFlyerId());
}

// Runs without end, as the id may be missing at first or change later. An id that changes 31
// seconds after the first look is noticed at about 60. The reference to UserInfo is taken once, so
// that object must be bound by then and outlive the routine.
Routine AppsFlyerAnalyticsService::WatchAppsFlyerId() {
  UserInfo& user = *_locator->Resolve<UserInfo>();
  while (true) {
    user.SetAppsFlyerID(Sdk().GetAppsFlyerId());  // does nothing while it is the same
    co_await RealSeconds(IdCheckInterval);
  }
}

std::string AppsFlyerAnalyticsService::GetUserId() const { return Sdk().GetAppsFlyerId(); }

void AppsFlyerAnalyticsService::SendAdRevenue(const AdRevenueData& revenue,
                                              const std::map<std::string, std::string>& additionalData) {
  Sdk().LogAdRevenue(revenue, {additionalData.begin(), additionalData.end()});
}

// The last parameter is left unnamed because this service makes no difference between forced and
// ordinary events. The log gets the very texts that were sent.
void AppsFlyerAnalyticsService::SendEventToService(const std::string& eventName, const EventProperties& properties,
                                                   bool) {
  const IAppsFlyerSdk::Texts values = AnalyticsEventPropertiesEnricher::ToStringMap(properties).Fields();
  Sdk().SendEvent(eventName, values);
  Tessaro::Logger().LogEvent(ServiceName(), eventName, values);
}
