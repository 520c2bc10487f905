#pragma once

#include "analytics/framework/AbstractAnalyticsInstaller.h"
#include "analytics/framework/AbstractAnalyticsService.h"
#include "sdk/kernel/SettingsAsset.h"

// Each build brings its own file of these; it is never committed.
class GAAnalyticsSettings : public SingletonSettingsAsset<GAAnalyticsSettings> {
 public:
  PlatformSpecificStringSetting GameKey, SecretKey;
  int WebGlAnalyticsTypesMask = 3;

  bool IsEventEnabled(int type) const { return (WebGlAnalyticsTypesMask & type) == type; }

  static void Describe(Type<GAAnalyticsSettings>& type);
};

// The adapter of GameAnalytics, which is only started: it counts sessions by itself, and may be where the remote values
// come from. An event is an error.
class GAAnalyticsService : public AbstractAnalyticsService {
 public:
  std::string ServiceName() const override { return "GameAnalytics"; }
  void Initialize(bool isTrackingEnabled) override;
  using AbstractAnalyticsService::SendEvent;
  void SendEvent(const std::string& eventName, EventProperties properties, bool force) override {
    SendEventToService(eventName, AttachGlobalParameters(std::move(properties)), force);
  }

 protected:
  void SendEventToService(const std::string&, const EventProperties&, bool) override;
};

class GAAnalyticsInstaller : public AbstractAnalyticsInstaller<GAAnalyticsService> {
 public:
  GAAnalyticsInstaller();
};
