#pragma once

#include "items/ownership/IPurchasesManager.h"
#include "shop/equipment/EquipmentScreenSection.h"
#include "shop/pages/ShopPage.h"

class ButtonContent;
namespace engine {
class Button;
}
namespace Vask::UISystem {
class DialogPopup;
}

// What the shops of weapons, outfits and charms are alike in: a tab menu of ShopPages, one selected item that the
// soldier tries on, and below the list one of four groups of controls. What is bought once is equipped at once; what is
// counted is never equipped or upgraded by these buttons. templates/shop/section is its look.
class TabbedShop : public EquipmentScreenSection {
 public:
  enum class ControlsState { None = 0, NonSelected = 1, Locked = 2, Buy = 3, Purchased = 4 };

  std::string Placement = "store";  // where its purchases are said to have been made
  Ref<Vask::TabMenu::TabMenu> TabMenu;
  Ref<Object> NonSelectedControls, LockedControls, BuyControls, PurchasedControls;
  Ref<ButtonContent> BuyMoneyButton, BuyGoldButton;
  Ref<engine::Button> PurchasedEquipButton, PurchasedUpgradeButton;
  Ref<engine::Button> CloseButton;  // for tutorials to point at
  AssetReference ItemDialogAsset;   // the upgrade dialog

  virtual void Init(EquipmentPreviewController* previewController);  // once, by the equipment screen
  void ShowTab(int tabIndex);
  void SelectItem(ItemDataSO* item);  // also a locked one, and scrolls to it
  void ApplySelectedItem(ShopPage* page, ItemDataSO* item, bool resetLoadout);
  virtual void UpdateControls();
  ItemDataSO* SelectedItem() const { return _selectedItemData.Get(); }
  Ref<Vask::UISystem::DialogPopup> UpgradeDialog() const { return _dialogInstance; }  // none unless it is open
  ShopPage* CurrentPage() const;                                                      // null while no page is selected
  ControlsState GetControlsState() const;

  // --- for its buttons ---
  virtual void OnBuySelected();
  void OnEquipSelected();
  void OnUpgradeSelected();
  void OpenUpgradeDialog(ItemDataSO* item);  // one at a time

  static void Describe(Type<TabbedShop>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnOpen(EquipmentViewState state) override;

  // --- a kind of shop ---
  virtual EquipmentPage SectionPage() const = 0;
  virtual void FramePreview(int /*tabIndex*/) {}  // camera and pose, before the page tries the selection on
  virtual void PlacePointer() {}                  // after it, and whenever the item or the soldier changed
  virtual void Equip(ItemDataSO& item, const ShopPage* page) = 0;  // into that page's slot
  virtual void FillUpgradeDialog(Vask::UISystem::DialogPopup&, ItemDataSO*) {}

  EquipmentPreviewController& Preview() const;
  void OpenTab(int tabIndex);  // opens the section on it

 private:
  void RefreshSelection(bool resetLoadout);
  bool IsSelectionCounted() const;
  void SetControlsState(ControlsState state);
  void Listen(bool listen);
  void OnShowTab(int index);
  void OnItemSelected(ItemDataSO* item);
  void OnPageItemViewsRebuilt(ShopPage* page);
  void OnItemChanged(ItemDataSO* item);
  void OnEquipChanged();
  void OnPurchase(std::string key, Vask::PurchasesSystem::PurchaseActionTypes action);
  void OnDialogLoaded(Vask::UISystem::DialogPopup* dialog, ItemDataSO* item);

  Ref<EquipmentPreviewController> _previewController;
  Ref<ItemDataSO> _selectedItemData;
  Ref<Vask::UISystem::DialogPopup> _dialogInstance;
  bool _isDialogActive = false, _listening = false;
  bool _awake = false;  // between OnEnable and OnDisable; Init may come before or after the first
};
