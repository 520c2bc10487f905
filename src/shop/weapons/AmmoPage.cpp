/*
 * Connects the general shop page to tiles of goods bought by the piece. BindItemView hooks each
 * tile's click, which picks the item if it is unlocked, and the page's questions about slot,
 * equipment and selection are answered by the tile itself. The upgrade button follows the selected
 * item, and its click is passed on through UpgradeClickEvent for items that the player owns.
 */
#include "shop/weapons/AmmoPage.h"

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ScrollView.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "shop/weapons/AmmoItemView.h"

namespace {

// A null view gives null here, so the result of FindItemView can be passed in unchecked.
const AmmoItemView* AsTile(const ShopItemView* view) { return dynamic_cast<const AmmoItemView*>(view); }
bool IsOwned(const ItemDataSO* item) { return item && ItemsRepository::Availability->IsPurchased(item); }

}  // namespace

void AmmoPage::BindItemView(ItemDataSO* item, ShopItemView& view) {
  auto* tile = dynamic_cast<AmmoItemView*>(&view);
  // A view of another kind is not bound at all, not even by the base page.
  if (!tile) return;
  ShopPage::BindItemView(item, view);
  tile->Clicked.Add(this, &AmmoPage::OnTileClick);
}

void AmmoPage::OnTileClick(AmmoItemView* tile) {
  // A click on a locked tile leaves the selection as it is.
  if (tile->CanBeSelected()) Pick(tile->ItemData.Get());
}

bool AmmoPage::IsItemViewSelectable(const ShopItemView& view) const {
  return AsTile(&view) && AsTile(&view)->CanBeSelected();
}

bool AmmoPage::IsItemViewEquipped(const ShopItemView& view) const {
  return AsTile(&view) && AsTile(&view)->IsEquippedInSlot();
}

bool AmmoPage::IsItemEquipped(const ItemDataSO* item) const {
  const ShopItemView* view = FindItemView(item);
  return view && IsItemViewEquipped(*view);
}

EquipmentSlotTypes AmmoPage::GetItemSlotType(const ItemDataSO* item) const {
  const AmmoItemView* tile = AsTile(FindItemView(item));
  return tile ? tile->EquipType : EquipmentSlotTypes::None;
}

void AmmoPage::SetItemViewSelected(ShopItemView& view, bool isSelected) {
  if (auto* tile = dynamic_cast<AmmoItemView*>(&view)) tile->SetSelected(isSelected);
}

void AmmoPage::ScrollToItem(const ItemDataSO* item) {
  const ShopItemView* view = FindItemView(item);
  if (view && Scroll) Scroll->ScrollTo(view->Get<engine::RectTransform>(), SelectedItemTopOffset);
}

void AmmoPage::OnSelectedItemChanged() {
  const ItemDataSO* item = SelectedItemData();
  if (!UpgradeButton) return;
  UpgradeButton->Self()->SetActive(true);
  // IsOwned is false for null, which guards the item reads after it. A highest level of 0 means a
  // single level, so there is nothing to buy.
  UpgradeButton->SetInteractable(IsOwned(item) && item->Upgrades.IsUpgradeable() &&
                                 item->Upgrades.UpgradeTable->GetMaxLevel() > 0);
}

void AmmoPage::OnHide() {
  ShopPage::OnHide();
  // The next call of OnSelectedItemChanged turns the button on again.
  if (UpgradeButton) UpgradeButton->Self()->SetActive(false);
}

void AmmoPage::OnUpgradeViewClick(ItemDataSO* item) {
  // Ownership is checked again here because this can be called without the button, and with no
  // item selected.
  if (IsOwned(item)) UpgradeClickEvent.Raise(item);
}

void AmmoPage::Describe(Type<AmmoPage>& type) {
  type.Base<ShopPage>();
  type.Field("Scroll", &AmmoPage::Scroll);
  type.Field("UpgradeButton", &AmmoPage::UpgradeButton);
  type.Field("UpgradeClickEvent", &AmmoPage::UpgradeClickEvent);
  type.Operation("UpgradeSelected", &AmmoPage::UpgradeSelected);
}
