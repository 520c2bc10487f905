/*
 * Puts a weapon from the level into the player's last inventory slot, and ties that slot to this
 * object.
 */
#include "missions/scripting/WeaponLoan.h"

#include "characters/humanoid/Humanoid.h"
#include "items/carried/Inventory.h"
#include "player/character/PlayerHumanoid.h"
#include "weapons/base/Weapon.h"

void WeaponLoan::Lend(Object* actor) {
  const PlayerHumanoid* player = actor ? actor->Get<PlayerHumanoid>() : nullptr;
  if (!player) return;
  Inventory& inventory = *player->Controlled->Inventory;
  Inventory::SlotData& slot = inventory.Slots.back();
  // He has it already, as when he enters the same cover twice, so the slot stays as it is.
  if (slot.Item.Get() == Weapon.Get()) return;
  slot.CarryType = Inventory::CarryTypes::Hip;  // he reaches down for it
  slot.AttachPoint = Self();
  // Data and slot are both set up before ReplaceInSlot, so they are in place when the weapon goes
  // in.
  if (Item) Weapon->BindWeaponData(Item.Get());
  inventory.ReplaceInSlot(inventory.SlotsCount() - 1, Weapon.Get(), true);
}

void WeaponLoan::Describe(Type<WeaponLoan>& type) {
  type.Field("Weapon", &WeaponLoan::Weapon);
  type.Field("Item", &WeaponLoan::Item);
  type.Operation("Lend", &WeaponLoan::Lend);
}
