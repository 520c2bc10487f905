#pragma once

#include "core/screens/TabMenu.h"
#include "items/catalogue/ItemsListSO.h"
#include "items/equipment/PlayerEquipmentData.h"
#include "shop/pages/ShopItemView.h"

class EquipmentPreviewController;

// A tab that shows a tile for each item of a list, keeps one of them selected and marks what is equipped. It makes its
// tiles anew whenever its tab is chosen, and whenever the screen around it comes back with that tab open. A tile's
// object is called by its item's key. Kinds of pages say which items get a tile, and which tiles can be selected.
class ShopPage : public Vask::TabMenu::TabContent {
 public:
  static constexpr float SelectedItemTopOffset = 60;  // canvas units above a tile that was scrolled to

  Ref<ItemsListSO> ItemsList;                    // without it the page leaves ContentRoot alone
  Ref<Object> ContentRoot;                       // takes the tiles; whatever else stands there is destroyed
  std::vector<Ref<ShopItemView>> ItemTemplates;  // by rarity, for items without a CustomShopView
  Ref<ShopItemView> AlwaysLockedItemTemplate;    // holds places, behind the real tiles

  Event<ItemDataSO*> ItemSelected;  // by the player
  Event<ShopPage*> ItemViewsRebuilt;

  const std::vector<Ref<ShopItemView>>& ItemViews() const { return ItemViewsInternal; }  // without the placeholders
  ItemDataSO* SelectedItemData() const { return _selectedItemData.Get(); }
  bool IsShown() const;

  void RefreshView();  // new tiles, of which none is marked as selected
  void UpdateView() { RefreshView(); }
  void InitializeView() { RefreshView(); }
  void ClearItems();
  void RaiseItemSelected(ItemDataSO* item) { ItemSelected.Raise(item); }

  // Each is null when there is none.
  ShopItemView* FindItemView(const ItemDataSO* item) const;
  ShopItemView* FindSelectableItemView(const ItemDataSO* item) const;
  ShopItemView* GetEquippedItemView() const;  // among the selectable ones

  // --- for the section that owns it ---
  virtual EquipmentSlotTypes SelectedSlotType() const { return EquipmentSlotTypes::None; }
  virtual EquipmentSlotTypes GetItemSlotType(const ItemDataSO*) const { return SelectedSlotType(); }
  // That item if it can be selected here, else the equipped one, else none.
  virtual ItemDataSO* GetSelection(ItemDataSO* currentSelection) const;
  virtual bool IsItemSelectable(const ItemDataSO* item) const { return FindSelectableItemView(item); }
  virtual bool IsItemEquipped(const ItemDataSO*) const { return false; }
  virtual void SetSelectedItem(ItemDataSO* item);  // renews the marks of all tiles
  virtual ShopItemView* GetItemView(const ItemDataSO* item) const { return FindItemView(item); }
  virtual void ScrollToItem(const ItemDataSO*) {}
  virtual void ApplyPreview(EquipmentPreviewController&, int /*tabIndex*/, ItemDataSO* /*selectedItemData*/) {}

  static void Describe(Type<ShopPage>& type);

 protected:
  void OnInited() override;
  void OnShow() override;
  void OnEnable() override;

  virtual void OnPageShown() {}
  virtual void OnSelectedItemChanged() {}  // only while it is shown
  virtual bool IsAlwaysLocked(const ItemDataSO* item) const;
  virtual bool ShouldCreateItem(const ItemDataSO*) const { return true; }
  virtual std::vector<ItemDataSO*> Items() const { return ItemsList->GetItemsOfType<ItemDataSO>(); }
  virtual void CreateItems();
  virtual ShopItemView* CreateAlwaysLockedView();
  virtual ShopItemView* CreateItemView(ItemDataSO* item);  // null when there is no template for it
  virtual void BindItemView(ItemDataSO* item, ShopItemView& view);
  virtual void UpdateItemView(ShopItemView* view, bool isSelected);
  virtual bool IsItemViewSelectable(const ShopItemView&) const { return false; }
  virtual bool IsItemViewEquipped(const ShopItemView& view) const { return IsItemEquipped(view.ItemData.Get()); }
  virtual void SetItemViewSelected(ShopItemView&, bool /*isSelected*/) {}

  static bool IsVisibleOrOwned(const ItemDataSO* item);
  void Pick(ItemDataSO* item);  // what a tap on a selectable tile does: selects it and says so

  std::vector<Ref<ShopItemView>> ItemViewsInternal;

 private:
  void OnOwnerShowing();

  int _alwaysLockedStartLevel = 10;  // authored: the index of the location that the first placeholder names
  bool _eventsSubscribed = false;
  Ref<Vask::UISystem::UIScreenView> _ownerScreenView;
  Ref<ItemDataSO> _selectedItemData;
};
