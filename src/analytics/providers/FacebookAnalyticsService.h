#pragma once

#include "analytics/framework/AbstractAnalyticsInstaller.h"
#include "analytics/framework/AbstractAnalyticsService.h"
#include "sdk/kernel/SettingsAsset.h"

// Each build brings its own file of these; it is never committed.
class FacebookSDKSettings : public SingletonSettingsAsset<FacebookSDKSettings> {
 public:
  std::string AppName, AppId, ClientToken;

  static void Describe(Type<FacebookSDKSettings>& type);
};

// The adapter of Facebook, which is only told that the game was opened, and to limit its use of data. An event is an
// error.
class FacebookAnalyticsService : public AbstractAnalyticsService {
 public:
  std::string ServiceName() const override { return "Facebook"; }
  void Initialize(bool isTrackingEnabled) override;
  void SetFBAdvertiserTracking(bool value);
  using AbstractAnalyticsService::SendEvent;
  void SendEvent(const std::string& eventName, EventProperties properties, bool force) override {
    SendEventToService(eventName, properties, force);
  }

 protected:
  void SendEventToService(const std::string&, const EventProperties&, bool) override;

 private:
  void OnInitComplete();
  void FollowConsent();  // whatever the system allows, nobody is tracked who must be asked and hasn't agreed

  bool _isTrackingEnabled = false;
};

class FacebookAnalyticsInstaller : public AbstractAnalyticsInstaller<FacebookAnalyticsService> {
 public:
  FacebookAnalyticsInstaller();
};
