/*
 * Passes both fields of the energy record to its Type, each with its name.
 */
#include "items/energy/EnergySystemData.h"

namespace Brakkel::Energy {

void EnergySystemData::Describe(Type<EnergySystemData>& type) {
  type.Field("LastCollectTime", &EnergySystemData::LastCollectTime);
  type.Field("Count", &EnergySystemData::Count);
}

}  // namespace Brakkel::Energy
