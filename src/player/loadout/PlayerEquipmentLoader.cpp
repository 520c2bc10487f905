/*
 * Makes the items of a soldier's inventory slot by slot and registers spare ammunition for the
 * weapons that need it. Init must come first, since loading and clearing work on the humanoid and
 * inventory it stores. Load then walks SlotsConfig, whose index is also the slot's index in the
 * inventory. Saved items take the path of item data, where a weapon is configured before it goes
 * into its slot; prefabs skip that step. ClearSlot takes back both item and ammunition, and Clear
 * makes another Load possible.
 */
#include "player/loadout/PlayerEquipmentLoader.h"

#include "characters/humanoid/HumanoidParts.h"
#include "items/catalogue/ItemsRepository.h"
#include "player/loadout/SavedEquipment.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/visuals/WeaponVisuals.h"

using InventorySystem::Item;

namespace {

// Null without a save, or when the lookup leaves item unset; LoadFromItemData accepts that and
// leaves the slot empty.
ItemDataSO* SavedItem(EquipmentSlotTypes slotType) {
  Ref<ItemDataSO> item;
  if (const PlayerEquipment* saved = SavedEquipment())
    ItemsRepository::GetFromKey(saved->GetItemFromSlot(slotType), item);
  return item.Get();
}

}  // namespace

void PlayerEquipmentLoader::Init(Humanoid* humanoid) {
  _humanoid = humanoid;
  _inventory = humanoid->Inventory;
  _ammo = {};
}

int PlayerEquipmentLoader::GetSlotIndex(EquipmentSlotTypes slotType) const {
  // Disabled slots are found too; the loading methods turn them away themselves.
  auto found = std::ranges::find(SlotsConfig, slotType, &SlotConfigData::SlotType);
  return found == SlotsConfig.end() ? -1 : int(found - SlotsConfig.begin());
}

bool PlayerEquipmentLoader::IsSlotEnabled(int slotIndex) const {
  // A negative index turns into a huge size_t, so this one comparison also refuses the -1 of
  // GetSlotIndex.
  return size_t(slotIndex) < SlotsConfig.size() && SlotsConfig[size_t(slotIndex)].Enabled;
}

// --- all slots -------------------------------------------------------------------------------------------------------

void PlayerEquipmentLoader::Load(bool infiniteWeaponReserve) {
  // Set on the way in: a second Load returns here, and its flag is ignored as well.
  if (std::exchange(_isLoaded, true)) return;
  _infiniteWeaponReserve = infiniteWeaponReserve;
  // Comes before the slots, because loading them reads the same save.
  if (PlayerEquipment* saved = Bag.empty() ? nullptr : SavedEquipment()) saved->Lend(Bag);
  for (int index = 0; index < std::ssize(SlotsConfig); ++index) {
    const SlotConfigData& slot = SlotsConfig[size_t(index)];
    switch (slot.Source) {
      case LoadSources::UserData: LoadFromUserData(index, slot.SlotType, slot.InfiniteReserve); break;
      case LoadSources::ItemData: LoadFromItemData(index, slot.OverrideItem.Get(), slot.InfiniteReserve); break;
      case LoadSources::Prefab: LoadFromPrefab(index, slot.OverridePrefab.Get(), slot.InstantiatePrefab); break;
      case LoadSources::None: break;
    }
  }
}

void PlayerEquipmentLoader::OnDestroy() {
  // The counterpart of the loan in Load: an empty list takes its place.
  if (PlayerEquipment* saved = Bag.empty() ? nullptr : SavedEquipment()) saved->Lend({});
}

void PlayerEquipmentLoader::Clear() {
  _humanoid->EquipController->ForceHideWeapon(false);
  // Goes by the inventory rather than by SlotsConfig, so items that were put there by others go
  // too.
  for (int index = 0; index < _inventory->SlotsCount(); ++index) ClearSlot(index);
  _isLoaded = false;
}

void PlayerEquipmentLoader::Reload(bool infiniteWeaponReserve) {
  // Clear must come first, as it resets _isLoaded; otherwise Load would return at once.
  Clear();
  Load(infiniteWeaponReserve);
}

// --- one slot --------------------------------------------------------------------------------------------------------

void PlayerEquipmentLoader::ClearSlot(int slotIndex) {
  if (!_inventory->IsSlotContainsItem(slotIndex)) return;
  // Only the selected slot empties his hands, so clearing another one leaves the held weapon
  // alone.
  if (_humanoid->EquipController->SelectedSlot() == slotIndex) _humanoid->EquipController->ForceHideWeapon(false);
  Item* item = _inventory->ClearSlot(slotIndex);
  if (auto* weapon = dynamic_cast<Weapon*>(item)) {
    // Both stores are keyed by the weapon's pointer, so they let go of it before the object is
    // destroyed below.
    _humanoid->WeaponController->RemoveAmmoEntry(weapon);
    _ammo.Remove(weapon);
  }
  Object::Destroy(item->Self());
}

void PlayerEquipmentLoader::LoadFromUserData(int slotIndex, EquipmentSlotTypes slotType, bool infiniteReserve) {
  LoadFromItemData(slotIndex, SavedItem(slotType), infiniteReserve);
}

