/*
 * Keeps the spare ammunition of weapons, either as a plain number or as the player's saved item
 * count. Add and Take go through the virtual Set, which calls the virtual Store and then raises
 * Changed, so a derived entry only swaps where the number lives.
 */
#include "weapons/base/AmmoEntry.h"

#include <algorithm>

#include "items/equipment/PlayerEquipment.h"

void AmmoEntry::SetInfinity(bool value) {
  if (std::exchange(_infinity, value) != value) Changed.Raise();
}

void AmmoEntry::Set(int value) {
  value = std::max(value, 0);
  // Setting the same number again stores nothing and raises no event.
  if (value == Reserve()) return;
  Store(value);
  Changed.Raise();
}

void AmmoEntry::Add(int value) {
  if (value > 0 && !_infinity) Set(AddCapped(Reserve(), value));
}

int AmmoEntry::Take(int request) {
  if (request <= 0) return 0;
  if (_infinity) return request;
  // A request for 30 from a reserve of 5 gets 5 and leaves 0.
  int taken = std::clamp(Reserve(), 0, request);
  if (taken > 0) Set(Reserve() - taken);
  return taken;
}

UserDataAmmoEntry::UserDataAmmoEntry(PlayerEquipment* equipment, std::string_view itemKey)
    : _equipment(equipment), _itemKey(itemKey) {}

int UserDataAmmoEntry::Reserve() const {
  if (Infinity()) return 1;
  return Bound() ? std::max(0, _equipment->GetItemCount(_itemKey)) : 0;
}

void UserDataAmmoEntry::Set(int value) {
  // Store uses _equipment unchecked, so this test has to come first.
  if (!Infinity() && Bound()) AmmoEntry::Set(value);
}

void UserDataAmmoEntry::Store(int value) { _equipment->SetItemCount(_itemKey, value, true); }

std::shared_ptr<AmmoEntry> AmmoRuntime::GetOrCreate(Ref<Weapon> weapon) {
  // The index operator adds an empty slot for an unknown id, which the next line fills.
  std::shared_ptr<AmmoEntry>& entry = _entries[weapon.Id()];
  if (!entry) entry = std::make_shared<AmmoEntry>();
  return entry;
}

bool AmmoRuntime::TryGet(Ref<Weapon> weapon, std::shared_ptr<AmmoEntry>& entry) const {
  auto found = _entries.find(weapon.Id());
  entry = found == _entries.end() ? nullptr : found->second;
  return bool(entry);
}

void AmmoRuntime::Remove(Ref<Weapon> weapon) { _entries.erase(weapon.Id()); }
