#pragma once

#include "analytics/appsflyer/IAppsFlyerAnalytics.h"
#include "analytics/framework/AbstractAnalyticsService.h"

class AppsFlyerSettings;
class IAppsFlyerListener;
class LoggingSettings;
struct ServiceResponseData;

// The adapter of the attribution service, which takes every value of an event as a text. Its SDK comes up in two steps:
// initialised early, so that it misses no link, and started only when the player has answered on his privacy.
class AppsFlyerAnalyticsService : public AbstractAnalyticsService, public IAppsFlyerAnalytics {
 public:
  static constexpr float IdCheckInterval = 30;  // real seconds

  std::string ServiceName() const override { return "AppsFlyer"; }
  void ResolveDependencies(ServiceLocator& locator) override;
  void PreInitialize();
  void Initialize(bool isTrackingEnabled) override;

  std::string GetUserId() const override;
  void SendAdRevenue(const AdRevenueData& revenue,
                     const std::map<std::string, std::string>& additionalData = {}) override;

 protected:
  void SendEventToService(const std::string& eventName, const EventProperties& properties, bool force) override;

 private:
  IAppsFlyerListener* CreateAndBindAppsFlyerListener();
  void OnResponseReceived(const ServiceResponseData& response);
  void StartAppsFlyerIdCheck();
  Routine WatchAppsFlyerId();

  ServiceLocator* _locator = nullptr;
  const AppsFlyerSettings* _settings = nullptr;
  const LoggingSettings* _loggingSettings = nullptr;
  Ref<Component> _listener;
};
