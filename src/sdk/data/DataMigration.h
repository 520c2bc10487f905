/*
 * Separates the steps of a migration from the code that knows which keys to move. The caller hands
 * over the old saver, asks whether a migration is due, moves each key by its type and then reports
 * the end. The default migrator writes into whichever saver is registered as IDataSaver.
 */
#pragma once

#include "sdk/data/DataSaver.h"

// Moves values from the saver of an earlier version into the present one.
class IDataServiceMigration {
 public:
  virtual ~IDataServiceMigration() = default;
  virtual void SetPreviousDataSaver(IDataSaver* saver) = 0;
  // Each does nothing for a key that the previous saver doesn't have.
  virtual void MigrateInt(const std::string& key) = 0;
  virtual void MigrateFloat(const std::string& key) = 0;
  virtual void MigrateBool(const std::string& key) = 0;
  virtual void MigrateString(const std::string& key) = 0;
  virtual void MigrateDateTime(const std::string& key) = 0;
  virtual void MigrateCustomType(const std::string& key) = 0;
  // The type is chosen at compile time and must match exactly. Whatever isn't int, float, bool or
  // DateTime is moved as a string, without passing through MigrateCustomType.
  template <class T>
  void MigrateData(const std::string& key) {
    if constexpr (std::is_same_v<T, int>) MigrateInt(key);
    else if constexpr (std::is_same_v<T, float>) MigrateFloat(key);
    else if constexpr (std::is_same_v<T, bool>) MigrateBool(key);
    else if constexpr (std::is_same_v<T, DateTime>) MigrateDateTime(key);
    else MigrateString(key);
  }
  virtual bool ShouldMigrateData(const std::string& savesVersion) = 0;
  virtual void FinishedDataMigration(const std::string& savesVersion) = 0;
};

class DefaultDataServiceMigrator : public IDataServiceMigration {
 public:
  void SetPreviousDataSaver(IDataSaver* saver) override { _previous = saver; }
  void MigrateInt(const std::string& key) override;
  void MigrateFloat(const std::string& key) override;
  void MigrateBool(const std::string& key) override;
  void MigrateString(const std::string& key) override;
  void MigrateDateTime(const std::string& key) override;
  // Enough for records written by SetObject, which are stored as JSON text.
  void MigrateCustomType(const std::string& key) override { MigrateString(key); }
  bool ShouldMigrateData(const std::string& savesVersion) override;
  void FinishedDataMigration(const std::string& savesVersion) override;

 private:
  IDataSaver& Current();
  // Without a previous saver no key exists, so the Migrate methods then do nothing.
  bool Has(const std::string& key) const { return _previous && _previous->HasKey(key); }

  // Not owned: the saver has to outlive the migrator.
  IDataSaver* _previous = nullptr;
  IDataSaver* _current = nullptr;
};
