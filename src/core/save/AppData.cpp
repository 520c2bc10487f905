/*
 * Binds each field of the save to the name it has in the JSON text; AppDataMigrations reads
 * SchemaVersion and Wallet under the same names, so a name changed here parts from stored saves.
 */
#include "core/save/AppData.h"

void AppData::Describe(Type<AppData>& type) {
  type.Field("Revision", &AppData::Revision);
  type.Field("SchemaVersion", &AppData::SchemaVersion);
  type.Field("Wallet", &AppData::Wallet);
  type.Field("Stats", &AppData::Stats);
  type.Field("Equipment", &AppData::Equipment);
  type.Field("LocationsProgress", &AppData::LocationsProgress);
  type.Field("Purchases", &AppData::Purchases);
  type.Field("ItemsState", &AppData::ItemsState);
  type.Field("Achievements", &AppData::Achievements);
  type.Field("BattlePass", &AppData::BattlePass);
  type.Field("Energy", &AppData::Energy);
  type.Field("Persistent", &AppData::Persistent);
}
