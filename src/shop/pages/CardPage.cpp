/*
 * Ties the shop page's item views to cards. Binding fills a card and listens to its click, and a
 * click on a selectable card becomes a Pick on the page. A view that isn't an ItemCardView is left
 * unbound and counts as not selectable.
 */
#include "shop/pages/CardPage.h"

#include "engine/ui/Ui.h"
#include "engine/ui/widgets/ScrollView.h"
#include "shop/pages/ItemCardView.h"

using engine::RectTransform;

void CardPage::OnPageShown() {
  if (!Scroll) return;
  // The layout is rebuilt first because the position set next is a fraction of the scrollable
  // height, with 1 at the top.
  engine::Ui::ForceRebuildImmediate(Scroll->Area());
  Scroll->SetVerticalNormalizedPosition(1);
}

void CardPage::ScrollToItem(const ItemDataSO* item) {
  // An item that has no view on this page leaves the scroll where it is.
  if (ShopItemView* view = GetItemView(item)) ScrollToRectTransform(RectTransform::Of(view->Self()), true);
}

void CardPage::ScrollToItemView(int itemIndex) {
  ScrollToRectTransform(RectTransform::Of(ContentRoot->Child(itemIndex)), true);
}

void CardPage::ScrollToRectTransform(const RectTransform* rect, bool toTop) {
  Scroll->ScrollTo(rect, toTop ? SelectedItemTopOffset : 0);
}

void CardPage::BindItemView(ItemDataSO* item, ShopItemView& view) {
  auto* card = dynamic_cast<ItemCardView*>(&view);
  if (!card) return;
  card->SetData(item);
  card->SetEquipped(IsItemEquipped(item));
  card->ClickEvent.Add(this, &CardPage::OnCardClick);
}

void CardPage::OnCardClick(ItemCardView* card) {
  // Asked at the click and not at binding, so the card's present state decides.
  if (card->CanBeSelected()) Pick(card->ItemData.Get());
}

bool CardPage::IsItemViewSelectable(const ShopItemView& view) const {
  auto* card = dynamic_cast<const ItemCardView*>(&view);
  return card && card->CanBeSelected();
}

void CardPage::SetItemViewSelected(ShopItemView& view, bool isSelected) {
  if (auto* card = dynamic_cast<ItemCardView*>(&view)) card->SetSelected(isSelected);
}

void CardPage::Describe(Type<CardPage>& type) {
  type.Base<ShopPage>();
  type.Field("Scroll", &CardPage::Scroll);
  type.Operation("ScrollToItemView", &CardPage::ScrollToItemView);
}
