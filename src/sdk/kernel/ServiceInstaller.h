#pragma once

#include "sdk/kernel/ServiceLocator.h"

// Lower ones install first.
enum class InstallerPriority {
  Instant = 0,  // inside AddInstaller
  Module = 1,
  AnalyticsService = 2,
  Service = 3,
  AdvertisingService = 4,
  Default = 5,
  Debug = 6
};

// Binds the services of one module.
class IServiceInstaller {
 public:
  virtual ~IServiceInstaller() = default;
  virtual InstallerPriority Priority() const = 0;
  virtual void Install(ServiceLocator& locator) = 0;
};

class AbstractServiceInstaller : public IServiceInstaller {
 public:
  void Install(::ServiceLocator& locator) final {
    _locator = &locator;
    Install();
  }

 protected:
  virtual void Install() = 0;
  ::ServiceLocator& ServiceLocator() const;  // the one that it installs into

 private:
  ::ServiceLocator* _locator = nullptr;
};
