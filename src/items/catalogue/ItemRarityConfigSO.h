#pragma once

#include "items/catalogue/ItemShopData.h"

// The colours of the rarities, from COMMON on. The asset "ItemsRarityConfig" is the one that counts:
//
//   { "type": "ItemRarityConfigSO", "Items": [ { "Type": "COMMON", "HEXColor": "#9AA3AB" },
//                                              { "Type": "RARE", "HEXColor": "#4A90D9" } ] }
class ItemRarityConfigSO : public DataAsset {
 public:
  struct RarityData {
    ItemRarityTypes Type = ItemRarityTypes::COMMON;  // for the reader: the place in the list decides
    std::string HEXColor;

    static void Describe(::Type<RarityData>& type);
  };
  std::vector<RarityData> Items;

  Color GetColor(ItemRarityTypes rarity) const;          // white for one that isn't listed
  static Color GetColorFromHTML(std::string_view text);  // "#RRGGBB" and the like; white when it is no colour

  static void Describe(Type<ItemRarityConfigSO>& type);
};
