#pragma once

#include "Common.h"

namespace Brakkel::Energy {

struct EnergySystemData {
  int64_t LastCollectTime = 0;  // Unix seconds from which regeneration is counted
  int Count = 0;

  static void Describe(Type<EnergySystemData>& type);
};

}  // namespace Brakkel::Energy
