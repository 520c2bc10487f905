#pragma once

#include "sdk/ads/TessaroAdvertising.h"
#include "sdk/kernel/Modules.h"

// Brings up the adverts. It comes after the privacy module, so nothing is asked for before the player has answered.
class AdvertisingModuleInstaller : public AbstractModuleInstaller {
 public:
  ModuleType Module() const override { return ModuleType::Advertising; }
  Routine Initialize() override;

 protected:
  void InstallModule() override;

 private:
  std::optional<TessaroAdvertising> _facade;
};

class AdvertisingModuleConfiguration {
 public:
  static void Configure();
};
