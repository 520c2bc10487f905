/*
 * Records which keys are owned, in a storage that Init must supply before other calls have an
 * effect. The manager checks the call, lets the storage change and then raises the static
 * PurchaseEvent, so listeners already see the new ownership. Two storages are defined here, one
 * over the app data and one over single preferences.
 */
#include "items/ownership/PurchasesManager.h"

#include <algorithm>

#include "engine/data/Preferences.h"
#include "items/profile/SubRecord.h"

namespace Vask::PurchasesSystem {

void PurchasesManager::Init(std::unique_ptr<IPurchasesStorage> storage) {
  // A storage passed later is destroyed with the parameter, and the first one stays in use.
  if (!_storage) _storage = std::move(storage);
}

bool PurchasesManager::CheckInitialized() const {
  if (!_storage) Log::Error("[PurchasesManager] not initialized", this);
  return bool(_storage);
}

bool PurchasesManager::IsPurchased(std::string_view key) const { return CheckInitialized() && _storage->Exists(key); }

void PurchasesManager::Buy(std::string_view key) { Add(key, PurchaseActionTypes::Buy); }

void PurchasesManager::Restore(std::string_view key) { Add(key, PurchaseActionTypes::Restore); }

// Buy and Restore differ only in the action they announce, and both become Update when the key is
// already owned.
void PurchasesManager::Add(std::string_view key, PurchaseActionTypes action) {
  if (!CheckInitialized()) return;
  if (key.empty())
    return Log::Error(
        format("[PurchasesManager] {}: Key is null", action == PurchaseActionTypes::Buy ? "Buy" : "Restore"), this);
  std::string own(key);  // the caller's may lie in the record that changes
  // Must be asked before Store, or every purchase would look like an Update.
  if (_storage->Exists(own)) action = PurchaseActionTypes::Update;
  else _storage->Store(own);
  PurchaseEvent.Raise(own, action);
}

void PurchasesManager::Remove(std::string_view key) {
  if (!CheckInitialized()) return;
  // Copied for the same reason as in Add: the event still needs the key after the entry is erased.
  std::string own(key);
  _storage->Remove(own);
  // Raised even if the key wasn't owned, so listeners can't take it as proof of an earlier
  // purchase.
  PurchaseEvent.Raise(own, PurchaseActionTypes::Remove);
}

void PurchasesManager::Describe(Type<PurchasesManager>& type) { type.Implements<IPurchasesManager>(); }

PurchasesAppDataStorage::PurchasesAppDataStorage(Ref<AppDataStorage> storage) : _storage(storage) {
  if (!_storage->Data().Purchases) _storage->Edit([](AppData& data) { data.Purchases.emplace(); });
}

bool PurchasesAppDataStorage::Exists(std::string_view key) const {
  const std::vector<std::string>& items = ReadPart(_storage->Data().Purchases).Items;
  return !key.empty() && std::find(items.begin(), items.end(), key) != items.end();
}

void PurchasesAppDataStorage::Store(std::string_view key) {
  if (key.empty()) return;
  _storage->Edit([&](AppData& data) {
    // Checked within the edit, which keeps the list free of duplicates even when Store is called
    // directly.
    if (!Exists(key)) OwnPart(data.Purchases).Items.emplace_back(key);
  });
  _storage->Save();
}

void PurchasesAppDataStorage::Remove(std::string_view key) {
  if (key.empty()) return;
  _storage->Edit([&](AppData& data) {
    std::vector<std::string>& items = OwnPart(data.Purchases).Items;
    if (auto found = std::find(items.begin(), items.end(), key); found != items.end()) items.erase(found);
  });
  _storage->Save();
}

namespace {
// For example, "Weapon_Grenade" is kept as "Purchase_Weapon_Grenade".
std::string PreferenceOf(std::string_view key) { return "Purchase_" + std::string(key); }
}  // namespace

bool PurchasesPlayerPrefsStorage::Exists(std::string_view key) const {
  // Only the value 1 means owned; an entry with another number doesn't count.
  return engine::Preferences::GetInt(PreferenceOf(key)) == 1;
}

void PurchasesPlayerPrefsStorage::Store(std::string_view key) { engine::Preferences::SetInt(PreferenceOf(key), 1); }

void PurchasesPlayerPrefsStorage::Remove(std::string_view key) { engine::Preferences::Delete(PreferenceOf(key)); }

}  // namespace Vask::PurchasesSystem
