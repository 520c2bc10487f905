/*
 * Gives access by key to the item states within the app data. Getters take the value to return for
 * a key without an entry; setters share the private Edit, so none can forget to save.
 */
#pragma once

#include "core/save/AppDataStorage.h"

// The stored states of items, each change saved at once.
class ItemsStateStorage {
 public:
  explicit ItemsStateStorage(Ref<AppDataStorage> storage);

  void SetUnlocked(std::string_view key, bool value);
  void SetVisible(std::string_view key, bool value);
  void SetUpgradeLevel(std::string_view key, int value);  // never below 0
  bool GetUnlocked(std::string_view key, bool fallback) const;
  bool GetVisible(std::string_view key, bool fallback) const;
  int GetUpgradeLevel(std::string_view key, int fallback) const;

 private:
  void Edit(const std::function<void(ItemsStateData&)>& change);
  Ref<AppDataStorage> _storage;
};
