#pragma once

#include "core/save/AppDataStorage.h"

// Brings saves of older schemas to the current one while they are loaded:
//   0  wallet entries are {Type, Value}; there is no SchemaVersion
//   1  wallet entries are named by currency id
//   2  the Persistent record is there
class AppDataMigrations {
 public:
  // For AppDataStorage::Load. Throws a text when the stored text doesn't read cleanly: it is no JSON object or an
  // empty one, a member holds the wrong kind of value, or the wallet is not of the schema that the text names.
  static AppDataStorage::AppDataLoadResult Migrate(std::string_view json);
  // The text without the values of the wrong kind, which are logged: all else in it can then be read. Throws a text
  // when it is no JSON object.
  static std::string WithoutMisfits(std::string_view json);

 private:
  // Gets the text as it was stored, and the record with the earlier steps' changes (none for the first step that runs).
  struct MigrationStep {
    int TargetSchemaVersion;
    AppData (*Migrate)(std::string_view json, std::optional<AppData> data);
  };
  static const MigrationStep Steps[2];

  static AppData MigrateToV1(std::string_view json, std::optional<AppData> data);
  static AppData MigrateToV2(std::string_view json, std::optional<AppData> data);
};
