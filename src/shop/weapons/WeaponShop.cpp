/*
 * Connects the weapon tabs with the soldier's preview, the loadout and the upgrade dialog.
 * FramePreview chooses what the preview shows for a tab, and PlacePointer hangs the label on the
 * held weapon if that is the selected one. Equip and FillUpgradeDialog both get their slot through
 * SlotOf, so that they agree on it.
 */
#include "shop/weapons/WeaponShop.h"

#include "core/screens/DialogPopup.h"
#include "engine/ui/Text.h"
#include "menus/layout/Followers.h"
#include "menus/preview/PlayerPreview.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/pages/Till.h"
#include "shop/upgrades/UpgradeDialogs.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/visuals/WeaponComponents.h"
#include "weapons/visuals/WeaponVisuals.h"

namespace {

// The page decides the slot, not the item. Without a page it is None.
EquipmentSlotTypes SlotOf(const ItemDataSO* item, const ShopPage* page) {
  return page ? page->GetItemSlotType(item) : EquipmentSlotTypes::None;
}

}  // namespace

void WeaponShop::FramePreview(int tabIndex) {
  EquipmentPreviewController& preview = Preview();
  if (tabIndex == AmmoIndex) {
    preview.HideWeaponPreview();
    preview.FocusFullbody();
  } else if (tabIndex == MainIndex || tabIndex == SpecialIndex) {
    preview.FocusWeapon();
    preview.ShowWeaponSlot(tabIndex == MainIndex ? PlayerPreview::MainSlot : PlayerPreview::SpecialSlot);
  } else if (tabIndex == SidearmIndex) {
    preview.FocusWeaponSidearm();
    preview.ShowWeaponSlot(PlayerPreview::SidearmSlot);
  }
}

void WeaponShop::PlacePointer() {
  if (!WeaponPointer) return;
  const Weapon* held = Preview().GetCurrentWeapon();
  const auto* selected = dynamic_cast<const WeaponDataSO*>(SelectedItem());
  // The soldier may hold nothing, or another weapon than the selected one. The label would then
  // name the wrong weapon, so it goes off.
  const bool isHeld = held && selected && held->WeaponData == selected;
  WeaponPointer->UseWorldTarget = true;
  WeaponPointer->Self()->SetActive(isHeld);
  if (!isHeld) return;
  const auto* parts = held->Get<WeaponComponents>();
  // Components, visuals and their pointer may each be missing; the label then follows the weapon's
  // own object.
  Object* point = parts && parts->Visuals ? parts->Visuals->Pointer.Get() : nullptr;
  WeaponPointer->SetWorldTarget(point ? point : held->Self());
  if (WeaponPointerNameView) WeaponPointerNameView->SetText(selected->ShopData.Name);
  if (WeaponPointerFirepowerView) WeaponPointerFirepowerView->SetNumber(selected->GetTotalDamage());
}

void WeaponShop::Equip(ItemDataSO& item, const ShopPage* page) {
  Till::Equipment().SetItemToSlot(item.Key, SlotOf(&item, page));
}

void WeaponShop::FillUpgradeDialog(Vask::UISystem::DialogPopup& dialog, ItemDataSO* item) {
  const Ref<UpgradeWeaponDialog> upgrade = dialog.Self()->GetInChildren<UpgradeWeaponDialog>(true);
  // The dialog must contain an UpgradeWeaponDialog, since the result is used unchecked. An item
  // that is no weapon arrives there as null.
  upgrade->SetData(dynamic_cast<WeaponDataSO*>(item), SlotOf(item, CurrentPage()));
}

void WeaponShop::Describe(Type<WeaponShop>& type) {
  using Me = WeaponShop;
  type.Base<TabbedShop>();
  type.Field("MainIndex", &Me::MainIndex);
  type.Field("SpecialIndex", &Me::SpecialIndex);
  type.Field("SidearmIndex", &Me::SidearmIndex);
  type.Field("AmmoIndex", &Me::AmmoIndex);
  type.Field("WeaponPointer", &Me::WeaponPointer);
  type.Field("WeaponPointerNameView", &Me::WeaponPointerNameView);
  type.Field("WeaponPointerFirepowerView", &Me::WeaponPointerFirepowerView);
  type.Operation("ShowMain", &Me::ShowMain);
  type.Operation("ShowSpecial", &Me::ShowSpecial);
  type.Operation("ShowAmmo", &Me::ShowAmmo);
}
