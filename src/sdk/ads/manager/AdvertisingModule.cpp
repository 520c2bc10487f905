/*
 * Binds the advert services in the locator and then starts them through the manager. InstallModule
 * has to run before Initialize, which resolves what was bound. The facade is built last, on the
 * same events object that the sources report to.
 */
#include "sdk/ads/manager/AdvertisingModule.h"

#include "sdk/ads/manager/AdReplacementService.h"
#include "sdk/ads/manager/AdvertisingAnalyticsSupport.h"
#include "sdk/ads/manager/AdvertisingBlockerManager.h"
#include "sdk/ads/manager/AdvertisingManager.h"
#include "sdk/ads/manager/AdvertisingManagerEvents.h"
#include "sdk/ads/providers/AdvertisingProvider.h"
#include "sdk/kernel/Tessaro.h"

void AdvertisingModuleInstaller::InstallModule() {
  ::ServiceLocator& locator = ServiceLocator();
  // Created before the events object, which keeps a reference to it.
  std::shared_ptr<IAdvertisingManager> manager = std::make_shared<AdvertisingManager>();
  auto events = std::make_shared<AdvertisingManagerEvents>(*manager);
  locator.Bind<IAdvertisingManagerEvents>().FromInstance(std::static_pointer_cast<IAdvertisingManagerEvents>(events));
  // The same object under its second interface, so what is collected here reaches the listeners of
  // the binding above.
  locator.Bind<IAdvertisingEventsCollector>(events.get());
  locator.Bind<AdvertisingAnalyticsSupport>().AsSingleton<AdvertisingAnalyticsSupport>();
  // All three share one interface; the manager fetches them together and sorts them by their
  // advert type.
  locator.Bind<IAdvertisingProvider>()
      .AddInstance(std::make_shared<RewardedProvider>())
      .AddInstance(std::make_shared<InterstitialProvider>())
      .AddInstance(std::make_shared<BannerProvider>());
  locator.Bind<IAdvertisingManager>().FromInstance(manager);
  locator.Bind<IAdvertisingBlocker>().AsSingleton<AdvertisingBlockerManager>();
  locator.Bind<IAdReplacementService>().AsSingleton<AdReplacementService>();
}

Routine AdvertisingModuleInstaller::Initialize() {
  // Includes the manager's limited wait for the mediators, so the module can count as initialized
  // before they have answered.
  co_await ServiceLocator().Resolve<IAdvertisingManager>()->Initialize();
  _facade.emplace(*ServiceLocator().Resolve<IAdvertisingManagerEvents>());
  _isInitialized = true;
}

void AdvertisingModuleConfiguration::Configure() {
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<AdvertisingModuleInstaller>());
}
