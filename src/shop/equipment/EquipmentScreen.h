#pragma once

#include "menus/widgets/VisibilityController.h"
#include "shop/equipment/EquipmentScreenSection.h"

class BodyShop;
class CharmsShop;
class EquipmentPreviewController;
class ItemDataSO;
class OutfitShop;
class PlayerEquipmentScreen;
class WeaponShop;

// The menu's equipment tab: five sections around one soldier, of which one is open. It stands beside the tab's
// TabContent and UIScreenView, and opens again where the player left it. The menu's bottom bar is away unless the
// inventory is open, to which Back leads.
class EquipmentScreen : public Component {
 public:
  Ref<EquipmentPreviewController> EquipmentPreview;
  Ref<PlayerEquipmentScreen> InventorySection;
  Ref<WeaponShop> WeaponSection;
  Ref<OutfitShop> EquipSection;
  Ref<BodyShop> ClothStore;
  Ref<CharmsShop> CharmsStoreScreen;

  void ShowTab();
  void HideTab();  // to the menu's default tab
  // Opens the tab where that weapon or outfit is sold, and selects it a frame later. Anything else opens the inventory.
  void OpenShopItem(ItemDataSO* itemData);
  void Navigate(EquipmentViewState state);
  void RestoreCurrentState();
  EquipmentViewState State() const { return _state; }

  void BackToInventory() { ShowInventory(); }
  void ShowInventory() { Navigate(InventoryState); }
  void ShowCloth() { ShowPage(EquipmentPage::Cloth, -1); }
  void ShowCharms(EquipmentSlotTypes slotType) { Navigate({EquipmentPage::Charms, -1, slotType}); }
  void ShowMainWeapon();
  void ShowSpecialWeapon();
  void ShowSidearmWeapon();
  void ShowAmmo();
  void ShowAmmoWithItem(ItemDataSO* itemData);  // and selects it a frame later
  void ShowHead();
  void ShowBody();
  void ShowLegs();
  void ShowFoot();

  static void Describe(Type<EquipmentScreen>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override { RestoreCurrentState(); }
  void OnDisable() override;
  void OnDestroy() override { ReleaseBottomMenuVisibility(); }

 private:
  void ShowPage(EquipmentPage page, int tabIndex) { Navigate({page, tabIndex, EquipmentSlotTypes::None}); }
  EquipmentScreenSection& GetSection(EquipmentPage page) const;
  EquipmentViewState GetShopState(const ItemDataSO* itemData) const;
  void ShowPreviewContext(EquipmentPage page);
  void SyncBottomMenuVisibility();
  void ReleaseBottomMenuVisibility();
  void ScheduleSelectTargetItem();
  Routine SelectTargetItemAfterLayoutIE();
  void SelectTargetItem();
  void OnSectionStateChanged(EquipmentViewState state);
  void OnHide();

  static constexpr EquipmentViewState InventoryState{EquipmentPage::Inventory, -1, EquipmentSlotTypes::None};

  Ref<VisibilityController> _bottomMenuVisibilityController;  // authored; may be none
  VisibilityRequest _bottomMenuVisibilityRequest;
  EquipmentViewState _state = InventoryState;
  Ref<ItemDataSO> _targetItem;
  RoutineHandle _selectRoutine;
};
