/*
 * Holds one item with an outfit type and a weapon slot; SetToSlot uses Slot, SetOutfit uses
 * OutfitType, and the counts need neither.
 */
#pragma once

#include "items/equipment/PlayerEquipment.h"

// Lets scenes change the player's loadout.
class PlayerEquipmentSetter : public Component {
 public:
  Ref<ItemDataSO> Item;
  OutfitTypes OutfitType = OutfitTypes::None;
  PlayerEquipment::SlotTypes Slot = PlayerEquipment::SlotTypes::Sidearm;

  void SetToSlot();
  void SetOutfit();
  void SetItemCount(int count);
  void AddItemCount(int count);

  static void Describe(Type<PlayerEquipmentSetter>& type);
};
