#pragma once

#include "items/wallet/CurrencyTypes.h"

enum class ItemRarityTypes { NONE = -1, COMMON = 0, RARE = 1, ELITE = 2, EPIC = 3 };
constexpr auto EnumNames(ItemRarityTypes) {
  return std::to_array<EnumName>({{"NONE", -1}, {"COMMON", 0}, {"RARE", 1}, {"ELITE", 2}, {"EPIC", 3}});
}

// How the shop treats an item; in content "CanBeHidden|CanBeLocked".
enum class ItemShopStateFlags {
  None = 0,
  CanBeHidden = 1,      // not shown until something shows it
  CanBeLocked = 2,      // locked until something unlocks it
  AlwaysPurchased = 4,  // everyone owns it
  AlwaysLocked = 8,     // only those who own it have it
  AlwaysUnlocked = 16   // takes CanBeLocked back
};
constexpr auto EnumNames(ItemShopStateFlags) {
  return std::to_array<EnumName>({{"None", 0},
                                  {"CanBeHidden", 1},
                                  {"CanBeLocked", 2},
                                  {"AlwaysPurchased", 4},
                                  {"AlwaysLocked", 8},
                                  {"AlwaysUnlocked", 16}});
}

// How the shop presents an item, what it costs and when it can be had.
struct ItemShopData {
  bool IsActive = false;
  std::string Name;  // shown to players
  Ref<Texture> Icon;
  std::string Description;
  ItemRarityTypes RarityType = ItemRarityTypes::COMMON;
  GamePurchases::PriceItem Price;
  GamePurchases::PriceItem UnlockPrice;
  bool IsVip = false;            // not offered for its price: the shop decides how it is had
  int UnlockLocationIndex = -1;  // opens with this location, from 0; below 0 it needs none
  ItemShopStateFlags States = ItemShopStateFlags::None;
  Ref<Object> CustomShopView;  // a shop tile of its own in place of the usual one

  Color GetRarityColor() const;

  static void Describe(Type<ItemShopData>& type);
};
