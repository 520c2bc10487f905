#pragma once

#include "items/catalogue/ItemShopData.h"
#include "items/catalogue/StaticParameter.h"
#include "items/upgrades/UpgradeTableSO.h"

// Something that the player can own, equip, upgrade or be given. Each has a file below content/data/items, and that
// file's key stands in the list of content/data/ItemsDatabase.json (see ItemsListSO.h): what isn't there doesn't exist.
//
//   { "type": "WeaponDataSO",
//     "Key": "Weapon_AKM",                       // by which saves, rewards and slots name it: never change it again
//     "Icon": "ui/items/boar", "Prefab": "weapons/boar",
//     "ShopData": { "Name": "Boar 7.62", "Icon": "ui/items/boar", "Description": "Hits hard, kicks hard.",
//                   "RarityType": "RARE", "Price": { "Type": "Money", "Value": 2400 },
//                   "UnlockLocationIndex": 1 },  // sold from the second location on; leave it out for always
//     "Upgrades": { "UpgradeTable": "items/upgrades/boar" },
//     "AllowedSlot": "Main" }                    // and what else its class adds
//
// Its class says what it is:
//   WeaponDataSO    a weapon or grenade: src/weapons/base/WeaponDataSO.h lists what its upgrade table must hold
//   OutfitDataSO    headgear, body armour, pants, boots; "Health" in its upgrade table is what it adds
//   ClothSkinDataSO a body skin
//   LootboxDataSO   a kind of case
//   ItemDataSO      anything else: heal items, charms (keys from "Charm_" on)
// The headers included above tell what each field holds, and what it is when left out. Pictures, templates and tables
// are named by their keys below content/textures, content/templates and content/data. Fixed values go into
//   "StaticParameters": [ { "Key": "Health", "ValueI": 50 }, { "Key": "Speed", "ValueType": "Float", "ValueF": 0.5 } ]
//
// The game never changes a definition; what the player has of it stands in the save.
class ItemDataSO : public DataAsset {
 public:
  std::string Key;  // unique; letter case matters. Not the key of its file
  Ref<Texture> Icon;
  Ref<Object> Prefab;  // what is placed in the scene when it is carried or shown
  std::vector<StaticParameter> StaticParameters;
  std::vector<::StaticData> StaticData;
  ItemShopData ShopData;
  ItemUpgradeData Upgrades;

  const StaticParameter* GetStaticParameter(std::string_view key) const;  // the first of that key, or null
  bool TryGetStaticParameter(std::string_view key, const StaticParameter*& parameter) const;
  const ::StaticData* GetStaticData(std::string_view key) const;
  bool TryGetStaticData(std::string_view key, const ::StaticData*& data) const;

  void OnLoaded() override;
  static void Describe(Type<ItemDataSO>& type);
};
