/*
 * Passes the fields of the loadout settings to their Type. CharacterDefinition names its slots as
 * CharacterData does, and PlayerEquipment fills the one from the other field by field, taking over
 * just the items' keys.
 */
#include "items/equipment/PlayerEquipmentConfigSO.h"

void CharacterDefinition::Describe(Type<CharacterDefinition>& type) {
  type.Field("Key", &CharacterDefinition::Key);
  type.Field("SlotSidearm", &CharacterDefinition::SlotSidearm);
  type.Field("SlotMain", &CharacterDefinition::SlotMain);
  type.Field("SlotSniper", &CharacterDefinition::SlotSniper);
  type.Field("SlotSpecial", &CharacterDefinition::SlotSpecial);
  type.Field("SlotThrowable1", &CharacterDefinition::SlotThrowable1);
  type.Field("SlotThrowable2", &CharacterDefinition::SlotThrowable2);
  type.Field("SlotUtility1", &CharacterDefinition::SlotUtility1);
  type.Field("SlotUtility2", &CharacterDefinition::SlotUtility2);
  type.Field("EquipHead", &CharacterDefinition::EquipHead);
  type.Field("EquipBody", &CharacterDefinition::EquipBody);
  type.Field("EquipPants", &CharacterDefinition::EquipPants);
  type.Field("EquipBoots", &CharacterDefinition::EquipBoots);
  type.Field("Skin", &CharacterDefinition::Skin);
}

// Count is the total that gets set, not an addition. A null Item is logged and skipped by
// SetStartedItems.
void PlayerEquipmentConfigSO::StartedItemData::Describe(Type<StartedItemData>& type) {
  type.Field("Item", &StartedItemData::Item);
  type.Field("Count", &StartedItemData::Count);
}

void PlayerEquipmentConfigSO::EquipSlotUnlockData::Describe(Type<EquipSlotUnlockData>& type) {
  type.Field("CharmLocationIndex", &EquipSlotUnlockData::CharmLocationIndex);
  type.Field("PantsLocationIndex", &EquipSlotUnlockData::PantsLocationIndex);
  type.Field("BootsLocationIndex", &EquipSlotUnlockData::BootsLocationIndex);
  type.Field("SkinLocationIndex", &EquipSlotUnlockData::SkinLocationIndex);
}

void PlayerEquipmentConfigSO::Describe(Type<PlayerEquipmentConfigSO>& type) {
  // Order matters: saved characters are matched to these by index. After a swap of 0 and 1, gaps
  // in saved character 0 would be filled from what used to be definition 1.
  type.Field("CharacterDefinitions", &PlayerEquipmentConfigSO::CharacterDefinitions);
  type.Field("StartedItems", &PlayerEquipmentConfigSO::StartedItems);
  type.Field("EquipSlotUnlock", &PlayerEquipmentConfigSO::EquipSlotUnlock);
}
