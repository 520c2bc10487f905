/*
 * Narrows a card page to weapons: other items get no card, don't count as equipped and leave the
 * preview as it is. EquipType is the slot for both the equipped test and the preview.
 */
#include "shop/weapons/WeaponPage.h"

#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/pages/Till.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

// Null gives false as well.
bool IsWeapon(const ItemDataSO* item) { return dynamic_cast<const WeaponDataSO*>(item); }

}  // namespace

bool WeaponPage::ShouldCreateItem(const ItemDataSO* item) const { return IsWeapon(item) && IsVisibleOrOwned(item); }

bool WeaponPage::IsItemEquipped(const ItemDataSO* item) const {
  return IsWeapon(item) && Till::Equipment().IsEquipped(item, EquipType);
}

void WeaponPage::ApplyPreview(EquipmentPreviewController& preview, int, ItemDataSO* selectedItemData) {
  if (IsWeapon(selectedItemData)) preview.PreviewWeaponItem(EquipType, selectedItemData);
}

void WeaponPage::Describe(Type<WeaponPage>& type) {
  type.Base<CardPage>();
  type.Field("EquipType", &WeaponPage::EquipType);
}
