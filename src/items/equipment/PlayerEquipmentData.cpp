/*
 * Stores loadouts, item counts and charms as plain keys and finds them again. A character's
 * setters and getters turn a slot or outfit type into a pointer to its field, so both directions
 * share one mapping. Counts and charms are lists searched by item key; a setter updates the entry
 * it finds and appends one otherwise, which keeps a single entry a key. Nothing here saves or
 * raises events; PlayerEquipment does that around these calls.
 */
#include "items/equipment/PlayerEquipmentData.h"

#include <algorithm>

#include "items/catalogue/EnumTools.h"

namespace {

// The field of a slot; null for None and other values.
auto SlotField(auto& character, EquipmentSlotTypes slot) -> decltype(&character.SlotMain) {
  // There is no default, so a compiler that checks enum switches can report a slot that was added
  // to the enum but not here.
  switch (slot) {
    case EquipmentSlotTypes::Sidearm: return &character.SlotSidearm;
    case EquipmentSlotTypes::Main: return &character.SlotMain;
    case EquipmentSlotTypes::Sniper: return &character.SlotSniper;
    case EquipmentSlotTypes::Special: return &character.SlotSpecial;
    case EquipmentSlotTypes::Throwable1: return &character.SlotThrowable1;
    case EquipmentSlotTypes::Throwable2: return &character.SlotThrowable2;
    case EquipmentSlotTypes::Utility1: return &character.SlotUtility1;
    case EquipmentSlotTypes::Utility2: return &character.SlotUtility2;
    case EquipmentSlotTypes::None: break;
  }
  return nullptr;
}

// Serves const and changeable characters alike: for a const one the result points to a const
// string.
auto OutfitField(auto& character, OutfitTypes type) -> decltype(&character.EquipHead) {
  switch (type) {
    case OutfitTypes::Headgear: return &character.EquipHead;
    case OutfitTypes::BodyArmor: return &character.EquipBody;
    case OutfitTypes::Pants: return &character.EquipPants;
    case OutfitTypes::Boots: return &character.EquipBoots;
    default: return nullptr;
  }
}

auto FindByItem(auto& entries, std::string_view key) {
  return std::find_if(entries.begin(), entries.end(), [&](const auto& entry) { return entry.ItemKey == key; });
}

}  // namespace

void CharacterData::SetItemToSlot(std::string_view key, EquipmentSlotTypes slot) {
  if (std::string* field = SlotField(*this, slot)) *field = std::string(key);
}

const std::string& CharacterData::GetItemFromSlot(EquipmentSlotTypes slot) const {
  if (const std::string* field = SlotField(*this, slot)) return *field;
  Log::Error(NameOf(slot) + " not processed");
  // Static because a reference to it is returned and has to outlive the call.
  static const std::string none;
  return none;
}

void CharacterData::SetOutfit(std::string_view key, OutfitTypes type) {
  if (std::string* field = OutfitField(*this, type)) *field = key == "NONE" ? std::string() : std::string(key);
}

// Types without a field give an empty string, and unlike in GetItemFromSlot nothing is logged.
std::string CharacterData::GetOutfit(OutfitTypes type) const {
  const std::string* field = OutfitField(*this, type);
  return field ? *field : "";
}

// Null means the count was never set, which differs from an entry with Count 0. The pointer may go
// stale once SetItemCount appends, as the vector can move its entries.
const ItemCountEntry* PlayerEquipmentData::FindItemCount(std::string_view key) const {
  auto found = FindByItem(ItemCounts, key);
  return key.empty() || found == ItemCounts.end() ? nullptr : &*found;
}

// An entry set to 0 stays in the list; SetStartedItems takes it as a sign that the item was
// already given.
void PlayerEquipmentData::SetItemCount(std::string_view key, int count) {
  if (key.empty()) return;
  if (auto found = FindByItem(ItemCounts, key); found != ItemCounts.end()) found->Count = count;
  else ItemCounts.push_back({std::string(key), count});
}

// No entry and an entry whose charm was cleared look the same here: both give an empty string.
std::string PlayerEquipmentData::GetCharm(std::string_view key) const {
  auto found = FindByItem(EquippedCharmByItem, key);
  return key.empty() || found == EquippedCharmByItem.end() ? "" : found->CharmKey;
}

void PlayerEquipmentData::SetCharm(std::string_view key, std::string_view charmKey) {
  if (key.empty()) return;
  if (auto found = FindByItem(EquippedCharmByItem, key); found != EquippedCharmByItem.end())
    found->CharmKey = std::string(charmKey);
  else EquippedCharmByItem.push_back({std::string(key), std::string(charmKey)});
}

// Keeps the entry and empties its CharmKey; a key that had no entry gets one without a charm.
void PlayerEquipmentData::ClearEquippedCharm(std::string_view key) { SetCharm(key, ""); }

void CharacterData::Describe(Type<CharacterData>& type) {
  type.Field("Key", &CharacterData::Key);
  type.Field("SlotSidearm", &CharacterData::SlotSidearm);
  type.Field("SlotMain", &CharacterData::SlotMain);
  type.Field("SlotSniper", &CharacterData::SlotSniper);
  type.Field("SlotSpecial", &CharacterData::SlotSpecial);
  type.Field("SlotThrowable1", &CharacterData::SlotThrowable1);
  type.Field("SlotThrowable2", &CharacterData::SlotThrowable2);
  type.Field("SlotUtility1", &CharacterData::SlotUtility1);
  type.Field("SlotUtility2", &CharacterData::SlotUtility2);
  type.Field("EquipHead", &CharacterData::EquipHead);
  type.Field("EquipBody", &CharacterData::EquipBody);
  type.Field("EquipPants", &CharacterData::EquipPants);
  type.Field("EquipBoots", &CharacterData::EquipBoots);
  type.Field("Skin", &CharacterData::Skin);
}

void ItemCountEntry::Describe(Type<ItemCountEntry>& type) {
  type.Field("ItemKey", &ItemCountEntry::ItemKey);
  type.Field("Count", &ItemCountEntry::Count);
}

void ItemCharmEntry::Describe(Type<ItemCharmEntry>& type) {
  type.Field("ItemKey", &ItemCharmEntry::ItemKey);
  type.Field("CharmKey", &ItemCharmEntry::CharmKey);
}

void PlayerEquipmentData::Describe(Type<PlayerEquipmentData>& type) {
  type.Field("SelectedCharacter", &PlayerEquipmentData::SelectedCharacter);
  type.Field("Characters", &PlayerEquipmentData::Characters);
  type.Field("ItemCounts", &PlayerEquipmentData::ItemCounts);
  type.Field("EquippedCharmByItem", &PlayerEquipmentData::EquippedCharmByItem);
}
