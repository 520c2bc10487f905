#pragma once

#include "items/catalogue/OutfitTypes.h"

// Weapon slots of a loadout; elsewhere known as PlayerEquipment::SlotTypes.
enum class EquipmentSlotTypes {
  None = -1,
  Sidearm = 0,
  Main = 1,
  Sniper = 2,
  Special = 3,
  Throwable1 = 4,
  Throwable2 = 5,
  Utility1 = 6,
  Utility2 = 7
};
constexpr auto EnumNames(EquipmentSlotTypes) {
  return std::to_array<EnumName>({{"None", -1},
                                  {"Sidearm", 0},
                                  {"Main", 1},
                                  {"Sniper", 2},
                                  {"Special", 3},
                                  {"Throwable1", 4},
                                  {"Throwable2", 5},
                                  {"Utility1", 6},
                                  {"Utility2", 7}});
}

// What one character carries and wears, by item keys; an empty key is an empty slot.
struct CharacterData {
  std::string Key;
  std::string SlotSidearm, SlotMain, SlotSniper, SlotSpecial, SlotThrowable1, SlotThrowable2, SlotUtility1,
      SlotUtility2;
  std::string EquipHead, EquipBody, EquipPants, EquipBoots;
  std::string Skin;

  void SetItemToSlot(std::string_view key, EquipmentSlotTypes slot);  // other values are ignored
  const std::string& GetItemFromSlot(EquipmentSlotTypes slot) const;  // other values are logged and give ""
  void SetOutfit(std::string_view key, OutfitTypes type);  // "NONE" empties; only Headgear, BodyArmor, Pants, Boots
  std::string GetOutfit(OutfitTypes type) const;

  static void Describe(Type<CharacterData>& type);
};

struct ItemCountEntry {
  std::string ItemKey;
  int Count = 0;

  static void Describe(Type<ItemCountEntry>& type);
};

struct ItemCharmEntry {
  std::string ItemKey, CharmKey;

  static void Describe(Type<ItemCharmEntry>& type);
};

struct PlayerEquipmentData {
  int SelectedCharacter = 0;
  std::vector<CharacterData> Characters;
  std::vector<ItemCountEntry> ItemCounts;           // one a key, in the order first set
  std::vector<ItemCharmEntry> EquippedCharmByItem;  // a charm stays with its weapon, whatever the slot

  const ItemCountEntry* FindItemCount(std::string_view key) const;
  void SetItemCount(std::string_view key, int count);  // an empty key is ignored
  std::string GetCharm(std::string_view key) const;
  void SetCharm(std::string_view key, std::string_view charmKey);
  void ClearEquippedCharm(std::string_view key);

  static void Describe(Type<PlayerEquipmentData>& type);
};
