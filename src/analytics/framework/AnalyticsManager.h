#pragma once

#include "analytics/framework/AnalyticsParameters.h"
#include "sdk/kernel/ServiceLocator.h"
#include "sdk/kernel/ServicesInitializer.h"

class IAbTestsAnalyticsService;
class IApplicationHealthAnalyticsService;
class ICrossPromoAnalyticsService;
class IDeepLinkAnalyticsService;
class IEconomicsAnalyticsService;
class IGameEventsAnalyticsService;
class IMediationAnalyticsService;
class IRateUsAnalyticsService;
class IRemoteConfigAnalyticsService;
class IServiceResponseAnalyticsService;
class ITutorialAnalyticsService;
class IUserAnalyticsService;

// What the analytics module starts with; bound just before it does.
class IAnalyticsManagerSettings {
 public:
  virtual ~IAnalyticsManagerSettings() = default;
  bool IsTrackingEnabled = true, UseLegacyEventSystem = false;
  Ref<Object> Parent;  // for what the services put into the scene
  std::vector<IAnalytics*> Services;
};
class AnalyticsManagerSettings : public IAnalyticsManagerSettings {};

// Starts the analytics services, and leads to them and to the families of events. A family takes a notice and hands it
// to one small object for each service that wants it, which words that service's event.
class IAnalyticsManager {
 public:
  virtual ~IAnalyticsManager() = default;
  IMediationAnalyticsService* MediationAnalyticsService = nullptr;
  IGameEventsAnalyticsService* GameEventsAnalyticsService = nullptr;
  IUserAnalyticsService* UserAnalyticsService = nullptr;
  IEconomicsAnalyticsService* EconomicsAnalyticsService = nullptr;
  ITutorialAnalyticsService* TutorialAnalyticsService = nullptr;
  IRateUsAnalyticsService* RateUsAnalyticsService = nullptr;
  ICrossPromoAnalyticsService* CrossPromoAnalyticsService = nullptr;
  IApplicationHealthAnalyticsService* ApplicationHealthAnalyticsService = nullptr;
  IServiceResponseAnalyticsService* ServiceResponseAnalyticsService = nullptr;
  IDeepLinkAnalyticsService* DeepLinkAnalyticsService = nullptr;
  IRemoteConfigAnalyticsService* RemoteConfigAnalyticsService = nullptr;
  IAbTestsAnalyticsService* AbTestsAnalyticsService = nullptr;

  virtual bool IsInitialized() const = 0;
  virtual Routine Initialize() = 0;  // until every service has answered, or has had its time
  template <class T>
  T* GetService() const {  // null unless it has started
    for (IInitializable* service : Available())
      if (auto* wanted = dynamic_cast<T*>(service)) return wanted;
    return nullptr;
  }

  virtual void SetGlobalEventParameter(std::string_view key, const engine::Value& value,
                                       AnalyticsServicesMask mask) = 0;
  virtual void RemoveGlobalEventParameter(std::string_view key, AnalyticsServicesMask mask) = 0;
  virtual void ClearGlobalEventParameters(AnalyticsServicesMask mask) = 0;

 private:
  virtual const std::vector<IInitializable*>& Available() const = 0;
};

class AnalyticsManager : public ServicesInitializer, public IAnalyticsManager, public IResolvable {
 public:
  // Real seconds that the game's start waits for them. One that answers later starts then, and gets its events.
  static constexpr float ServicesTimeout = 3;

  void ResolveDependencies(ServiceLocator& locator) override;
  bool IsInitialized() const override { return ServicesInitializer::IsInitialized(); }
  Routine Initialize() override;

  void SetGlobalEventParameter(std::string_view key, const engine::Value& value, AnalyticsServicesMask mask) override {
    _registry->Set(key, value, mask);
  }
  void RemoveGlobalEventParameter(std::string_view key, AnalyticsServicesMask mask) override {
    _registry->Remove(key, mask);
  }
  void ClearGlobalEventParameters(AnalyticsServicesMask mask) override { _registry->Clear(mask); }

 protected:
  void BeforeInitializationCallback(InitializationStatus) override;

 private:
  const std::vector<IInitializable*>& Available() const override { return AvailableServices(); }

  IAnalyticsGlobalParametersRegistry* _registry = nullptr;
};
