/*
 * Splits installation into a fixed sequence and the parts that vary. The base holds the sequence
 * and empty hooks, the template supplies binding and lookup for one service type, and a concrete
 * installer overrides just the hooks for the families its service wants. Those hooks run after
 * binding, so they may use Service().
 */
#pragma once

#include "analytics/ads/IMediationAnalyticsService.h"
#include "analytics/framework/AnalyticsManager.h"
#include "sdk/kernel/ServiceInstaller.h"

// Binds one adapter and offers it each family of events. A hook enters the service's own object for that family:
//
//   void InstallTutorialAnalytics(ITutorialAnalyticsService&) override {
//     Enter<ITutorialAnalytics>(std::make_shared<CommonTutorialAnalytics>(*Service()));
//   }
class AnalyticsInstallerBase : public AbstractServiceInstaller {
 public:
  // Must be set before Install runs, which reads it once and, when it is false, returns without
  // binding or logging.
  bool IsEnabled = true;
  InstallerPriority Priority() const override { return InstallerPriority::AnalyticsService; }

 protected:
  void Install() override;
  // The hooks do nothing by default, so a family whose hook isn't overridden gets no object from
  // this installer.
  virtual void InstallAnalyticsMediationAds(IMediationAnalyticsService&) {}
  virtual void InstallGameEventsAnalytics(IGameEventsAnalyticsService&) {}
  virtual void InstallAnalyticsUser(IUserAnalyticsService&) {}
  virtual void InstallEconomicsAnalytics(IEconomicsAnalyticsService&) {}
  virtual void InstallTutorialAnalytics(ITutorialAnalyticsService&) {}
  virtual void InstallRateUsAnalytics(IRateUsAnalyticsService&) {}
  virtual void InstallAnalyticsCrossPromoAds(ICrossPromoAnalyticsService&) {}
  virtual void InstallApplicationHealthAnalytics(IApplicationHealthAnalyticsService&) {}
  virtual void InstallServiceResponseAnalytics(IServiceResponseAnalyticsService&) {}
  virtual void InstallDeepLinkAnalytics(IDeepLinkAnalyticsService&) {}
  virtual void InstallRemotesAnalytics(IRemoteConfigAnalyticsService&) {}
  virtual void InstallAbTestsAnalytics(IAbTestsAnalyticsService&) {}

  // For the hooks on adverts: the object is told of that type from then on.
  void AddMediationAds(std::shared_ptr<IMediationAdsAnalytics> analytics, AdType adType);
  // Takes no type of advert, unlike its neighbours, and needs the mediation service to be bound.
  void InstallAnalyticsReplaceAds(std::shared_ptr<IAdReplaceAnalytics> analytics);
  void AddCrossPromoAds(std::shared_ptr<ICrossPromoAdsAnalytics> analytics, AdType adType);
  // Adds one object under each of these interfaces.
  template <class... Interface, class T>
  void Enter(const std::shared_ptr<T>& object) {
    (ServiceLocator().template Bind<Interface>().AddInstance(std::shared_ptr<Interface>(object)), ...);
  }

 private:
  // False stops Install before any hook, with ServiceTypeName in the error.
  virtual bool BindService() = 0;
  virtual std::string ServiceTypeName() const = 0;
  void InstallAnalytics(IAnalyticsManager& manager);
};

template <class TService>
class AbstractAnalyticsInstaller : public AnalyticsInstallerBase {
 protected:
  // Gives the singleton that BindService bound, so the objects of all hooks send through the same
  // adapter and share its cache.
  TService* Service() const { return ServiceLocator().template Resolve<TService>(); }

 private:
  bool BindService() override {
    // Resolving at once makes the service exist before the hooks run, and a null result becomes
    // false.
    return ServiceLocator().template Bind<TService>().template AsSingleton<TService>().Resolve();
  }
  std::string ServiceTypeName() const override { return NameOfType(typeid(TService)); }
};
