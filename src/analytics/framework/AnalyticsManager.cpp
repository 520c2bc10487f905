/*
 * Collects the families, starts the configured services and puts a limit on the wait for them.
 * ResolveDependencies must come first, since later calls rely on the pointers it fills. Initialize
 * then subscribes the observer, starts the services and, if they haven't all answered in time,
 * concludes without waiting for the late ones.
 */
#include "analytics/framework/AnalyticsManager.h"

#include "analytics/ads/IMediationAnalyticsService.h"
#include "analytics/families/EconomicsAnalytics.h"
#include "analytics/families/PlayerAnswersAnalytics.h"
#include "analytics/families/ServicesAnalytics.h"
#include "analytics/gameevents/GameEventsAnalyticsService.h"
#include "analytics/performance/ApplicationHealthAnalytics.h"
#include "analytics/user/UserAnalyticsService.h"
#include "sdk/kernel/InitObserver.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

void AnalyticsManager::ResolveDependencies(ServiceLocator& locator) {
  // T is deduced from the field, so each field's own type picks the interface that is looked up.
  auto resolve = [&]<class T>(T*& service) { service = locator.Resolve<T>(); };
  resolve(_registry);
  resolve(MediationAnalyticsService);
  resolve(GameEventsAnalyticsService);
  resolve(UserAnalyticsService);
  resolve(EconomicsAnalyticsService);
  resolve(TutorialAnalyticsService);
  resolve(RateUsAnalyticsService);
  resolve(CrossPromoAnalyticsService);
  resolve(ApplicationHealthAnalyticsService);
  resolve(ServiceResponseAnalyticsService);
  resolve(DeepLinkAnalyticsService);
  resolve(RemoteConfigAnalyticsService);
  resolve(AbTestsAnalyticsService);
}

Routine AnalyticsManager::Initialize() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  const IAnalyticsManagerSettings& settings = *locator.Resolve<IAnalyticsManagerSettings>();
  auto* observer = locator.Resolve<IInitObserver>();
  std::vector<IInitializable*> services;
  for (IAnalytics* analytics : settings.Services) {
    auto* service = dynamic_cast<IInitializable*>(analytics);
    // Skips an entry that is null or isn't an IInitializable; the cast gives null for both.
    if (!service) continue;
    // Subscribed before the start, so that an answer given at once isn't missed.
    if (observer) observer->SubscribeToInitializer(*service, ModuleType::Analytics, analytics->ServiceName());
    services.push_back(service);
  }
  co_await ServicesInitializer::Initialize(services, settings.IsTrackingEnabled);
  const std::function<bool()> answered = [this] { return IsInitialized(); };
  co_await RoutineUtility::WaitWhile(ServicesTimeout, answered);
  if (IsInitialized()) co_return;
  Tessaro::Logger().LogWarning("[Analytics] A service hasn't answered yet; going on");
  Conclude();
}

void AnalyticsManager::BeforeInitializationCallback(InitializationStatus) {
  // The status is ignored: the user's info is sent however the start has ended.
  if (UserAnalyticsService) UserAnalyticsService->SendUserInfo();
}
