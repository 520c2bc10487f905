#pragma once

#include <map>

#include "sdk/kernel/ServiceTask.h"

// The calls that are made on the Firebase Remote Config service.
class IFirebaseRemoteConfig {
 public:
  enum class FetchStatus { Success = 0, Failure = 1, Pending = 2 };
  struct ConfigInfo {
    double FetchTime = 0;  // of the last success, in seconds since 1970; 0 before the first
    FetchStatus LastFetchStatus = FetchStatus::Pending;
    std::string LastFetchFailureReason = "Invalid";
  };
  enum class ValueSource { StaticValue = 0, RemoteValue = 1, DefaultValue = 2 };
  struct ConfigValue {
    std::string StringValue;
    ValueSource Source = ValueSource::StaticValue;

    bool BooleanValue() const;  // true for "1", "true", "t", "yes", "y" and "on"
    int64_t LongValue() const;
    double DoubleValue() const;
    std::vector<uint8_t> ByteArrayValue() const { return {StringValue.begin(), StringValue.end()}; }
  };

  static IFirebaseRemoteConfig& DefaultInstance();

  virtual ~IFirebaseRemoteConfig() = default;
  // Values that the publisher has changed; an error text, or the keys.
  Event<const std::string&, const std::vector<std::string>&> ConfigUpdated;

  virtual ConfigInfo Info() const = 0;
  virtual std::vector<std::string> Keys() const = 0;
  virtual std::map<std::string, ConfigValue> AllValues() const = 0;
  virtual std::shared_ptr<ServiceTask> SetDefaultsAsync(const std::map<std::string, std::string>& defaults) = 0;
  // Asks for new values unless the last ones are younger than that many seconds.
  virtual std::shared_ptr<ServiceTask> FetchAsync(double cacheExpiration) = 0;
  virtual std::shared_ptr<ServiceTask> ActivateAsync() = 0;  // what was fetched is used from here on
  virtual ConfigValue GetValue(const std::string& key) const = 0;
};

constexpr auto EnumNames(IFirebaseRemoteConfig::FetchStatus) {
  return std::to_array<EnumName>({{"Success", 0}, {"Failure", 1}, {"Pending", 2}});
}
