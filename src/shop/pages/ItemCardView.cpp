/*
 * Draws one card from its item's shop data and ownership state, and redraws it when that item's
 * availability changes. SetData stores the item and goes through Draw, which fills in texts and
 * pictures, then picks the state view, then sets the marks. The subscription lasts from OnEnable
 * to OnDisable, so a disabled card misses changes and catches up by redrawing when it is enabled
 * again. Equipped and selected are kept as flags, so a redraw brings the marks back as they were.
 */
#include "shop/pages/ItemCardView.h"

#include "core/attention/AppNotificationBadgeView.h"
#include "core/screens/SpritesListSO.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/widgets/NotificationView.h"
#include "menus/widgets/StateSwitchers.h"
#include "shop/pages/PriceTag.h"

void ItemCardView::OnEnable() {
  ItemAvailabilityService::ItemChanged.Add(this, &ItemCardView::OnItemChanged);
  Draw();
}

void ItemCardView::OnDisable() { ItemAvailabilityService::ItemChanged.Remove(this, &ItemCardView::OnItemChanged); }

void ItemCardView::OnItemChanged(ItemDataSO* item) {
  if (ItemData == item) Draw();
}

void ItemCardView::Init() {
  // The exchange raises the flag on the first call, so a later SetData doesn't hide a toast that
  // is being shown.
  if (!std::exchange(_inited, true) && SuccessfulBuyView) SuccessfulBuyView->HideImmediate();
}

void ItemCardView::SetData(ItemDataSO* item) {
  Init();
  if (!Accepts(item)) return;
  ItemData = item;
  if (NotificationBage) NotificationBage->SetPath({BadgePath()});
  Draw();
}

void ItemCardView::SetEquipped(bool equipped) {
  Equipped = equipped;
  DrawMarks();
}

void ItemCardView::SetSelected(bool selected) {
  _selected = selected;
  DrawMarks();
}

void ItemCardView::OnPurchasedNotify() {
  if (SuccessfulBuyView) SuccessfulBuyView->Show();
}

void ItemCardView::OnClick() {
  if (NotificationBage) NotificationBage->Hide();
  // Raised for a locked card too; whether it can be selected is left to the listener.
  ClickEvent.Raise(this);
}

bool ItemCardView::IsUnlocked() const { return ItemData && ItemsRepository::Availability->IsUnlocked(ItemData.Get()); }

// Reads ItemData unchecked; Draw calls it after its own test for an item.
std::string ItemCardView::ShownName() const { return engine::ToUpper(ItemData->ShopData.Name); }

void ItemCardView::Draw() {
  // OnEnable can run before SetData has given the card an item, and then there is nothing to draw
  // yet.
  if (!ItemData) return;
  const ItemShopData& shop = ItemData->ShopData;
  if (shop.RarityType != ItemRarityTypes::NONE) RarityFrame->Sprite = RarityFrames->GetSafe(int(shop.RarityType));
  NameView->SetText(ShownName());
  IconView->Sprite = shop.Icon;
  if (PriceView) PriceView->SetPrice(shop.Price);
  DrawFigures();
  if (LockInfoView && !IsUnlocked()) ShowLockInfo(*LockInfoView, *ItemData);
  SetStateView(StateOf(*ItemData));
  DrawMarks();
}

void ItemCardView::DrawMarks() {
  if (EquippedMark && ItemData) EquippedMark->SetActive(Equipped);
  if (SelectedMark) SelectedMark->SetActive(_selected);
}

void ItemCardView::SetStateView(std::string_view state) {
  if (!ViewStateSwitcher) return;
  ViewStateSwitcher->SelectState(state);
  // The layout is rebuilt after the switch, not before, so that it fits the new state.
  engine::Ui::ForceRebuildImmediate(engine::RectTransform::Of(Self()));
}

void ItemCardView::Describe(Type<ItemCardView>& type) {
  using Me = ItemCardView;
  type.Base<ShopItemView>();
  type.Field("NameView", &Me::NameView);
  type.Field("IconView", &Me::IconView);
  type.Field("RarityFrame", &Me::RarityFrame);
  type.Field("RarityFrames", &Me::RarityFrames);
  type.Field("LockInfoView", &Me::LockInfoView);
  type.Field("PriceView", &Me::PriceView);
  type.Field("EquippedMark", &Me::EquippedMark);
  type.Field("SelectedMark", &Me::SelectedMark);
  type.Field("ViewStateSwitcher", &Me::ViewStateSwitcher);
  type.Field("NotificationBage", &Me::NotificationBage);
  type.Field("SuccessfulBuyView", &Me::SuccessfulBuyView);
  type.Field("ClickEvent", &Me::ClickEvent);
  type.Operation("OnClick", &Me::OnClick);
}
