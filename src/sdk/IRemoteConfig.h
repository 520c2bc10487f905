#pragma once

#include "Common.h"

enum class RemoteConfigStatus { NotInitialized = 0, Defaults = 1, Remotes = 2, Cached = 3 };

// Values by key that the publisher can change from outside.
class IRemoteConfig {
 public:
  virtual ~IRemoteConfig() = default;
  virtual bool GetBool(const std::string& key) = 0;
  virtual int GetInt(const std::string& key) = 0;

  Event<RemoteConfigStatus> StatusChanged;
};
