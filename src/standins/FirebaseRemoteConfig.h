#pragma once

#include "sdk/remoteconfig/IFirebaseRemoteConfig.h"

// Remote values from the script: "FirebaseRemoteConfig.Fetch" answers with "values", texts by key. Without a connection
// every fetch fails.
class FirebaseRemoteConfig : public IFirebaseRemoteConfig {
 public:
  ConfigInfo Info() const override { return _info; }
  std::vector<std::string> Keys() const override;
  std::map<std::string, ConfigValue> AllValues() const override;
  ConfigValue GetValue(const std::string& key) const override;
  std::shared_ptr<ServiceTask> SetDefaultsAsync(const std::map<std::string, std::string>& defaults) override;
  std::shared_ptr<ServiceTask> FetchAsync(double cacheExpiration) override;
  std::shared_ptr<ServiceTask> ActivateAsync() override;

  // For tests and developers: the publisher sets values while the game runs.
  void Publish(const std::map<std::string, std::string>& values);

 private:
  void OnFetched(const engine::Value& answer, const std::shared_ptr<ServiceTask>& task);

  ConfigInfo _info;
  std::map<std::string, std::string> _defaults, _fetched, _active;
};