void PlayerEquipmentLoader::LoadFromItemData(int slotIndex, ItemDataSO* itemData, bool infiniteReserve) {
  // Checked before anything is made, so a refused slot leaves no stray object behind.
  if (!IsSlotEnabled(slotIndex) || !itemData || !itemData->Prefab) return;
  Object* made = Object::Instantiate(itemData->Prefab.Get());
  if (auto* weapon = made->Get<Weapon>()) {
    // The data is bound first, and what the player has made of the weapon is applied on top of it.
    if (auto* weaponData = dynamic_cast<WeaponDataSO*>(itemData)) weapon->BindWeaponData(weaponData);
    ConfigurateWeapon(weapon, *itemData, infiniteReserve);
  }
  PutIntoSlot(slotIndex, made);
}

void PlayerEquipmentLoader::LoadFromPrefab(int slotIndex, Object* prefab, bool needInstantiate) {
  if (!IsSlotEnabled(slotIndex) || !prefab) return;
  // A scene object that isn't copied goes into the slot itself, so ClearSlot will later destroy
  // that very object.
  PutIntoSlot(slotIndex, needInstantiate || prefab->IsTemplate() ? Object::Instantiate(prefab) : prefab);
}

void PlayerEquipmentLoader::PutIntoSlot(int slotIndex, Object* object) {
  // What has no Item can't be held by the inventory, and is destroyed rather than left standing in
  // the scene.
  if (Item* item = object->Get<Item>()) _inventory->SetToSlot(slotIndex, item, true);
  else Object::Destroy(object);
}

// --- what the player has made of a weapon ----------------------------------------------------------------------------

void PlayerEquipmentLoader::ConfigurateWeapon(Weapon* weapon, const ItemDataSO& item, bool infiniteReserve) {
  PlayerEquipment* saved = SavedEquipment();
  HumanoidWeaponsController& weapons = *_humanoid->WeaponController;
  // Weapons that take user data get charm and damage together; for others only the charm is set,
  // through their visuals.
  if (auto* personal = dynamic_cast<IWeaponUserData*>(weapon)) {
    WeaponUserData data;
    if (saved) data.CharmKey = saved->GetCharm(item.Key);
    data.CustomDamage = weapon->EquipType == Weapon::EquipTypes::Sidearm ? SidearmDamage() : -1;
    personal->ApplyWeaponUserData(data);
  } else if (auto* visuals = weapon->Get<WeaponVisuals>(); visuals && saved) {
    visuals->SetCharm(saved->GetCharm(item.Key));
  }
  // Asked before IWeaponReloadable, so a weapon that is both gets the stock of the save, not
  // magazines.
  if (dynamic_cast<IWeaponConsumable*>(weapon)) {
    auto stock = std::make_shared<UserDataAmmoEntry>(saved, item.Key);
    stock->SetInfinity(infiniteReserve);
    weapons.RegisterAmmoEntry(weapon, stock);
  } else if (dynamic_cast<IWeaponReloadable*>(weapon)) {
    weapons.RegisterAmmoEntry(weapon, MagazinesOf(weapon, item, infiniteReserve));
  }
}

int PlayerEquipmentLoader::SidearmDamage() const {
  // Goes by the main weapon of the save, even when the slot itself was filled from another source.
  const ItemDataSO* main = SavedItem(EquipmentSlotTypes::Main);
  int damage = main ? main->Upgrades.GetParameterI(main, WeaponDataSO::DamageKey, -1) : -1;
  // A main weapon of 40 gives a sidearm 20 by default. Without a main weapon, or with damage below
  // 1, the answer is -1.
  return damage >= 1 ? engine::RoundToInt(SidearmMainDamageMultiplier * float(damage)) : -1;
}

std::shared_ptr<AmmoEntry> PlayerEquipmentLoader::MagazinesOf(Weapon* weapon, const ItemDataSO& item,
                                                              bool infiniteReserve) {
  int magazine = item.Upgrades.GetParameterI(&item, WeaponDataSO::AmmoKey);
  int magazines = item.Upgrades.GetParameterI(&item, WeaponDataSO::AmmoReserveKey);
  std::shared_ptr<AmmoEntry> reserve = _ammo.GetOrCreate(weapon);
  // With 30 bullets a magazine and 4 magazines, 3 * 30 = 90 are spare. With 0 or 1 magazines
  // nothing is; a negative number also gives 0 here, but makes the reserve infinite below.
  reserve->SetReserve(std::max(magazines - 1, 0) * magazine);  // one of them is in the weapon
  reserve->SetInfinity(magazines < 0 || infiniteReserve || _infiniteWeaponReserve);
  return reserve;
}

void PlayerEquipmentLoader::SlotConfigData::Describe(Type<SlotConfigData>& type) {
  type.Field("Enabled", &SlotConfigData::Enabled);
  type.Field("SlotType", &SlotConfigData::SlotType);
  type.Field("InfiniteReserve", &SlotConfigData::InfiniteReserve);
  type.Field("Source", &SlotConfigData::Source);
  type.Field("OverrideItem", &SlotConfigData::OverrideItem);
  type.Field("OverridePrefab", &SlotConfigData::OverridePrefab);
  type.Field("InstantiatePrefab", &SlotConfigData::InstantiatePrefab);
}

void PlayerEquipmentLoader::Describe(Type<PlayerEquipmentLoader>& type) {
  using Me = PlayerEquipmentLoader;
  type.Field("SlotsConfig", &Me::SlotsConfig);
  type.Field("Bag", &Me::Bag);
  type.Field("SidearmMainDamageMultiplier", &Me::SidearmMainDamageMultiplier);
  // The cast picks the overload without arguments, which repeats the flag of the last Load.
  type.Operation("Reload", static_cast<void (Me::*)()>(&Me::Reload));
  type.Operation("LoadFromItemData", &Me::LoadFromItemData);
}
