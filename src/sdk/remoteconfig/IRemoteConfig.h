#pragma once

#include "sdk/remoteconfig/ConfigValue.h"

enum class RemoteConfigStatus {
  NotInitialized = 0,
  Defaults = 1,  // those that came with the game
  Remotes = 2,   // the publisher's, fetched just now
  Cached = 3     // the publisher's, from an earlier fetch
};
constexpr auto EnumNames(RemoteConfigStatus) {
  return std::to_array<EnumName>({{"NotInitialized", 0}, {"Defaults", 1}, {"Remotes", 2}, {"Cached", 3}});
}

// What went wrong with a fetch.
struct RemoteConfigError {
  enum class Types { FetchFailed = 0, FetchPending = 1, ActivationFailed = 2, Cancelled = 3, Timeout = 4, Other = 5 };
  Types ErrorType = Types::Other;
  std::string Log;
};

// Values by key. A key that is missing everywhere reads as false, 0 or nothing.
class IValuesGetter {
 public:
  virtual ~IValuesGetter() = default;
  virtual bool GetBool(const std::string& key) = 0;
  virtual std::string GetString(const std::string& key) = 0;
  virtual int GetInt(const std::string& key) = 0;
  virtual int64_t GetLong(const std::string& key) = 0;
  virtual float GetFloat(const std::string& key) = 0;
  virtual double GetDouble(const std::string& key) = 0;
  virtual std::vector<uint8_t> GetBytes(const std::string& key) = 0;
  virtual std::optional<int> GetEnum(const std::string& key, std::span<const EnumName> names) = 0;
  template <class E>
  E GetEnum(const std::string& key) {
    return E(GetEnum(key, EnumNames(E{})).value_or(0));
  }
};

class IRemoteConfigStatus {
 public:
  virtual ~IRemoteConfigStatus() = default;
  Event<RemoteConfigStatus> StatusChanged;
  virtual RemoteConfigStatus Status() const = 0;
};

class IValuesCollector {
 public:
  virtual ~IValuesCollector() = default;
  virtual ConfigValues GetAllKeyValues() const = 0;
};

// The values as they were last taken from the service, and where they come from.
class RemotesCache {
 public:
  RemoteConfigStatus Status() const { return _status; }
  bool IsLocked() const { return _isLocked; }
  const ConfigValues& KeyValues() const { return _keyValues; }

  void SaveCache(RemoteConfigStatus status, ConfigValues data);  // nothing while it is locked
  void SetLock(bool isLocked) { _isLocked = isLocked; }

 private:
  RemoteConfigStatus _status = RemoteConfigStatus::NotInitialized;
  bool _isLocked = false;
  ConfigValues _keyValues;
};

// Values that the publisher can change from outside: AppContext::Instance->GameConfigModule->RemoteConfig in the game.
//
//   bool infinite = remotes->GetBool("InfinitePlayerReserve");
//
// What the game needs before the first fetch stands in content/data/sdk/RemoteConfigDefaults.json.
class IRemoteConfig : public IValuesGetter, public IRemoteConfigStatus, public IValuesCollector {
 public:
  Event<> ServiceInitialized;  // defaults can be read
  Event<> FullyInitialized;    // the service has answered for the first time, if only with an error
  Event<const RemoteConfigError&> Error;

  virtual bool IsServiceInitialized() const = 0;
  virtual bool IsFullyInitialized() const = 0;
  virtual const RemotesCache& Cache() const = 0;
  virtual void Initialize() = 0;
  virtual IRemoteConfig& StopFetch() = 0;
  virtual IRemoteConfig& LockStatus() = 0;  // nothing changes any more, until CheckForUpdates
  virtual IRemoteConfig& UpdateCache() = 0;
  virtual void CheckForUpdates() = 0;  // fetches again
  virtual void LogAllKeyValues() = 0;
  // At once when that has happened already.
  void InvokeOnFullyInitialized(std::function<void(RemoteConfigStatus)> action);
  void InvokeOnServiceInitialized(std::function<void()> action);

  // By the wanted type; throws for one that no value can have.
  template <class T>
  T GetValue(const std::string& key) {
    if constexpr (std::is_enum_v<T>) return GetEnum<T>(key);
    else if constexpr (std::is_same_v<T, std::string>) return GetString(key);
    else if constexpr (std::is_same_v<T, int>) return GetInt(key);
    else if constexpr (std::is_same_v<T, bool>) return GetBool(key);
    else if constexpr (std::is_same_v<T, float>) return GetFloat(key);
    else if constexpr (std::is_same_v<T, double>) return GetDouble(key);
    else if constexpr (std::is_same_v<T, int64_t>) return GetLong(key);
    else if constexpr (std::is_same_v<T, std::vector<uint8_t>>) return GetBytes(key);
    else throw std::runtime_error(WrongTypeText(typeid(T), key));
  }

 protected:
  virtual std::string WrongTypeText(const std::type_info& type, const std::string& key) const = 0;
};
