#pragma once

#include "shop/pages/ShopPage.h"

class AmmoItemView;
namespace engine {
class Button;
class ScrollView;
}  // namespace engine

// What is bought by the piece: grenades and kits, on AmmoItemViews. Each tile names its own slot.
class AmmoPage : public ShopPage {
 public:
  Ref<engine::ScrollView> Scroll;  // whose content is ContentRoot
  // Works while the selected item is owned and has levels, but keeps its place: no other button may slip under his
  // finger. May be none.
  Ref<engine::Button> UpgradeButton;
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
