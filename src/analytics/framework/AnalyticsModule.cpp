/*
 * Registers the analytics services with the service locator and then starts the analytics manager.
 * Configure hands over the three installers, which bind interfaces to singletons. Initialize
 * gathers the bound IAnalytics services into a settings object, binds that too, and waits for the
 * manager to initialize. PostInitialize runs a check of the previous session on the health event
 * handler. The locator is the state they share, so a binding has to exist before the step that
 * resolves it.
 */
#include "analytics/framework/AnalyticsModule.h"

#include "analytics/ads/CrossPromoAnalytics.h"
#include "analytics/ads/MediationAnalyticsService.h"
#include "analytics/families/EconomicsAnalytics.h"
#include "analytics/families/PlayerAnswersAnalytics.h"
#include "analytics/families/ServicesAnalytics.h"
#include "analytics/framework/AnalyticsFilter.h"
#include "analytics/framework/AnalyticsManager.h"
#include "analytics/framework/AnalyticsSettings.h"
#include "analytics/gameevents/GameEventsAnalyticsService.h"
#include "analytics/performance/ApplicationHealthAnalytics.h"
#include "analytics/performance/PerformanceAnalyticsService.h"
#include "analytics/user/UserAnalyticsService.h"
#include "analytics/user/UserInfo.h"
#include "sdk/consent/AttModule.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "standins/UserDataPlugin.h"

// Runs as soon as Configure creates the installer, so the settings can be resolved before
// InstallModule has bound anything.
AnalyticsModuleInstaller::AnalyticsModuleInstaller() { Tessaro::ServiceLocator().Bind(&AnalyticsSettings::Instance()); }

// The leading :: names the class, because inside an installer plain ServiceLocator is the
// inherited accessor of the same name.
void AnalyticsModuleInstaller::InstallModule() {
  ::ServiceLocator& locator = ServiceLocator();
  locator.Bind<IAnalyticsManager>().AsSingleton<AnalyticsManager>();
  locator.Bind<IMediationAnalyticsService>().AsSingleton<MediationAnalyticsService>();
  locator.Bind<ICrossPromoAnalyticsService>().AsSingleton<CrossPromoAnalyticsService>();
  locator.Bind<IGameEventsAnalyticsService>().AsSingleton<GameEventsAnalyticsService>();
  locator.Bind<IUserDataPlugin>().AsSingleton<UserDataPlugin>();
  locator.Bind<UserInfo>().AsSingleton<UserInfo>();
  locator.Bind<IUserAnalyticsService>().AsSingleton<UserAnalyticsService>();
  locator.Bind<IEconomicsAnalyticsService>().AsSingleton<EconomicsAnalyticsService>();
  locator.Bind<ITutorialAnalyticsService>().AsSingleton<TutorialAnalyticsService>();
  locator.Bind<IRateUsAnalyticsService>().AsSingleton<RateUsAnalyticsService>();
  locator.Bind<IApplicationHealthAnalyticsService>().AsSingleton<ApplicationHealthAnalyticsService>();
  // Bound under its own class, since PostInitialize resolves it by that and not by an interface.
  locator.Bind<ApplicationHealthAnalyticsEventHandler>().AsSingleton<ApplicationHealthAnalyticsEventHandler>();
  locator.Bind<IPerformanceAnalyticsService>().AsSingleton<PerformanceAnalyticsService>();
  locator.Bind<IServiceResponseAnalyticsService>().AsSingleton<ServiceResponseAnalyticsService>();
  locator.Bind<IDeepLinkAnalyticsService>().AsSingleton<DeepLinkAnalyticsService>();
  locator.Bind<IRemoteConfigAnalyticsService>().AsSingleton<RemoteConfigAnalyticsService>();
  locator.Bind<IAbTestsAnalyticsService>().AsSingleton<AbTestsAnalyticsService>();
}

Routine AnalyticsModuleInstaller::Initialize() {
  ::ServiceLocator& locator = ServiceLocator();
  auto settings = std::make_shared<AnalyticsManagerSettings>();
  // Asked once, here, so the manager's settings carry the consent as it stands at this moment.
  settings->IsTrackingEnabled = IAttService::IsTrackingAllowed();
  settings->UseLegacyEventSystem = AnalyticsSettings::Instance().UseLegacyEventSystem;
  settings->Parent = Object::Create("AnalyticsManager", Tessaro::HostObject());
  // InstallModule binds nothing as IAnalytics, so the services themselves must be bound elsewhere
  // before this point. The list holds plain pointers and doesn't own them.
  settings->Services = locator.ResolveAll<IAnalytics>();
  std::string names;
  for (const IAnalytics* service : settings->Services) names += " " + service->ServiceName();
  Tessaro::Logger().LogInfo("[Initialization] Analytics services: " + names);
  // Has to come before the manager is resolved, so that the settings can be found while it is made
  // and initialized. The shared pointer lets them outlive this coroutine.
  locator.Bind<IAnalyticsManagerSettings>().FromInstance(std::shared_ptr<IAnalyticsManagerSettings>(settings));
  co_await locator.Resolve<IAnalyticsManager>()->Initialize();
  // Reached only when the manager's Initialize has finished without an exception.
  _isInitialized = true;
}

void AnalyticsModuleInstaller::PostInitialize() {
  ServiceLocator().Resolve<ApplicationHealthAnalyticsEventHandler>()->CheckPreviousSession();
}

void AnalyticsFilterInstaller::Install() { ServiceLocator().Bind<IAnalyticsFilter>().AsSingleton<AnalyticsFilter>(); }

void AnalyticsGlobalParametersInstaller::Install() {
  // AnalyticsEventPropertiesEnricher::Enrich looks this registry up for each event, and adds no
  // global parameters while it is unbound.
  ServiceLocator().Bind<IAnalyticsGlobalParametersRegistry>().AsSingleton<AnalyticsGlobalParametersRegistry>();
}

void AnalyticsModuleConfiguration::Configure() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  locator.AddInstaller(std::make_unique<AnalyticsModuleInstaller>());
  locator.AddInstaller(std::make_unique<AnalyticsFilterInstaller>());
  locator.AddInstaller(std::make_unique<AnalyticsGlobalParametersInstaller>());
}
