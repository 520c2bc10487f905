#pragma once

#include "sdk/remoteconfig/IRemoteConfig.h"

class ServiceLocator;

// Copies remote values into a module's settings, at each update. Several are bound under this key.
class IRemoteConfigSettingsApplier {
 public:
  virtual ~IRemoteConfigSettingsApplier() = default;
  virtual void ApplyCurrentPlatformOverrides() = 0;
};

class RemoteConfigSettingsApplierBase : public IRemoteConfigSettingsApplier {
 public:
  void ApplyCurrentPlatformOverrides() override;

 protected:
  virtual void ApplyOverrides(IRemoteConfig& remoteConfig) = 0;
};

class RemoteConfigSettingsApplierRunner {
 public:
  static void ApplyAll();
  static void ApplyAll(ServiceLocator* locator);
};

// "RvIntSwap" and "RvSwapDestroy": whether another advert may stand in for a rewarded one.
class RemoteConfigApplier : public RemoteConfigSettingsApplierBase {
 protected:
  void ApplyOverrides(IRemoteConfig& remoteConfig) override;
};

class RemoteConfigApplierConfiguration {
 public:
  static void Configure();
};
