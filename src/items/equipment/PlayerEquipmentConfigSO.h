#pragma once

#include "items/catalogue/ClothSkinDataSO.h"
#include "items/catalogue/OutfitDataSO.h"

// What a character carries and wears until the player changes it; any may be none.
struct CharacterDefinition {
  std::string Key;
  Ref<ItemDataSO> SlotSidearm, SlotMain, SlotSniper, SlotSpecial;
  Ref<ItemDataSO> SlotThrowable1, SlotThrowable2, SlotUtility1, SlotUtility2;
  Ref<OutfitDataSO> EquipHead, EquipBody, EquipPants, EquipBoots;
  Ref<ClothSkinDataSO> Skin;

  static void Describe(Type<CharacterDefinition>& type);
};

// The characters and what every new player starts with.
class PlayerEquipmentConfigSO : public DataAsset {
 public:
  struct StartedItemData {
    Ref<ItemDataSO> Item;
    int Count = 0;

    static void Describe(Type<StartedItemData>& type);
  };
  // The locations, from 0, whose opening opens these slots in the equipment screens and shops.
  struct EquipSlotUnlockData {
    int CharmLocationIndex = 0, PantsLocationIndex = 0, BootsLocationIndex = 0, SkinLocationIndex = 0;

    static void Describe(Type<EquipSlotUnlockData>& type);
  };

  std::vector<CharacterDefinition> CharacterDefinitions;  // a character's place here is its index
  std::vector<StartedItemData> StartedItems;
  EquipSlotUnlockData EquipSlotUnlock;

  static void Describe(Type<PlayerEquipmentConfigSO>& type);
};
