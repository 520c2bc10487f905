#pragma once

#include "shop/pages/ShopPage.h"

class AmmoItemView;
namespace engine {
class ScrollView;
}

// What is bought by the piece: grenades and kits, on AmmoItemViews. Each tile names its own slot.
class AmmoPage : public ShopPage {
 public:
  Ref<engine::ScrollView> Scroll;  // whose content is ContentRoot
  Ref<Object> UpgradeButton;       // there while the selected item is owned and has levels; may be none
  SceneEvent<ItemDataSO*> UpgradeClickEvent;

  EquipmentSlotTypes GetItemSlotType(const ItemDataSO* item) const override;
  bool IsItemEquipped(const ItemDataSO* item) const override;
  void ScrollToItem(const ItemDataSO* item) override;

  virtual void OnUpgradeViewClick(ItemDataSO* item);  // passes on what the player owns
  void UpgradeSelected() { OnUpgradeViewClick(SelectedItemData()); }

  static void Describe(Type<AmmoPage>& type);

 protected:
  void OnHide() override;
  void OnSelectedItemChanged() override;
  bool ShouldCreateItem(const ItemDataSO* item) const override { return IsVisibleOrOwned(item); }
  void BindItemView(ItemDataSO* item, ShopItemView& view) override;
  bool IsItemViewSelectable(const ShopItemView& view) const override;
  bool IsItemViewEquipped(const ShopItemView& view) const override;
  void SetItemViewSelected(ShopItemView& view, bool isSelected) override;

 private:
  void OnTileClick(AmmoItemView* tile);
};
