#pragma once

#include "sdk/abtests/AbTests.h"
#include "sdk/remoteconfig/IGameAnalytics.h"
#include "sdk/remoteconfig/IRemoteConfigService.h"

class GameAnalyticsRemoteConfigSettings : public SingletonSettingsAsset<GameAnalyticsRemoteConfigSettings> {
 public:
  int TimeOut = 5;  // seconds that a fetch waits

  static void Describe(Type<GameAnalyticsRemoteConfigSettings>& type);
};

// Remote values from GameAnalytics, which gets them along with its own start: a fetch only waits for that, and values
// that come later count as another fetch. Where it has none for a key, the default answers.
class GameAnalyticsRemoteConfigService : public AbstractRemoteConfigService {
 public:
  explicit GameAnalyticsRemoteConfigService(IGameAnalytics& source = IGameAnalytics::DefaultInstance())
      : _source(source) {}
  ~GameAnalyticsRemoteConfigService() override;

  std::string ServiceName() const override { return "GMA"; }
  std::string RemoteConfigLabel() const override { return "[RemoteConfig] [GA]"; }
  void Initialize(const ConfigValues& defaults) override;
  void Fetch() override;
  void CancelFetch() override;

  std::string GetString(const std::string& key) override;
  bool GetBool(const std::string& key) override { return Read(key).BoolValue(); }
  int GetInt(const std::string& key) override { return Read(key).IntValue(); }
  int64_t GetLong(const std::string& key) override { return Read(key).LongValue(); }
  float GetFloat(const std::string& key) override { return float(GetDouble(key)); }
  double GetDouble(const std::string& key) override;               // a comma is no point here
  std::vector<uint8_t> GetBytes(const std::string& key) override;  // throws for what isn't Base64
  using IValuesGetter::GetEnum;
  std::optional<int> GetEnum(const std::string& key, std::span<const EnumName> names) override {
    return Read(key).GetEnum(names);
  }
  ConfigValues GetAllKeyValues() const override;

 protected:
  void CacheKeys() override {}
  RemoteConfigStatus GetActualStatus() override;

 private:
  ConfigValue Read(const std::string& key) { return GetString(key); }
  Routine WaitForRemotes();
  void StopWaiting();
  void OnRemoteConfigsUpdated() { CompleteFetch(false, false); }
  void CompleteFetch(bool timedOut, bool cancelled);

  IGameAnalytics& _source;
  ConfigValues _defaults;
  RoutineHandle _wait;
};

// Never has news: they reach the service from GameAnalytics itself.
class GameAnalyticsRemoteConfigUpdateListener : public IRemoteConfigUpdateListener {
 public:
  void StartTracking() override {}
  void StopTracking() override {}
};

// The player is in one test at most. Its name is the remote value under the first 16 letters of its id, else those.
class GameAnalyticsAbTestInstaller : public AbTestInstallerBase {
 protected:
  void UpdateABTestData() override;
};

class GameAnalyticsRemoteConfigConfiguration {
 public:
  static void Configure();  // when GameAnalytics is the preferred service
};
