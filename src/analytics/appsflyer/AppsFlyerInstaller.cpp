/*
 * Wires the attribution service into the service locator and the analytics families. Configure
 * adds the main module and the installer, whose constructor binds the settings, the listener
 * factory and the deep link service. Install then lets the modules install themselves and
 * pre-initialises the service. The remaining methods register what reports adverts, levels, the
 * installation's origin and cross promotion.
 */
#include "analytics/appsflyer/AppsFlyerInstaller.h"

#include "analytics/appsflyer/AppsFlyerAdsAnalytics.h"
#include "analytics/appsflyer/AppsFlyerConversionSource.h"
#include "analytics/appsflyer/AppsFlyerDeepLinkService.h"
#include "analytics/appsflyer/AppsFlyerGameEventsAnalytics.h"
#include "analytics/appsflyer/AppsFlyerListener.h"
#include "analytics/appsflyer/AppsFlyerModule.h"

// These bindings are made on construction, so they exist before Install runs, and also when the
// service turns out to be switched off.
AppsFlyerInstaller::AppsFlyerInstaller() {
  ::ServiceLocator& locator = Tessaro::ServiceLocator();
  locator.Bind(&AppsFlyerSettings::Instance());
  locator.Bind<IAppsFlyerListenerFactory>().AsSingleton<AppsFlyerListenerFactory>();
  auto deepLinks = std::make_shared<AppsFlyerDeepLinkService>();
  // Both keys lead to the same object, so who asks for the specific service and who goes through
  // all deep link services see the same records.
  locator.Bind<IAppsFlyerDeepLinkService>(deepLinks.get());
  locator.Bind<IDeepLinkService>().AddInstance(deepLinks);
}

void AppsFlyerInstaller::Install() {
  // The base goes first, because Service() is tested right after it and everything below needs it.
  AbstractAnalyticsInstaller::Install();
  if (!Service()) return;  // it is switched off, or was refused
  // The modules are installed before PreInitialize, so each has had its Install by the time the
  // service begins its own start.
  for (IAppsFlyerModule* module : ServiceLocator().ResolveMany<IAppsFlyerModule>()) module->Install();
  Service()->PreInitialize();
}

void AppsFlyerInstaller::InstallAnalyticsMediationAds(IMediationAnalyticsService&) {
  // One object serves all advert types. Rewarded videos get a second one on top, so they are
  // reported by both.
  auto ofEveryType = std::make_shared<AppsFlyerMediationAdsAnalytics>(*Service());
  for (AdType type : EachAdType) AddMediationAds(ofEveryType, type);
  AddMediationAds(std::make_shared<AppsFlyerNewRewardedAdsAnalytics>(*Service()), AdType::RewardedVideo);
}

void AppsFlyerInstaller::InstallGameEventsAnalytics(IGameEventsAnalyticsService& family) {
  const auto& counts = AppsFlyerAnalyticsOverridesSettings::Instance();
  // Milestones and single levels are counted by separate settings, and both objects are entered
  // under the same key, so neither replaces the other.
  auto milestones =
      std::make_shared<AppsFlyerGameEventsAnalytics>(family, *Service(), counts.CurrentGameEventSettings());
  auto everyLevel =
      std::make_shared<AppsFlyerNewGameEventsAnalytics>(family, *Service(), counts.CurrentNewGameEventSettings());
  ServiceLocator().Bind(milestones.get());
  ServiceLocator().Bind(everyLevel.get());
  Enter<ICoreProgressionAnalytics>(milestones);
  Enter<ICoreProgressionAnalytics>(everyLevel);
}

void AppsFlyerInstaller::InstallAnalyticsUser(IUserAnalyticsService& family) {
  family.RegisterConversionSource(std::make_shared<AppsFlyerConversionSource>());
}

void AppsFlyerInstaller::InstallAnalyticsCrossPromoAds(ICrossPromoAnalyticsService&) {
  AddCrossPromoAds(std::make_shared<AppsFlyerCrossPromoAdsAnalytics>(*Service()), AdType::Banner);
  ServiceLocator().Bind<ICrossPromoClickProcessor>().AsSingleton<AppsFlyerCrossPromoClickProcessor>();
}

void AppsFlyerConfiguration::Configure() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  // The module has to be bound by the time Install resolves the modules, or it would be passed
  // over.
  locator.Bind<IAppsFlyerModule>().AddInstance(std::make_shared<MainAppsFlyerModule>());
  locator.AddInstaller(std::make_unique<AppsFlyerInstaller>());
}
