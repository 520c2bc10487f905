#pragma once

#include "analytics/families/ServicesAnalytics.h"
#include "analytics/framework/AbstractAnalyticsService.h"
#include "analytics/velotrace/Velotrace.h"
#include "sdk/kernel/SettingsAsset.h"

// Each build brings its own file of these; it is never committed.
class VelotraceSettings : public SingletonSettingsAsset<VelotraceSettings> {
 public:
  const std::string& AndroidApiKey() const { return _apiKey.Android; }
  const std::string& AndroidServerName() const { return _serverName.Android; }

  static void Describe(Type<VelotraceSettings>& type);

 private:
  PlatformSpecificStringSetting _apiKey, _serverName{"EU1", "EU1", "EU1"};
};

// What Velotrace can be told besides events.
class IVelotrace : public IAbTestsAnalytics {
 public:
  virtual void ForceSendEvents() = 0;
  virtual void SetAppsFlyerId(const std::string& id) = 0;
  virtual void SetGameLevelNumber(int level, std::optional<int> stage = {}) = 0;
  virtual void SetMinTimeBetweenSessionsMillis(int64_t milliseconds) = 0;
};

// The adapter of Velotrace, which hears of everything and starts first. What it is told before then waits, as events
// do.
class VelotraceService : public AbstractAnalyticsService, public IVelotrace {
 public:
  std::string ServiceName() const override { return "Velotrace"; }
  int Priority() const override { return 10; }
  void Initialize(bool isTrackingEnabled) override;

  void ForceSendEvents() override;
  void SetAbProperties(const std::string& remoteServiceAbbreviation,
                       const std::map<std::string, std::string>& properties) override;
  void RemoveAbProperties() override;
  void SetAppsFlyerId(const std::string& id) override;
  void SetGameLevelNumber(int level, std::optional<int> stage = {}) override;
  void SetMinTimeBetweenSessionsMillis(int64_t milliseconds) override;

 protected:
  void SendEventToService(const std::string& eventName, const EventProperties& properties, bool force) override;

 private:
  std::optional<Velotrace> _client;  // from its start on
};
