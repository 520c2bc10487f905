/*
 * Copies single values from a previous saver into the registered one and records there for which
 * saves version this was done. ShouldMigrateData is asked first, then come the Migrate calls, and
 * FinishedDataMigration closes the run.
 */
#include "sdk/data/DataMigration.h"

static constexpr const char* VersionKey = "LastDataMigrationVersion";

IDataSaver& DefaultDataServiceMigrator::Current() {
  // Looked up once and then kept; an IDataSaver must be registered before the first use.
  if (!_current) _current = Tessaro::ServiceLocator().Resolve<IDataSaver>();
  return *_current;
}

void DefaultDataServiceMigrator::MigrateInt(const std::string& key) {
  if (Has(key)) Current().SetInt(key, _previous->GetInt(key));
}
void DefaultDataServiceMigrator::MigrateFloat(const std::string& key) {
  if (Has(key)) Current().SetFloat(key, _previous->GetFloat(key));
}
void DefaultDataServiceMigrator::MigrateBool(const std::string& key) {
  if (Has(key)) Current().SetBool(key, _previous->GetBool(key));
}
void DefaultDataServiceMigrator::MigrateString(const std::string& key) {
  if (Has(key)) Current().SetString(key, _previous->GetString(key));
}
void DefaultDataServiceMigrator::MigrateDateTime(const std::string& key) {
  if (Has(key)) Current().SetDate(key, _previous->GetDate(key));
}

bool DefaultDataServiceMigrator::ShouldMigrateData(const std::string& savesVersion) {
  // Compares the dynamic types: two savers of the same class count as the same store, so nothing
  // is moved.
  if (!_previous || typeid(*_previous) == typeid(Current())) return false;
  return !Current().HasKey(VersionKey) || Current().GetString(VersionKey) != savesVersion;
}

void DefaultDataServiceMigrator::FinishedDataMigration(const std::string& savesVersion) {
  // Call it last: once the version is stored, ShouldMigrateData answers false for it.
  Current().SetString(VersionKey, savesVersion);
}
