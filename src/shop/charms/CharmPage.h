#pragma once

#include "shop/pages/CardPage.h"

class CharmItemView;

// The charms: first all those of the season, hidden ones too, then the others that are on the shelves. It marks the one
// that hangs on the weapon in its slot, and selects the first that he can have rather than none.
class CharmPage : public CardPage {
 public:
  EquipmentSlotTypes SlotType = EquipmentSlotTypes::Main;  // set by the shop
  Ref<ItemsListSO> SeasonalItemsList;                      // may be none
  Ref<CharmItemView> CharmViewTemplate, CharmSeasonViewTemplate;

  EquipmentSlotTypes SelectedSlotType() const override { return SlotType; }
  ItemDataSO* GetSelection(ItemDataSO* currentSelection) const override;
  bool IsItemEquipped(const ItemDataSO* item) const override;
  void ApplyPreview(EquipmentPreviewController& preview, int tabIndex, ItemDataSO* selectedItemData) override;

  static void Describe(Type<CharmPage>& type);

 protected:
  std::vector<ItemDataSO*> Items() const override;
  bool IsAlwaysLocked(const ItemDataSO*) const override { return false; }  // those have a card like all others
  ShopItemView* CreateItemView(ItemDataSO* item) override;

 private:
  bool IsSeasonal(const ItemDataSO* item) const;
};
