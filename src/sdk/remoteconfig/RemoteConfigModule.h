#pragma once

#include "sdk/kernel/Modules.h"

// Brings up the remote configuration. The game doesn't wait for the first fetch.
class RemoteConfigModuleInitializer : public AbstractModuleInstaller {
 public:
  ModuleType Module() const override { return ModuleType::RemoteConfig; }
  Routine Initialize() override;
  void PostInitialize() override;

 protected:
  void InstallModule() override;
};

class RemoteConfigConfiguration {
 public:
  static void Configure();
};
