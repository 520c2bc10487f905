#pragma once

#include "core/save/AppDataStorage.h"

class LocationsDataSO;

// Moves what versions before 5.3.0 kept in preferences of their own into the save. An entry that isn't there changes
// nothing. The catalogue must be loaded: only its items are looked up.
class LegacySaveMigrator {
 public:
  static void MigrateEquipmentFromJson(Ref<AppDataStorage> storage);
  static void MigrateItemCounts(Ref<AppDataStorage> storage);
  static void MigrateCurrency(Ref<AppDataStorage> storage);
  static void MigratePurchases(Ref<AppDataStorage> storage);
  static void MigrateItemsState(Ref<AppDataStorage> storage);
  static void MigrateBattlePass(Ref<AppDataStorage> storage);
  static void MigrateAchievements(Ref<AppDataStorage> storage);
  static void MigrateLocations(Ref<AppDataStorage> storage, const LocationsDataSO* locations);
};
