#pragma once

#include "sdk/kernel/Modules.h"

// Binds the families of events, and starts the services once the player has answered on his privacy.
class AnalyticsModuleInstaller : public AbstractModuleInstaller {
 public:
  AnalyticsModuleInstaller();
  ModuleType Module() const override { return ModuleType::Analytics; }
  Routine Initialize() override;
  void PostInitialize() override;

 protected:
  void InstallModule() override;
};

class AnalyticsFilterInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Instant; }

 protected:
  void Install() override;
};

class AnalyticsGlobalParametersInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Instant; }

 protected:
  void Install() override;
};

class AnalyticsModuleConfiguration {
 public:
  static void Configure();
};
