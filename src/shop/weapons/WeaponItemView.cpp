/*
 * Draws the weapon's part of an item card. DrawFigures and BadgePath dereference WeaponData()
 * without a check, so they need a weapon in ItemData, which is what Accepts tests for.
 */
#include "shop/weapons/WeaponItemView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "weapons/base/WeaponDataSO.h"

WeaponDataSO* WeaponItemView::WeaponData() const { return dynamic_cast<WeaponDataSO*>(ItemData.Get()); }

std::string WeaponItemView::BadgeOf(const WeaponDataSO& weapon) {
  return format("new_weapon/{}/{}", NameOf(weapon.AllowedSlot), weapon.Key);
}

bool WeaponItemView::Accepts(const ItemDataSO* item) const {
  // A null item fails this cast too, so it is logged and refused.
  if (dynamic_cast<const WeaponDataSO*>(item)) return true;
  Log::Error("Weapon item view requires WeaponDataSO", this);
  return false;
}

void WeaponItemView::DrawFigures() {
  const WeaponDataSO& weapon = *WeaponData();
  const bool isThrown = weapon.IsThrown();  // it has no magazines to add up
  FirepowerView->SetNumber(isThrown ? int(weapon.GetDamage()) : weapon.GetTotalDamage());

  const bool isShort = isThrown || weapon.AllowedSlot == EquipmentSlotTypes::Sidearm;
  IconView->Self()->SetActive(!isShort);
  ShortIconView->Self()->SetActive(isShort);
  // Exactly one of the two icons is on. The sprite is taken from IconView, which must therefore
  // have its own before this runs.
  ShortIconView->Sprite = IconView->Sprite;
}

void WeaponItemView::Describe(Type<WeaponItemView>& type) {
  type.Base<ItemCardView>();
  type.Field("FirepowerView", &WeaponItemView::FirepowerView);
  type.Field("ShortIconView", &WeaponItemView::ShortIconView);
}
