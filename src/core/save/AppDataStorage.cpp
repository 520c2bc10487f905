/*
 * Holds the progress in memory between the storage and its listeners. Load and Import both end in
 * Take, which swaps the record, writes it back if it changed on its way and raises Loaded. Edit
 * only marks the record as changed; nothing reaches the storage until Save.
 */
#include "core/save/AppDataStorage.h"

#include "core/save/AppDataMigrations.h"
#include "engine/data/Records.h"

AppDataStorage::AppDataStorage(std::unique_ptr<IDataStorage<AppData>> storage) : _storage(std::move(storage)) {}

void AppDataStorage::Edit(const std::function<void(AppData&)>& mutator) {
  // Without a mutator the revision still rises and Changed is still raised.
  if (mutator) mutator(_data);
  _dirty = true;
  ++_data.Revision;
  Changed.Raise(_data);
}

void AppDataStorage::Save() {
  if (!std::exchange(_dirty, false)) return;
  _storage->Save(_data);
}

void AppDataStorage::Load(const Migration& migrate) {
  AppDataLoadResult read;
  std::string newest, lastGood, trouble, outcome = "a new game begins";
  if (_storage->TryLoadRaw(newest)) try {
      if (migrate) read = migrate(newest);
      else if (!_storage->TryLoad(read.Data.emplace())) throw std::runtime_error("it is damaged");
    } catch (const std::exception& problem) {
      // TryLoad fills a record made beforehand; dropping it lets the later attempts see that there
      // is no data.
      read = {};
      trouble = format("can't be read: {}. It is kept as \"{}\"", problem.what(), _storage->SetAside());
    }
  if (!read.Data && _storage->TryLoadLastGoodRaw(lastGood)) try {
      if (trouble.empty()) trouble = "is missing";
      if (migrate) read = migrate(lastGood);
      else engine::FromJson(lastGood, read.Data.emplace());
      // Has Take write this text's record to the storage as the newest save.
      read.Migrated = true;
      outcome = "the last good one takes its place";
    } catch (const std::exception&) {
      read = {};
    }
  for (const std::string& text : {newest, lastGood}) {
    // Needs migrate, and runs only when both strict readings have failed; the newer text is tried
    // first.
    if (read.Data || !migrate || text.empty()) continue;
    try {
      read = migrate(AppDataMigrations::WithoutMisfits(text));
      read.Migrated = true;
      outcome = "all else in it stays";
    } catch (const std::exception&) {
      read = {};
    }
  }
  if (!trouble.empty()) Log::Error(format("The saved progress {}, and {}", trouble, outcome));
  Take(std::move(read));
}

void AppDataStorage::Import(std::string_view json, const Migration& migrate) {
  if (json.empty()) {
    // Take({}) writes nothing, so the storage stays empty until the next save.
    _storage->Delete();
    return Take({});
  }
  // Runs before any member changes, so a throw leaves both memory and storage alone. Unlike in
  // Load, migrate must be set.
  AppDataLoadResult read = migrate(json);
  read.Migrated = true;
  Take(std::move(read));
}

void AppDataStorage::Take(AppDataLoadResult read) {
  _data = read.Data ? std::move(*read.Data) : AppData();
  if (!_data.Persistent) _data.Persistent.emplace();  // any feature may write there without looking
  if (read.Migrated) _storage->Save(_data);
  _dirty = false;
  Loaded.Raise(_data);
}
