/*
 * Puts a record through JSON into a single preference and back. An empty text counts as nothing
 * stored. Each method that changes the preferences flushes them before it returns, so callers need
 * no flush of their own.
 */
#pragma once

#include "core/save/AppDataStorage.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"

// Keeps a record as one JSON text among the preferences.
template <class T>
class PlayerPrefsDataStorage : public IDataStorage<T> {
 public:
  explicit PlayerPrefsDataStorage(std::string saveKey) : _saveKey(std::move(saveKey)) {}

  bool TryLoad(T& data) override {
    std::string json;
    if (!TryLoadRaw(json)) return false;
    try {
      engine::FromJson(json, data);
      return true;
    } catch (const std::exception&) {
      return false;
    }
  }

  bool TryLoadRaw(std::string& json) override {
    json = engine::Preferences::GetText(_saveKey);
    return !json.empty();
  }

  bool TryLoadLastGoodRaw(std::string& json) override {
    json = engine::Preferences::LastGoodText(_saveKey);
    return !json.empty();
  }

  void Save(const T& data) override {
    engine::Preferences::SetText(_saveKey, engine::ToJson(data));
    engine::Preferences::Flush();
  }

  void Delete() override {
    // Only the record's own key goes; copies made by SetAside have other names and stay.
    engine::Preferences::Delete(_saveKey);
    engine::Preferences::Flush();
  }

  std::string SetAside() override {
    std::string place = _saveKey + "_damaged";
    // Looks for a name not yet taken, so earlier copies survive: "user_data_damaged", then
    // "user_data_damaged_2", then "user_data_damaged_3".
    for (int number = 2; engine::Preferences::Has(place); ++number) place = format("{}_damaged_{}", _saveKey, number);
    engine::Preferences::SetText(place, engine::Preferences::GetText(_saveKey));
    engine::Preferences::Flush();
    return place;
  }

 private:
  std::string _saveKey;
};
