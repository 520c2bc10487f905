/*
 * Starts GameAnalytics in one pass and reports success straight away, as nothing here waits for an
 * answer. The settings give the keys for the current platform. Events are refused with a logged
 * error.
 */
#include "analytics/providers/GAAnalyticsService.h"

#include "sdk/data/ResourcesUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/remoteconfig/IGameAnalytics.h"

void GAAnalyticsSettings::Describe(Type<GAAnalyticsSettings>& type) {
  DescribeBase(type);
  type.Field("GameKey", &GAAnalyticsSettings::GameKey);
  type.Field("SecretKey", &GAAnalyticsSettings::SecretKey);
  type.Field("WebGlAnalyticsTypesMask", &GAAnalyticsSettings::WebGlAnalyticsTypesMask);
}

void GAAnalyticsService::Initialize(bool isTrackingEnabled) {
  AbstractAnalyticsService::Initialize(isTrackingEnabled);
  Tessaro::Logger().LogInfo("Initialize GameAnalytics");
  // The analytics manager's settings must be bound by now, because their parent object is what the
  // template is instantiated under.
  ResourcesUtility::LoadAndInstantiateTemplate<Object>(
      "sdk/GameAnalytics", Tessaro::ServiceLocator().Resolve<IAnalyticsManagerSettings>()->Parent.Get());
  const GAAnalyticsSettings& settings = GAAnalyticsSettings::Instance();
  IGameAnalytics& service = IGameAnalytics::DefaultInstance();
  // Set before Initialize, so that the logging choice is already in force while the service
  // starts.
  service.SetEnabledInfoLog(LoggingSettings::Instance().IsExternalSdkInfoLogEnabled());
  service.Initialize(settings.GameKey.CurrentPlatformValue(), settings.SecretKey.CurrentPlatformValue());
  service.SubscribeToAdImpressions();
  InvokeOnServiceInitialized(InitializationStatus::Success);
}

void GAAnalyticsService::SendEventToService(const std::string&, const EventProperties&, bool) {
  Tessaro::Logger().LogError("GameAnalytics event sending not supported");
}

GAAnalyticsInstaller::GAAnalyticsInstaller() { Tessaro::ServiceLocator().Bind(&GAAnalyticsSettings::Instance()); }
