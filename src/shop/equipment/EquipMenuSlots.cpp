/*
 * Draws the inventory's tiles. SetItem and SetLocked both store their value and call UpdateData,
 * which picks one of three looks, locked, empty or filled, and only for a filled tile sets the
 * icon and frame and lets the subclass write its texts through DrawTexts.
 */
#include "shop/equipment/EquipMenuSlots.h"

#include "core/screens/SpritesListSO.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "shop/pages/Till.h"
#include "weapons/base/WeaponDataSO.h"

void EquipMenu_Slot::SetItem(ItemDataSO* item) {
  _data = item;
  UpdateData();
}

void EquipMenu_Slot::UpdateData() {
  // Called once and first, even for an empty tile, because the lockable slot's override also
  // switches its Locked object on or off.
  const bool locked = ShowLock();
  Empty->SetActive(!locked && !_data);
  Filled->SetActive(!locked && _data);
  // From here on _data is set, so DrawTexts can take a reference.
  if (locked || !_data) return;
  const ItemShopData& shop = _data->ShopData;
  IconView->Sprite = shop.Icon;
  if (shop.RarityType != ItemRarityTypes::NONE) RarityFrame->Sprite = RarityFrames->GetSafe(int(shop.RarityType));
  DrawTexts(*_data);
}

void EquipMenu_Slot::Describe(Type<EquipMenu_Slot>& type) {
  using Me = EquipMenu_Slot;
  type.Field("Empty", &Me::Empty);
  type.Field("Filled", &Me::Filled);
  type.Field("RarityFrame", &Me::RarityFrame);
  type.Field("RarityFrames", &Me::RarityFrames);
  type.Field("IconView", &Me::IconView);
  type.Field("NameView", &Me::NameView);
  type.Operation("UpdateData", &Me::UpdateData);
}

void EquipMenu_LockableSlot::SetLocked(bool locked) {
  _locked = locked;
  // The item stays in _data while the tile is locked, so unlocking brings it back without another
  // SetData.
  UpdateData();
}

bool EquipMenu_LockableSlot::ShowLock() {
  Locked->SetActive(_locked);
  return _locked;
}

void EquipMenu_LockableSlot::Describe(Type<EquipMenu_LockableSlot>& type) {
  type.Base<EquipMenu_Slot>();
  type.Field("Locked", &EquipMenu_LockableSlot::Locked);
}

void EquipMenu_WeaponSlot::SetData(WeaponDataSO* weapon) { SetItem(weapon); }

void EquipMenu_WeaponSlot::DrawTexts(const ItemDataSO& item) {
  NameView->SetText(item.ShopData.Name);
  // The cast holds because SetItem is protected and SetData, which feeds it here, takes only
  // weapons.
  const auto& weapon = static_cast<const WeaponDataSO&>(item);
  PowerView->SetNumber(weapon.GetTotalDamage());
}

void EquipMenu_WeaponSlot::Describe(Type<EquipMenu_WeaponSlot>& type) {
  type.Base<EquipMenu_Slot>();
  type.Field("PowerView", &EquipMenu_WeaponSlot::PowerView);
}

void EquipMenu_OutfitSlot::SetData(OutfitDataSO* outfit) { SetItem(outfit); }

void EquipMenu_OutfitSlot::DrawTexts(const ItemDataSO& item) {
  NameView->SetText(item.ShopData.Name);
  if (ArmorParamView) ArmorParamView->SetActive(false);
  if (!HealthParamView) return;
  // An outfit for the same reason as in the weapon slot. A health of 0 hides the block; 25 shows
  // it with "25".
  const int health = static_cast<const OutfitDataSO&>(item).GetHealth();
  HealthParamView->SetActive(health > 0);
  Ref(HealthParamView->GetInChildren<engine::Text>(true))->SetNumber(health);
}

void EquipMenu_OutfitSlot::Describe(Type<EquipMenu_OutfitSlot>& type) {
  type.Base<EquipMenu_LockableSlot>();
  type.Field("HealthParamView", &EquipMenu_OutfitSlot::HealthParamView);
  type.Field("ArmorParamView", &EquipMenu_OutfitSlot::ArmorParamView);
}

void EquipMenu_ItemSlot::DrawTexts(const ItemDataSO& item) {
  if (NameView) NameView->SetText(engine::ToUpper(item.ShopData.Name));
  // The count is read only while drawing, so a tile shows a changed number after the next
  // UpdateData.
  if (CounterView) CounterView->SetNumber(Till::Equipment().GetItemCount(item.Key));
}

void EquipMenu_ItemSlot::Describe(Type<EquipMenu_ItemSlot>& type) {
  type.Base<EquipMenu_LockableSlot>();
  type.Field("CounterView", &EquipMenu_ItemSlot::CounterView);
}
