#pragma once

#include "analytics/framework/AbstractAnalyticsInstaller.h"
#include "analytics/framework/AbstractAnalyticsService.h"
#include "sdk/kernel/SettingsAsset.h"

// Each build brings its own file of these; it is never committed.
class AppMetricaSettings : public SingletonSettingsAsset<AppMetricaSettings> {
 public:
  std::string ApiKey;
  bool IsAdRevenueSendingEnabled = false;

  static void Describe(Type<AppMetricaSettings>& type);
};

// The adapter of AppMetrica.
class AppMetricaAnalyticsService : public AbstractAnalyticsService {
 public:
  std::string ServiceName() const override { return "AppMetrica"; }
  void Initialize(bool isTrackingEnabled) override;
  void ForceSendEvents();  // what it has gathered goes out now, or as soon as it has started

 protected:
  void SendEventToService(const std::string& eventName, const EventProperties& properties, bool force) override;
};

// AppMetrica hears at once of levels, stages, and videos and interstitials that are to be shown or have paid; and in
// its own time of currencies, tutorials, stars and deep links.
class AppMetricaInstaller : public AbstractAnalyticsInstaller<AppMetricaAnalyticsService> {
 public:
  AppMetricaInstaller();

 protected:
  void InstallAnalyticsMediationAds(IMediationAnalyticsService&) override;
  void InstallGameEventsAnalytics(IGameEventsAnalyticsService& family) override;
  void InstallEconomicsAnalytics(IEconomicsAnalyticsService&) override;
  void InstallTutorialAnalytics(ITutorialAnalyticsService&) override;
  void InstallRateUsAnalytics(IRateUsAnalyticsService&) override;
  void InstallDeepLinkAnalytics(IDeepLinkAnalyticsService&) override;
};
