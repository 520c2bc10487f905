/*
 * Declares a remote value service on top of Firebase, with its settings, its listener for runtime
 * updates and its reader of A/B tests. Service, listener and installer each keep a reference to
 * the Firebase interface without owning it, so that object must outlive them. The service turns to
 * Firebase for known keys and answers false, 0 or nothing for others. Configure binds the three
 * parts together.
 */
#pragma once

#include <set>

#include "sdk/abtests/AbTests.h"
#include "sdk/remoteconfig/IFirebaseRemoteConfig.h"
#include "sdk/remoteconfig/IRemoteConfigService.h"

class FirebaseRemoteConfigSettings : public SingletonSettingsAsset<FirebaseRemoteConfigSettings> {
 public:
  // In seconds, so the default is 12 hours. It is passed to FetchAsync as the age up to which no
  // new values are asked for.
  int ExpirationTimeInSeconds = 43200;  // fetched values are this long as good as new
  // Tested both when tracking starts and when an update arrives.
  bool IsRuntimeUpdateSupported = false;

  static void Describe(Type<FirebaseRemoteConfigSettings>& type);
};

// Remote values from Firebase.
class FirebaseRemoteConfigService : public AbstractRemoteConfigService {
 public:
  explicit FirebaseRemoteConfigService(IFirebaseRemoteConfig& firebase = IFirebaseRemoteConfig::DefaultInstance())
      : _firebase(firebase) {}

  std::string ServiceName() const override { return "FBS"; }
  std::string RemoteConfigLabel() const override { return "[RemoteConfig] [Firebase] "; }
  void Initialize(const ConfigValues& defaults) override;
  void Fetch() override;
  void CancelFetch() override;

  bool GetBool(const std::string& key) override { return Knows(key) && _firebase.GetValue(key).BooleanValue(); }
  std::string GetString(const std::string& key) override {
    return Knows(key) ? _firebase.GetValue(key).StringValue : "";
  }
  // Narrows the 64-bit number, so one beyond the range of int wraps: with 32 bits, 4294967297
  // reads as 1.
  int GetInt(const std::string& key) override { return int(GetLong(key)); }
  int64_t GetLong(const std::string& key) override { return Knows(key) ? _firebase.GetValue(key).LongValue() : 0; }
  float GetFloat(const std::string& key) override { return float(GetDouble(key)); }
  double GetDouble(const std::string& key) override { return Knows(key) ? _firebase.GetValue(key).DoubleValue() : 0; }
  std::vector<uint8_t> GetBytes(const std::string& key) override;
  using IValuesGetter::GetEnum;
  std::optional<int> GetEnum(const std::string& key, std::span<const EnumName> names) override;
  ConfigValues GetAllKeyValues() const override;

 protected:
  void UpdateValues(std::function<void()> done) override;
  void CacheKeys() override;
  RemoteConfigStatus GetActualStatus() override;

 private:
  bool Knows(const std::string& key) const;
  Routine FetchIE();
  Routine ActivateIE(std::function<void()> done);
  void OnFetchCompleted(const ServiceTask& fetch);

  IFirebaseRemoteConfig& _firebase;
  // Keys the getters accept: those of the defaults at first, later the list from Firebase.
  std::set<std::string> _keys;
  // Null until the first fetch, and replaced by the next one.
  std::shared_ptr<bool> _cancelled;  // of the running fetch
};

// Hears of values that the publisher changes while the game runs.
class FirebaseRemoteConfigUpdateListener : public IRemoteConfigUpdateListener {
 public:
  explicit FirebaseRemoteConfigUpdateListener(
      IFirebaseRemoteConfig& firebase = IFirebaseRemoteConfig::DefaultInstance())
      : _firebase(firebase) {}
  void StartTracking() override;
  void StopTracking() override;

 private:
  void OnConfigUpdated(const std::string& error, const std::vector<std::string>& keys);

  IFirebaseRemoteConfig& _firebase;
  // True exactly while the handler is subscribed to ConfigUpdated.
  bool _isTracking = false;
};

// The player's tests are pairs of remote values: "AbTestName7" and "AbTestGroup7".
class FirebaseAbTestInstaller : public AbTestInstallerBase {
 public:
  explicit FirebaseAbTestInstaller(IFirebaseRemoteConfig& firebase = IFirebaseRemoteConfig::DefaultInstance())
      : _firebase(firebase) {}

 protected:
  void UpdateABTestData() override;

 private:
  // Asked for the keys alone; names and groups are read through RemoteConfig().
  IFirebaseRemoteConfig& _firebase;
};

class FirebaseRemoteConfigConfigurator {
 public:
  static void Configure();  // when Firebase is the preferred service
};
