/*
 * Declares which families of events the service takes part in. The template base is given the type
 * of the service, and each protected override enters the objects of one family. Two of the
 * overrides use the family service they are handed; in the others the parameter has no name
 * because it is not needed.
 */
#pragma once

#include "analytics/framework/AbstractAnalyticsInstaller.h"
#include "analytics/velotrace/VelotraceService.h"

// Enters Velotrace into every family of events.
class VelotraceInstaller : public AbstractAnalyticsInstaller<VelotraceService> {
 public:
  // Binds the settings of the service, ahead of the Install methods.
  VelotraceInstaller();

 protected:
  void InstallAnalyticsMediationAds(IMediationAnalyticsService& family) override;
  void InstallGameEventsAnalytics(IGameEventsAnalyticsService& family) override;
  void InstallAnalyticsUser(IUserAnalyticsService&) override;
  void InstallEconomicsAnalytics(IEconomicsAnalyticsService&) override;
  void InstallTutorialAnalytics(ITutorialAnalyticsService&) override;
  void InstallRateUsAnalytics(IRateUsAnalyticsService&) override;
  void InstallAnalyticsCrossPromoAds(ICrossPromoAnalyticsService&) override;
  void InstallApplicationHealthAnalytics(IApplicationHealthAnalyticsService&) override;
  void InstallServiceResponseAnalytics(IServiceResponseAnalyticsService&) override;
  void InstallDeepLinkAnalytics(IDeepLinkAnalyticsService&) override;
  void InstallRemotesAnalytics(IRemoteConfigAnalyticsService&) override;
  void InstallAbTestsAnalytics(IAbTestsAnalyticsService&) override;
};
