/*
 * Changes what a bot carries and wears, by way of his Humanoid's inventory and his outfit
 * controller. Init must come first, since the other methods reach him through _bot. Both forms of
 * SetWeapon end in the same exchange: empty the slot, fill it, renew the reference, and draw the
 * new weapon if the old one was in his hands. SetOutfit and RemoveOutfit also switch his own
 * helmet, so that it and catalogue headgear don't show together.
 */
#include "enemies/humanoidbot/HumanoidBotLoadout.h"

#include "characters/humanoid/HumanoidParts.h"
#include "enemies/health/Helmet.h"
#include "enemies/humanoidbot/BotOutfitController.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "items/catalogue/OutfitDataSO.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/Weapon_BotGrenade.h"

void HumanoidBotLoadout::Init(HumanoidBot* bot) {
  _bot = bot;
  if (OutfitController) OutfitController->Init(bot->Controlled.Get());
}

// --- weapons ---
void HumanoidBotLoadout::SetFirstWeapon(Weapon* weapon) {
  if (!weapon) return;
  FirstWeapon = weapon;
  // The weapon goes straight into the slot: unlike SetWeapon, this neither copies a template nor
  // destroys what was there.
  _bot->Controlled->Inventory->SetToSlot(PrimarySlot, weapon, true);
}

void HumanoidBotLoadout::SetGrenadeWeapon(Weapon_BotGrenade* grenade) {
  if (!grenade) return;
  GrenadeWeapon = grenade;
  _bot->Controlled->Inventory->SetToSlot(GrenadeSlot, grenade, true);
}

void HumanoidBotLoadout::SetWeapon(WeaponDataSO* weaponData, int slotIndex) {
  if (!weaponData) return;
  // An item without a usable template is logged, and the slot keeps what it held.
  const Weapon* original = weaponData->Prefab ? weaponData->Prefab->Get<Weapon>() : nullptr;
  if (!original) return Log::Error(format("The template of \"{}\" is no weapon", weaponData->Key), this);
  Weapon* weapon = Object::Instantiate(original);
  // The copy is tied to its item before it reaches the inventory; the other overload then does the
  // work on the slot.
  weapon->BindWeaponData(weaponData);
  if (auto* owned = dynamic_cast<IWeaponUserData*>(weapon)) owned->ApplyWeaponUserData({.CustomDamage = -1});
  SetWeapon(weapon, slotIndex);
}

void HumanoidBotLoadout::SetWeapon(Weapon* weapon, int slotIndex) {
  if (!weapon) return;
  Inventory& inventory = *_bot->Controlled->Inventory;
  // The copy is made before the slot is compared, since it is the copy that he will carry.
  if (weapon->Self()->IsTemplate()) weapon = Object::Instantiate(weapon);
  bool wasHeld = false;
  // If he already has this weapon in slot 1 and is given it for slot 1, nothing is emptied or
  // drawn; only the reference is renewed.
  if (inventory.ContainsInInventory(weapon) != slotIndex) {  // else he would destroy the very weapon
    wasHeld = EmptySlot(slotIndex);
    inventory.SetToSlot(slotIndex, weapon, true);
  }
  UpdateWeaponReference(slotIndex, weapon);
  if (wasHeld) ForceSelectWeapon(slotIndex);
}

void HumanoidBotLoadout::RemoveWeapon(int slotIndex) {
  EmptySlot(slotIndex);
  UpdateWeaponReference(slotIndex, nullptr);
}

bool HumanoidBotLoadout::EmptySlot(int slotIndex) {
  Humanoid& he = *_bot->Controlled;
  if (!he.Inventory->IsSlotContainsItem(slotIndex)) return false;
  // The item is kept here because the slot is cleared before the item is destroyed, and its ammo
  // entry is still to be removed by weapon. Whether he holds it is settled before it is hidden, as
  // the caller needs the answer afterwards.
  Ref<InventorySystem::Item> item = he.Inventory->Slots[size_t(slotIndex)].Item;
  auto* weapon = dynamic_cast<Weapon*>(item.Get());
  const bool held = weapon && weapon == he.EquipController->SelectedWeapon();
  if (held) he.EquipController->ForceHideWeapon(false);
  he.Inventory->ClearSlot(slotIndex);
  if (weapon) he.WeaponController->RemoveAmmoEntry(weapon);
  Object::Destroy(item->Self());
  return held;
}

void HumanoidBotLoadout::UpdateWeaponReference(int slotIndex, Weapon* weapon) {
  // A slot other than these two changes neither reference. A weapon of another class in the
  // grenade slot leaves GrenadeWeapon null.
  if (slotIndex == PrimarySlot) FirstWeapon = weapon;
  if (slotIndex == GrenadeSlot) GrenadeWeapon = dynamic_cast<Weapon_BotGrenade*>(weapon);
}

void HumanoidBotLoadout::ForceSelectWeapon(int slotIndex) {
  _bot->Controlled->EquipController->ForceSelectWeapon(slotIndex);
}

// --- outfits ---
void HumanoidBotLoadout::SetOutfit(OutfitDataSO* outfitData) {
  // Without an outfit controller he can't put the headgear on, so his own helmet must stay visible
  // too.
  if (!outfitData || !OutfitController) return;
  OutfitController->LoadFromItemData(outfitData);
  if (outfitData->OutfitType == OutfitTypes::Headgear) SetHelmet(false);
}

void HumanoidBotLoadout::RemoveOutfit(OutfitTypes outfitType) {
  if (!OutfitController) return;
  OutfitController->Remove(outfitType);
  if (outfitType == OutfitTypes::Headgear) SetHelmet(true);
}

void HumanoidBotLoadout::SetHelmet(bool active) {
  // The helmet is only switched off, not destroyed, so RemoveOutfit can bring it back. A body
  // without one is left alone.
  if (HBot_Helmet* helmet = _bot->Controlled->Body->BodyConfig->Helmet.Get()) helmet->Self()->SetActive(active);
}

void HumanoidBotLoadout::Describe(Type<HumanoidBotLoadout>& type) {
  type.Field("FirstWeapon", &HumanoidBotLoadout::FirstWeapon);
  type.Field("GrenadeWeapon", &HumanoidBotLoadout::GrenadeWeapon);
  type.Field("OutfitController", &HumanoidBotLoadout::OutfitController);
  type.Operation("SetFirstWeapon", &HumanoidBotLoadout::SetFirstWeapon);
  type.Operation("SetGrenadeWeapon", &HumanoidBotLoadout::SetGrenadeWeapon);
  type.Operation("RemoveWeapon", &HumanoidBotLoadout::RemoveWeapon);
  type.Operation("ForceSelectWeapon", &HumanoidBotLoadout::ForceSelectWeapon);
  type.Operation("SetOutfit", &HumanoidBotLoadout::SetOutfit);
  type.Operation("RemoveOutfit", &HumanoidBotLoadout::RemoveOutfit);
  type.Operation("SetHelmet", &HumanoidBotLoadout::SetHelmet);
}
