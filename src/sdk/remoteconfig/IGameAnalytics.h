#pragma once

#include "Common.h"

// The outside service GameAnalytics. The analytics module starts it; it then fetches its remote values by itself. All
// of it is for the main thread.
class IGameAnalytics {
 public:
  virtual ~IGameAnalytics() = default;
  static IGameAnalytics& DefaultInstance();

  Event<> RemoteConfigsUpdated;

  virtual void SetEnabledInfoLog(bool enabled) = 0;
  virtual void Initialize(const std::string& gameKey, const std::string& secretKey) = 0;
  virtual bool IsInitializeCalled() const = 0;
  virtual void SubscribeToAdImpressions() = 0;  // it hears of their revenue from the mediation service itself

  virtual bool IsRemoteConfigsReady() const = 0;
  virtual std::string GetRemoteConfigsContentAsJson() const = 0;
  virtual std::string GetRemoteConfigsContentAsString() const = 0;                      // "key:value,key:value"
  virtual std::string GetRemoteConfigsValueAsString(const std::string& key) const = 0;  // empty without one
  virtual std::string GetABTestingId() const = 0;                                       // empty outside any test
  virtual std::string GetABTestingVariantId() const = 0;
};
