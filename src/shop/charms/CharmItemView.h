#pragma once

#include "shop/pages/ItemCardView.h"

// The card of a charm. One that is always locked can't be selected, even when it is owned. See
// templates/shop/charm-card.
class CharmItemView : public ItemCardView {
 public:
  bool CanBeSelected() const override {
    return IsUnlocked() && !HasFlag(ItemData->ShopData.States, ItemShopStateFlags::AlwaysLocked);
  }

  static void Describe(Type<CharmItemView>& type) { type.Base<ItemCardView>(); }

 protected:
  std::string BadgePath() const override { return "new_charm/" + ItemData->Key; }
};
