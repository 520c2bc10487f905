/*
 * Keeps a shop tile in step with its item, the equipment and the selection. SetData stores the
 * item and goes through OnEquipChanged, which works out Equipped and then redraws everything;
 * later equipment and item events take the same road to UpdateView. UpdateView ends in
 * OnUpdateView, where the grenade tile replaces the static parameters with upgrade figures.
 * Narrower changes, such as SetSelected, redraw only their own part.
 */
#include "shop/weapons/AmmoItemView.h"

#include "core/attention/AppNotificationBadgeView.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/equipment/PlayerEquipmentSetter.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/widgets/NotificationView.h"
#include "shop/pages/PriceTag.h"
#include "shop/pages/Till.h"
#include "shop/weapons/WeaponItemView.h"
#include "weapons/base/WeaponDataSO.h"

void AmmoItemView::OnCreate() {
  Till::Equipment().EquipChangedEvent.Add(this, &AmmoItemView::OnEquipChanged);
  SuccessfulBuyView->HideImmediate();
}

void AmmoItemView::OnEnable() { ItemAvailabilityService::ItemChanged.Add(this, &AmmoItemView::OnItemChanged); }
void AmmoItemView::OnDisable() { ItemAvailabilityService::ItemChanged.Remove(this, &AmmoItemView::OnItemChanged); }

void AmmoItemView::OnItemChanged(ItemDataSO* item) {
  if (ItemData == item) UpdateView();
}

void AmmoItemView::OnEquipChanged() {
  // Equipment can change before the tile has an item, and UpdateView dereferences it.
  if (!ItemData) return;
  Equipped = IsEquippedInSlot();
  UpdateView();
}

void AmmoItemView::SetData(ItemDataSO* item) {
  // A null item is logged and refused, so the tile keeps the one it had.
  if (!item) return Log::Error("ItemData is null", this);
  ItemData = item;
  if (Setter) Setter->Item = item, Setter->Slot = EquipType;
  // This comes last because it reads ItemData; it draws the tile for the first time too.
  OnEquipChanged();
}

void AmmoItemView::SetEquipped(bool equipped) {
  // This overrides the flag only until the next equipment change, which works it out again from
  // the slot.
  Equipped = equipped;
  OnEquipUpdate();
}

void AmmoItemView::SetSelected(bool selected) {
  _selected = selected;
  UpdateSelectionView();
}

void AmmoItemView::OnPurchasedNotify() { SuccessfulBuyView->Show(); }

void AmmoItemView::Click() {
  ClickEvent.Raise();
  Clicked.Raise(this);
}

bool AmmoItemView::IsEquippedInSlot() const {
  // The tile compares against its own slot alone, so the same item in another slot does not count.
  return ItemData && Till::Equipment().GetItemFromSlot(EquipType) == ItemData->Key;
}

bool AmmoItemView::CanBeSelected() const {
  return ItemData && ItemsRepository::Availability->IsUnlocked(ItemData.Get());
}

void AmmoItemView::UpdateView() {
  const ItemShopData& shop = ItemData->ShopData;
  if (NameView) NameView->SetText(engine::ToUpper(shop.Name));
  if (IconView) IconView->Sprite = shop.Icon;
  if (PriceView) PriceView->SetPrice(shop.Price);
  // The mark is the reverse of CanBeSelected, so a tile that shows it also refuses to be picked on
  // the page.
  if (LockedMark) LockedMark->SetActive(!CanBeSelected());
  if (LockInfoView) ShowLockInfo(*LockInfoView, *ItemData);
  OnEquipUpdate();
  UpdateSelectionView();
  if (ItemCountView) ItemCountView->SetText(format("x{}", Till::Equipment().GetItemCount(ItemData->Key)));
  OnUpdateView();
}

void AmmoItemView::OnEquipUpdate() {
  if (EquippedMark) EquippedMark->SetActive(Equipped);
  // CanBeSelected is false without an item, so the key is not read through null. An unlocked item
  // that is not equipped turns the setter on with a count of 3, and off with 0.
  if (Setter)
    Setter->Self()->SetActive(!Equipped && CanBeSelected() && Till::Equipment().GetItemCount(ItemData->Key) > 0);
}

void AmmoItemView::UpdateSelectionView() {
  if (SelectedMark) SelectedMark->SetActive(_selected);
}

void AmmoItemView::OnUpdateView() {
  const std::vector<StaticParameter>& parameters = ItemData->StaticParameters;
  // Parameters and views pair up by position as far as the shorter list goes; 3 parameters with 2
  // views leave the third undrawn.
  for (size_t i = 0; i < std::min(parameters.size(), ParametersViews.size()); ++i) {
    // A value that is neither Int nor Float leaves its view as it was.
    if (parameters[i].ValueType == StaticParameter::ValueTypes::Int)
      ParametersViews[i]->SetNumber(parameters[i].ValueI);
    if (parameters[i].ValueType == StaticParameter::ValueTypes::Float)
      ParametersViews[i]->SetText(format("{}", parameters[i].ValueF));
  }
}

void AmmoItemView::Describe(Type<AmmoItemView>& type) {
  using Me = AmmoItemView;
  type.Base<ShopItemView>();
  type.Field("EquipType", &Me::EquipType);
  type.Field("ParametersViews", &Me::ParametersViews);
  type.Field("SuccessfulBuyView", &Me::SuccessfulBuyView);
  type.Field("NameView", &Me::NameView);
  type.Field("ItemCountView", &Me::ItemCountView);
  type.Field("LockInfoView", &Me::LockInfoView);
  type.Field("IconView", &Me::IconView);
  type.Field("PriceView", &Me::PriceView);
  type.Field("EquippedMark", &Me::EquippedMark);
  type.Field("SelectedMark", &Me::SelectedMark);
  type.Field("LockedMark", &Me::LockedMark);
  type.Field("Setter", &Me::Setter);
  type.Field("ClickEvent", &Me::ClickEvent);
  type.Operation("Click", &Me::Click);
}

// --- grenades --------------------------------------------------------------------------------------------------------

void GrenadeItemView::SetData(ItemDataSO* item) {
  // The cast also gives null for a null item, so that ends in the error as well.
  if (dynamic_cast<WeaponDataSO*>(item)) AmmoItemView::SetData(item);
  else Log::Error("Grenade item must be WeaponDataSO", this);
}

void GrenadeItemView::OnUpdateView() {
  const auto* grenade = dynamic_cast<WeaponDataSO*>(ItemData.Get());
  // A grenade without an upgrade table keeps the texts that its views already have, and its badge
  // is not touched either.
  if (!grenade || !grenade->Upgrades.IsUpgradeable()) return;
  // The tile needs at least two views, since at() throws when one is lacking.
  ParametersViews.at(0)->SetNumber(grenade->Upgrades.GetParameterI(grenade, WeaponDataSO::DamageKey));
  ParametersViews.at(1)->SetText(format("{}", grenade->Upgrades.GetParameterF(grenade, "Radius")));
  if (!NotificationBage) return;
  // The path is set before Hide, so that hiding concerns the badge of this very grenade.
  NotificationBage->SetPath({WeaponItemView::BadgeOf(*grenade)});
  NotificationBage->Hide();
}

void GrenadeItemView::Describe(Type<GrenadeItemView>& type) {
  type.Base<AmmoItemView>();
  type.Field("NotificationBage", &GrenadeItemView::NotificationBage);
}
