#pragma once

#include "shop/pages/ShopPage.h"

class ItemCardView;
namespace engine {
class ScrollView;
}

// A page of ItemCardViews that scrolls, and opens at its top. A tap selects a card that isn't locked.
// templates/shop/page is its look. A kind of page says which items it takes, what is equipped and how it is tried on.
class CardPage : public ShopPage {
 public:
  Ref<engine::ScrollView> Scroll;  // whose content is ContentRoot

  void ScrollToItem(const ItemDataSO* item) override;
  void ScrollToItemView(int itemIndex);  // to that child of ContentRoot
  void ScrollToRectTransform(const engine::RectTransform* rect, bool toTop);

  static void Describe(Type<CardPage>& type);

 protected:
  void OnPageShown() override;
  void BindItemView(ItemDataSO* item, ShopItemView& view) override;
  bool IsItemViewSelectable(const ShopItemView& view) const override;
  void SetItemViewSelected(ShopItemView& view, bool isSelected) override;

 private:
  void OnCardClick(ItemCardView* card);
};
