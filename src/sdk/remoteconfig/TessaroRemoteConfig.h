/*
 * Places a cache between the game and the remote service, so that values can be read before,
 * during and after a fetch. The service's events drive the private handlers, which refresh the
 * cache and pass the news on.
 */
#pragma once

#include "sdk/remoteconfig/IRemoteConfigService.h"

// Only pointers and references to it are used here, so its header isn't needed.
class IRemoteConfigData;

// The remote values for everyone: the defaults first, then what the service fetches, kept in a cache.
class TessaroRemoteConfig : public IRemoteConfig {
 public:
  // --- values ---
  bool GetBool(const std::string& key) override;
  std::string GetString(const std::string& key) override;
  int GetInt(const std::string& key) override;
  int64_t GetLong(const std::string& key) override;
  float GetFloat(const std::string& key) override;
  double GetDouble(const std::string& key) override;
  std::vector<uint8_t> GetBytes(const std::string& key) override;
  using IValuesGetter::GetEnum;
  // The using line above keeps the base's other forms of GetEnum visible, which this override
  // would hide.
  std::optional<int> GetEnum(const std::string& key, std::span<const EnumName> names) override;
  // Returns a copy, which stays as it is when the cache is replaced.
  ConfigValues GetAllKeyValues() const override { return _cache.KeyValues(); }

  // --- life ---
  RemoteConfigStatus Status() const override { return _cache.Status(); }
  // True once Initialize has run, even without a service.
  bool IsServiceInitialized() const override { return _isServiceInitialized; }
  // True from the first status that the service tells, so it stays false without one.
  bool IsFullyInitialized() const override { return _isFullyInitialized; }
  const RemotesCache& Cache() const override { return _cache; }
  void Initialize() override;
  IRemoteConfig& StopFetch() override;
  // New values are ignored from here until CheckForUpdates unlocks the cache.
  IRemoteConfig& LockStatus() override;
  IRemoteConfig& UpdateCache() override;
  void CheckForUpdates() override;
  void LogAllKeyValues() override;

 protected:
  std::string WrongTypeText(const std::type_info& type, const std::string& key) const override;

 private:
  template <class T>
  T Get(const std::string& key, T (ConfigValue::*cached)() const, T (IValuesGetter::*direct)(const std::string&));
  std::string Label() const { return _service ? _service->RemoteConfigLabel() : "[RemoteConfig] "; }
  void StartService(const ConfigValues& defaults);
  void RegisterData();
  void Update(IRemoteConfigData& data);
  void Fetch();
  void OnStatusChanged(RemoteConfigStatus status);
  void OnValuesUpdated();
  void OnFetchError(const RemoteConfigError& error);
  void OnFetched();
  IRemoteConfigAnalyticsService::Values Texts() const;

  RemotesCache _cache;
  // Not owned. Empty until RegisterData, so an earlier UpdateCache has no records to update.
  std::vector<IRemoteConfigData*> _remoteData;
  IRemoteConfigService* _service = nullptr;  // may be missing, and so may be the next
  IRemoteConfigAnalyticsService* _analytics = nullptr;
  bool _isFirstUpdate = true, _isServiceInitialized = false, _isFullyInitialized = false;
};
