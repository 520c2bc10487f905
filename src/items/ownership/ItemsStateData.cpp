/*
 * Keeps item states in a plain list that is searched from the front by key. Getters leave the list
 * alone and return the caller's fallback for an unknown key, while setters add an entry when there
 * is none.
 */
#include "items/ownership/ItemsStateData.h"

#include <algorithm>

// The pointer leads into the vector, so it must not be kept while entries may be added.
const ItemState* ItemsStateData::Find(std::string_view key) const {
  if (key.empty()) return nullptr;
  auto found = std::find_if(Items.begin(), Items.end(), [&](const ItemState& state) { return state.Key == key; });
  return found == Items.end() ? nullptr : &*found;
}

ItemState* ItemsStateData::GetOrCreate(std::string_view key) {
  if (key.empty()) return nullptr;
  // Casting const away is allowed because this method runs on a non-const object, which owns the
  // entry.
  if (const ItemState* found = Find(key)) return const_cast<ItemState*>(found);
  return &Items.emplace_back(ItemState{.Key = std::string(key)});
}

// A new entry has defaults in its other fields, and these then replace the fallbacks: after
// SetUnlocked("a", true), GetVisible("a", true) returns false.
void ItemsStateData::SetUnlocked(std::string_view key, bool value) {
  if (ItemState* state = GetOrCreate(key)) state->IsUnlocked = value;
}

void ItemsStateData::SetVisible(std::string_view key, bool value) {
  if (ItemState* state = GetOrCreate(key)) state->IsVisible = value;
}

void ItemsStateData::SetUpgradeLevel(std::string_view key, int value) {
  if (ItemState* state = GetOrCreate(key)) state->UpgradeLevel = std::max(0, value);
}

bool ItemsStateData::GetUnlocked(std::string_view key, bool fallback) const {
  const ItemState* state = Find(key);
  return state ? state->IsUnlocked : fallback;
}

bool ItemsStateData::GetVisible(std::string_view key, bool fallback) const {
  const ItemState* state = Find(key);
  return state ? state->IsVisible : fallback;
}

int ItemsStateData::GetUpgradeLevel(std::string_view key, int fallback) const {
  const ItemState* state = Find(key);
  // Clamped on reading too, since Items is public and may hold a level that didn't pass the
  // setter.
  return state ? std::max(0, state->UpgradeLevel) : fallback;
}

void ItemState::Describe(Type<ItemState>& type) {
  type.Field("Key", &ItemState::Key);
  type.Field("IsUnlocked", &ItemState::IsUnlocked);
  type.Field("IsVisible", &ItemState::IsVisible);
  type.Field("UpgradeLevel", &ItemState::UpgradeLevel);
}

void ItemsStateData::Describe(Type<ItemsStateData>& type) { type.Field("Items", &ItemsStateData::Items); }
