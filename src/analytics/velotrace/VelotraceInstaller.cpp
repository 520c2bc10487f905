/*
 * Creates the objects that carry each family of events to the service and enters them under the
 * interfaces of that family. They are all built on the same *Service(), so they share one client
 * and one start. Families with special needs get a Velo class, the others a common or abstract one
 * as it is. The A/B tests have no object in between: the service itself is bound.
 */
#include "analytics/velotrace/VelotraceInstaller.h"

#include "analytics/families/PlayerAnswersAnalytics.h"
#include "analytics/performance/ApplicationHealthAnalytics.h"
#include "analytics/velotrace/VeloAdsAnalytics.h"
#include "analytics/velotrace/VeloGameEventsAnalytics.h"
#include "analytics/velotrace/VelotraceUser.h"

// The settings are bound on construction, so they can be resolved before any family is installed.
VelotraceInstaller::VelotraceInstaller() { Tessaro::ServiceLocator().Bind(&VelotraceSettings::Instance()); }

void VelotraceInstaller::InstallAnalyticsMediationAds(IMediationAnalyticsService& family) {
  family.AddMediationInitializationAnalytics(std::make_shared<VeloMediationInitializationAnalytics>(*Service()));
  AddMediationAds(std::make_shared<VeloMediationBannerAdsAnalytics>(*Service()), AdType::Banner);
  // The ad type given here and the one that the class passes to its own base have to agree; the
  // same holds for the rewarded class below.
  AddMediationAds(std::make_shared<VeloMediationInterstitialAdsAnalytics>(*Service()), AdType::Interstitial);
  AddMediationAds(std::make_shared<VeloMediationRewardedAdsAnalytics>(*Service()), AdType::RewardedVideo);
  // The swap of a video for an interstitial is no ad of one type, so it is installed apart from
  // the three above.
  InstallAnalyticsReplaceAds(std::make_shared<VeloAdReplaceAnalytics>(*Service()));
}

void VelotraceInstaller::InstallGameEventsAnalytics(IGameEventsAnalyticsService& family) {
  // One object serves both interfaces, so both lead to the same instance and whatever state it
  // keeps.
  Enter<ICoreProgressionAnalytics, IDeepGameEventsAnalytics>(
      std::make_shared<VeloGameEventsAnalytics>(family, *Service()));
}

void VelotraceInstaller::InstallAnalyticsUser(IUserAnalyticsService&) {
  // A single VelotraceUser stands behind both interfaces, so its constructor, which takes over
  // stored ids, runs once here. Conversions go to an object of their own.
  Enter<IUserAnalytics, IUserIdAnalytics>(std::make_shared<VelotraceUser>(*Service()));
  Enter<IConversionAnalytics>(std::make_shared<AbstractConversionAnalytics>(*Service()));
}

void VelotraceInstaller::InstallEconomicsAnalytics(IEconomicsAnalyticsService&) {
  Enter<IEconomicsAnalytics>(std::make_shared<AbstractEconomicsAnalytics>(*Service()));
}

void VelotraceInstaller::InstallTutorialAnalytics(ITutorialAnalyticsService&) {
  Enter<ITutorialAnalytics>(std::make_shared<CommonTutorialAnalytics>(*Service()));
}

void VelotraceInstaller::InstallRateUsAnalytics(IRateUsAnalyticsService&) {
  Enter<IRateUsAnalytics>(std::make_shared<CommonRateUsAnalytics>(*Service()));
}

void VelotraceInstaller::InstallDeepLinkAnalytics(IDeepLinkAnalyticsService&) {
  Enter<IDeepLinkAnalytics>(std::make_shared<CommonDeepLinkAnalytics>(*Service()));
}

void VelotraceInstaller::InstallAnalyticsCrossPromoAds(ICrossPromoAnalyticsService&) {
  // Of the cross-promotion ads only banners are entered.
  AddCrossPromoAds(std::make_shared<VeloCrossPromoBannerAdsAnalytics>(*Service()), AdType::Banner);
}

void VelotraceInstaller::InstallApplicationHealthAnalytics(IApplicationHealthAnalyticsService&) {
  Enter<IApplicationHealthAnalytics>(std::make_shared<AbstractApplicationHealthAnalytics>(*Service()));
}

void VelotraceInstaller::InstallServiceResponseAnalytics(IServiceResponseAnalyticsService&) {
  Enter<IServiceResponseAnalytics>(std::make_shared<AbstractServicesResponseAnalytics>(*Service()));
}

void VelotraceInstaller::InstallRemotesAnalytics(IRemoteConfigAnalyticsService&) {
  Enter<IRemoteConfigAnalytics>(std::make_shared<AbstractRemoteConfigAnalytics>(*Service()));
}

void VelotraceInstaller::InstallAbTestsAnalytics(IAbTestsAnalyticsService&) {
  // VelotraceService implements IAbTestsAnalytics through IVelotrace, so it can be added as the
  // instance without an adapter.
  ServiceLocator().Bind<IAbTestsAnalytics>().AddInstance(Service());
}
