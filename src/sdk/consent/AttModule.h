#pragma once

#include "sdk/kernel/Modules.h"

// The system's permission to track the player across programs. This platform doesn't ask for it.
class IAttService {
 public:
  virtual ~IAttService() = default;
  virtual bool IsTrackingEnabled() const = 0;
  virtual Routine RequestAttAuthorization() = 0;

  static bool IsTrackingAllowed();  // what the bound service says; true without one
};

class AttService : public IAttService {
 public:
  bool IsTrackingEnabled() const override { return true; }
  Routine RequestAttAuthorization() override { co_return; }
};

class AttModuleInstaller : public AbstractModuleInstaller {
 public:
  ModuleType Module() const override { return ModuleType::Att; }
  Routine Initialize() override;

 protected:
  bool IsModuleNeedToBeInstalled() const override { return false; }
  void InstallModule() override;
};
