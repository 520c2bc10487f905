/*
 * Reads and changes the item states inside the shared app data. Setters run through Edit, which
 * applies the change and then saves; getters read the current data at each call and keep no copy.
 */
#include "items/ownership/ItemsStateStorage.h"

#include "items/profile/SubRecord.h"

ItemsStateStorage::ItemsStateStorage(Ref<AppDataStorage> storage) : _storage(storage) {
  // Makes the part only when it is absent, so states that were loaded stay as they are. This step
  // alone doesn't save.
  if (!_storage->Data().ItemsState) _storage->Edit([](AppData& data) { data.ItemsState.emplace(); });
}

// Saves once after the change, even when the change did nothing, as with an empty key.
void ItemsStateStorage::Edit(const std::function<void(ItemsStateData&)>& change) {
  _storage->Edit([&](AppData& data) { change(OwnPart(data.ItemsState)); });
  _storage->Save();
}

void ItemsStateStorage::SetUnlocked(std::string_view key, bool value) {
  Edit([&](ItemsStateData& states) { states.SetUnlocked(key, value); });
}

void ItemsStateStorage::SetVisible(std::string_view key, bool value) {
  Edit([&](ItemsStateData& states) { states.SetVisible(key, value); });
}

void ItemsStateStorage::SetUpgradeLevel(std::string_view key, int value) {
  Edit([&](ItemsStateData& states) { states.SetUpgradeLevel(key, value); });
}

bool ItemsStateStorage::GetUnlocked(std::string_view key, bool fallback) const {
  return ReadPart(_storage->Data().ItemsState).GetUnlocked(key, fallback);
}

bool ItemsStateStorage::GetVisible(std::string_view key, bool fallback) const {
  return ReadPart(_storage->Data().ItemsState).GetVisible(key, fallback);
}

int ItemsStateStorage::GetUpgradeLevel(std::string_view key, int fallback) const {
  return ReadPart(_storage->Data().ItemsState).GetUpgradeLevel(key, fallback);
}
