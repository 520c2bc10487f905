/*
 * Lists the catalogue's weapons in a dropdown and puts the chosen one into the hands of the
 * player's soldier. At the start the list is filled and its first weapon chosen. Each choice
 * starts a routine that waits over several frames for swaps to end, empties the right slot, loads
 * the weapon there and selects it. Options and _items are filled together, so one index serves
 * both.
 */
#include "devtools/pickers/Dev_AllWeaponSelector.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/ui/widgets/Dropdown.h"
#include "items/carried/Inventory.h"
#include "items/catalogue/ItemsRepository.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "player/loadout/SavedEquipment.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/Weapon_Grenade.h"

void Dev_AllWeaponSelector::OnCreate() {
  _player = Scenes::FindFirst<PlayerHumanoid>();
  WeaponsDropDown->Changed.Add(this, &Dev_AllWeaponSelector::OnSelectWeapon);
}

void Dev_AllWeaponSelector::LoadWeaponList() {
  std::vector<std::string> keys;
  _items.clear();
  for (WeaponDataSO* weapon : ItemsRepository::GetAllFromType<WeaponDataSO>()) {
    _items.push_back(weapon);
    keys.push_back(weapon->Key);
  }
  WeaponsDropDown->SetOptions(keys);
  // With an empty catalogue, 0 is already out of range and the routine ends at once.
  OnSelectWeapon(0);
}

void Dev_AllWeaponSelector::OnSelectWeapon(int index) {
  // A new choice replaces one still under way; otherwise two routines would work on the slots at
  // once.
  StopRoutine(_selection);
  _selection = StartRoutine(SelectWeaponIE(index));
}

int Dev_AllWeaponSelector::GetTargetSlot(const WeaponDataSO& weapon) const {
  using Slots = EquipmentSlotTypes;
  const PlayerEquipmentLoader& loader = *_player->EquipmentLoader;
  // A sniper weapon is looked up as Special. Only when the loader has no slot for the allowed type
  // does the prefab's own equip type decide, with Main for the types not named below.
  int slot = loader.GetSlotIndex(weapon.AllowedSlot == Slots::Sniper ? Slots::Special : weapon.AllowedSlot);
  if (slot >= 0) return slot;
  const Weapon* model = weapon.Prefab ? weapon.Prefab->Get<Weapon>() : nullptr;
  if (!model) return -1;
  switch (model->EquipType) {
    case Weapon::EquipTypes::Sidearm: return loader.GetSlotIndex(Slots::Sidearm);
    case Weapon::EquipTypes::Throwing: return loader.GetSlotIndex(Slots::Throwable1);
    default: return loader.GetSlotIndex(Slots::Main);
  }
}

Routine Dev_AllWeaponSelector::SelectWeaponIE(int index) {
  if (!_player || index < 0 || index >= int(_items.size())) co_return;
  const Ref<WeaponDataSO> chosen = _items[size_t(index)];
  const int slot = GetTargetSlot(*chosen);
  if (slot < 0) co_return;
  const Ref<Humanoid> soldier = _player->Controlled;
  const Ref<HumanoidEquipController> equip = soldier->EquipController;
  while (equip->SwapAction()) co_await NextFrame();  // of the choice before this one
  // A weapon held from this very slot is put away first, so that the slot isn't emptied while it
  // is in his hands. If it can't be hidden, nothing is changed.
  if (equip->SelectedSlot() == slot) {
    if (!equip->HideWeapon()) co_return;
    while (equip->SwapAction()) co_await NextFrame();
  }
  _player->EquipmentLoader->ClearSlot(slot);
  _player->EquipmentLoader->LoadFromItemData(slot, chosen.Get(), true);
  if (!soldier->Inventory->IsSlotContainsItem(slot)) co_return;
  if (auto* grenade = soldier->Inventory->Slots[size_t(slot)].Item->Get<Weapon_Grenade>()) {
    auto supply = std::make_shared<AmmoEntry>();
    supply->Set(100);
    soldier->WeaponController->RegisterAmmoEntry(grenade, supply);
  }
  if (!equip->SelectWeapon(slot)) co_return;
  while (equip->SwapAction()) co_await NextFrame();
  // Upgrades go to the selected weapon, so they have to wait until the swap is over.
  if (ApplyUserUpgrades) ApplyUpgrades();
}

void Dev_AllWeaponSelector::SetApplyUpgrades(bool value) {
  ApplyUserUpgrades = value;
  // Switching it off leaves the present weapon as it is; only later choices come without upgrades.
  if (value) ApplyUpgrades();
}

void Dev_AllWeaponSelector::ApplyUpgrades() {
  Weapon* weapon = _player ? _player->Controlled->EquipController->SelectedWeapon() : nullptr;
  // The cast of a null weapon gives null, so testing personal covers the weapon too.
  auto* personal = dynamic_cast<IWeaponUserData*>(weapon);
  const PlayerEquipment* saved = SavedEquipment();
  if (personal && weapon->WeaponData && saved)
    personal->ApplyWeaponUserData({.CharmKey = saved->GetCharm(weapon->WeaponData->Key)});
}

void Dev_AllWeaponSelector::Describe(Type<Dev_AllWeaponSelector>& type) {
  type.Field("WeaponsDropDown", &Dev_AllWeaponSelector::WeaponsDropDown);
  type.Field("ApplyUserUpgrades", &Dev_AllWeaponSelector::ApplyUserUpgrades);
  type.Operation("SetApplyUpgrades", &Dev_AllWeaponSelector::SetApplyUpgrades);
  type.Operation("ApplyUpgrades", &Dev_AllWeaponSelector::ApplyUpgrades);
}
