#pragma once

#include "Common.h"

namespace Brakkel::Energy {

struct EnergySystemConfig {
  int EnergyMax = 0;             // up to which it comes back by itself
  int64_t SecondsPerEnergy = 0;  // 0 and less: it doesn't

  static void Describe(Type<EnergySystemConfig>& type);
};

class EnergySystemConfigSO : public DataAsset {
 public:
  EnergySystemConfig Config;

  static void Describe(Type<EnergySystemConfigSO>& type);
};

}  // namespace Brakkel::Energy
