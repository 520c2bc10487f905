/*
 * Puts the lessons' two questions about a slot to the player's inventory and equip controller.
 */
#include "menus/tutorials/SlotLesson.h"

#include "characters/humanoid/HumanoidParts.h"
#include "items/carried/Inventory.h"

bool SlotLesson::CanHave(const Humanoid& player, int slot) {
  const Inventory& carried = *player.Inventory;
  // An empty slot and an item that is no weapon both reach CanSelectWeapon as null, and its answer
  // stands.
  const auto* item = carried.IsSlotContainsItem(slot) ? carried.Slots[size_t(slot)].Item.Get() : nullptr;
  return player.EquipController->CanSelectWeapon(dynamic_cast<const Weapon*>(item));
}

bool SlotLesson::Take(const Humanoid& player, int slot) {
  HumanoidEquipController& equip = *player.EquipController;
  return (equip.SelectedSlot() == slot && !equip.SwapAction()) || equip.SelectWeapon(slot);
}
