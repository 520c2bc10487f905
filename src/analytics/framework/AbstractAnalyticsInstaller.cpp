/*
 * Binds a service and then walks the manager's families, calling the hook of each one that exists.
 * Install stops before binding when the analytics settings are lacking, and calls no hook when
 * binding fails, so a hook can count on Service(). Hooks call the Add methods in turn to enter
 * their objects for adverts.
 */
#include "analytics/framework/AbstractAnalyticsInstaller.h"

#include "analytics/framework/AnalyticsSettings.h"
#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

void AnalyticsInstallerBase::Install() {
  if (!IsEnabled) return;
  // typeid of *this gives the derived installer's name, so the log tells which one was refused.
  auto refuse = [this](const std::string& lacking) {
    Tessaro::Logger().LogError(format("{} will not be installed! No {}!", NameOfType(typeid(*this)), lacking));
  };
  if (!AnalyticsSettings::DoesInstanceExist()) return refuse("analytics module settings");
  if (!BindService()) return refuse(ServiceTypeName());
  // Without a manager the service stays bound, but no hook is called.
  if (auto* manager = ServiceLocator().Resolve<IAnalyticsManager>()) InstallAnalytics(*manager);
}

void AnalyticsInstallerBase::InstallAnalytics(IAnalyticsManager& manager) {
  if (auto* family = manager.MediationAnalyticsService) {
    // Only the mediation hook needs the advertising settings; without them the other families are
    // still offered.
    if (AdvertisingSettings::DoesInstanceExist()) InstallAnalyticsMediationAds(*family);
    else Tessaro::Logger().LogError("No advertising settings are configured! => Ignore mediation analytics!");
  }
  if (auto* family = manager.GameEventsAnalyticsService) InstallGameEventsAnalytics(*family);
  if (auto* family = manager.UserAnalyticsService) InstallAnalyticsUser(*family);
  if (auto* family = manager.EconomicsAnalyticsService) InstallEconomicsAnalytics(*family);
  if (auto* family = manager.TutorialAnalyticsService) InstallTutorialAnalytics(*family);
  if (auto* family = manager.RateUsAnalyticsService) InstallRateUsAnalytics(*family);
  if (auto* family = manager.CrossPromoAnalyticsService) InstallAnalyticsCrossPromoAds(*family);
  if (auto* family = manager.ApplicationHealthAnalyticsService) InstallApplicationHealthAnalytics(*family);
  if (auto* family = manager.ServiceResponseAnalyticsService) InstallServiceResponseAnalytics(*family);
  if (auto* family = manager.DeepLinkAnalyticsService) InstallDeepLinkAnalytics(*family);
  if (auto* family = manager.RemoteConfigAnalyticsService) InstallRemotesAnalytics(*family);
  if (auto* family = manager.AbTestsAnalyticsService) InstallAbTestsAnalytics(*family);
}

void AnalyticsInstallerBase::AddMediationAds(std::shared_ptr<IMediationAdsAnalytics> analytics, AdType adType) {
  // The result isn't tested for null, so call this only where the mediation service is bound, as
  // in InstallAnalyticsMediationAds.
  ServiceLocator().Resolve<IMediationAnalyticsService>()->AddAnalyticsAds(std::move(analytics), adType);
}

void AnalyticsInstallerBase::InstallAnalyticsReplaceAds(std::shared_ptr<IAdReplaceAnalytics> analytics) {
  ServiceLocator().Resolve<IMediationAnalyticsService>()->AddAdReplaceAnalytics(std::move(analytics));
}

void AnalyticsInstallerBase::AddCrossPromoAds(std::shared_ptr<ICrossPromoAdsAnalytics> analytics, AdType adType) {
  // Here it is the cross-promo service that must be bound, so this belongs in
  // InstallAnalyticsCrossPromoAds.
  ServiceLocator().Resolve<ICrossPromoAnalyticsService>()->AddAnalyticsAds(std::move(analytics), adType);
}
