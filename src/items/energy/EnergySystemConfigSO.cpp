/*
 * Passes the fields of both types to their Type under fixed string names, which stay the same when
 * a member is renamed.
 */
#include "items/energy/EnergySystemConfigSO.h"

namespace Brakkel::Energy {

void EnergySystemConfig::Describe(Type<EnergySystemConfig>& type) {
  type.Field("EnergyMax", &EnergySystemConfig::EnergyMax);
  type.Field("SecondsPerEnergy", &EnergySystemConfig::SecondsPerEnergy);
}

void EnergySystemConfigSO::Describe(Type<EnergySystemConfigSO>& type) {
  type.Field("Config", &EnergySystemConfigSO::Config);
}

}  // namespace Brakkel::Energy
