/*
 * Steers the equipment tab between its sections. The Show methods and OpenShopItem end in
 * Navigate, which stores the state, adjusts the bottom bar, opens the section, sets up the soldier
 * and schedules the selection of a wanted item. Enabling the screen runs the same steps through
 * RestoreCurrentState, with Restore in place of Open. Sections report their own changes back into
 * _state, so it holds the place to return to.
 */
#include "shop/equipment/EquipmentScreen.h"

#include "core/screens/TabMenu.h"
#include "core/screens/UIScreenController.h"
#include "engine/ui/Ui.h"
#include "items/catalogue/OutfitDataSO.h"
#include "shop/charms/CharmsShop.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/equipment/PlayerEquipmentScreen.h"
#include "shop/outfits/BodyShop.h"
#include "shop/outfits/OutfitShop.h"
#include "shop/weapons/WeaponShop.h"
#include "weapons/base/WeaponDataSO.h"

using Vask::TabMenu::TabContent;

void EquipmentScreen::OnCreate() {
  Ref(Get<Vask::UISystem::UIScreenView>())->HidingEvent.Add(this, &EquipmentScreen::OnHide);

  // Until their controller has woken all sections look as if they were open, and would begin to listen.
  Ref(InventorySection->ScreenView()->Root())->Initialize();
  // Gives each section the shared preview and listens to the same two events on all of them. The
  // inventory alone also receives this screen.
  auto init = [this](auto& section, auto... more) {
    section->Init(&*EquipmentPreview, more...);
    section->BackRequested.Add(this, &EquipmentScreen::BackToInventory);
    section->StateChanged.Add(this, &EquipmentScreen::OnSectionStateChanged);
  };
  init(InventorySection, this);
  init(WeaponSection);
  init(EquipSection);
  init(ClothStore);
  init(CharmsStoreScreen);
}

void EquipmentScreen::OnDisable() {
  // The handle is emptied as the routine is stopped. _targetItem is kept, so a selection cut short
  // here is scheduled again by RestoreCurrentState at the next enabling.
  StopRoutine(std::exchange(_selectRoutine, {}));
  ReleaseBottomMenuVisibility();
}

void EquipmentScreen::OnHide() {
  // Hiding and disabling both release the bar; whichever comes second finds no request and does
  // nothing.
  ReleaseBottomMenuVisibility();
  EquipmentPreview->Clear();
}

// --- finding the way -------------------------------------------------------------------------------------------------
void EquipmentScreen::ShowTab() { Ref(Get<TabContent>())->ShowTab(); }
void EquipmentScreen::HideTab() { Ref(Get<TabContent>())->GetTabEntry->Menu->SelectDefaultTab(); }

// ShowPage passes slot None, so in these shortcuts the tab index alone tells the section what to
// show.
void EquipmentScreen::ShowMainWeapon() { ShowPage(EquipmentPage::Weapons, WeaponSection->MainIndex); }
void EquipmentScreen::ShowSpecialWeapon() { ShowPage(EquipmentPage::Weapons, WeaponSection->SpecialIndex); }
void EquipmentScreen::ShowSidearmWeapon() { ShowPage(EquipmentPage::Weapons, WeaponSection->SidearmIndex); }
void EquipmentScreen::ShowAmmo() { ShowPage(EquipmentPage::Weapons, WeaponSection->AmmoIndex); }
void EquipmentScreen::ShowHead() { ShowPage(EquipmentPage::Outfit, EquipSection->HeadIndex); }
void EquipmentScreen::ShowBody() { ShowPage(EquipmentPage::Outfit, EquipSection->BodyIndex); }
void EquipmentScreen::ShowLegs() { ShowPage(EquipmentPage::Outfit, EquipSection->LegsIndex); }
void EquipmentScreen::ShowFoot() { ShowPage(EquipmentPage::Outfit, EquipSection->FootIndex); }

void EquipmentScreen::ShowAmmoWithItem(ItemDataSO* itemData) {
  // Set before navigating, because Navigate schedules a selection only if there is a target.
  _targetItem = itemData;
  ShowAmmo();
}

void EquipmentScreen::OpenShopItem(ItemDataSO* itemData) {
  const EquipmentViewState state = GetShopState(itemData);
  _targetItem = itemData;
  // ShowTab can enable this screen, and OnEnable restores whatever _state holds; without this line
  // the previous page would open first. The Navigate that follows covers a tab that was already
  // open, where OnEnable doesn't run. If both schedule a selection, the later one replaces the
  // earlier.
  _state = state;  // what the tab opens with
  ShowTab();
  Navigate(state);
}

EquipmentViewState EquipmentScreen::GetShopState(const ItemDataSO* itemData) const {
  // The item's class decides the page. A sidearm gives the Weapons page, SidearmIndex and slot
  // Sidearm; a weapon for any slot but Sidearm or Special lands on the main tab.
  if (auto* weapon = dynamic_cast<const WeaponDataSO*>(itemData)) {
    const EquipmentSlotTypes slot = weapon->AllowedSlot;
    const int tab = slot == EquipmentSlotTypes::Sidearm   ? WeaponSection->SidearmIndex
                    : slot == EquipmentSlotTypes::Special ? WeaponSection->SpecialIndex
                                                          : WeaponSection->MainIndex;
    return {EquipmentPage::Weapons, tab, slot};
  }
  if (auto* outfit = dynamic_cast<const OutfitDataSO*>(itemData)) {
    // Outfit types not named here, not just headgear, go to the head tab.
    const int tab = outfit->OutfitType == OutfitTypes::BodyArmor ? EquipSection->BodyIndex
                    : outfit->OutfitType == OutfitTypes::Pants   ? EquipSection->LegsIndex
                    : outfit->OutfitType == OutfitTypes::Boots   ? EquipSection->FootIndex
                                                                 : EquipSection->HeadIndex;
    return {EquipmentPage::Outfit, tab, EquipmentSlotTypes::None};
  }
  // Also the answer for null, since both casts then fail.
  return {EquipmentPage::Inventory, -1, EquipmentSlotTypes::None};
}

EquipmentScreenSection& EquipmentScreen::GetSection(EquipmentPage page) const {
  switch (page) {
    case EquipmentPage::Weapons: return *WeaponSection;
    case EquipmentPage::Outfit: return *EquipSection;
    case EquipmentPage::Cloth: return *ClothStore;
    case EquipmentPage::Charms: return *CharmsStoreScreen;
    default: return *InventorySection;
  }
}

void EquipmentScreen::Navigate(EquipmentViewState state) {
  // Stored first because the bar's visibility is worked out from _state. The steps below use the
  // parameter, which stays as it was even if the section reports a new state while opening.
  _state = state;
  SyncBottomMenuVisibility();
  GetSection(state.Page).Open(state);
  ShowPreviewContext(state.Page);
  ScheduleSelectTargetItem();
}

void EquipmentScreen::RestoreCurrentState() {
  // Copied, since Restore may make the section report a state that overwrites _state.
  const EquipmentPage page = _state.Page;
  SyncBottomMenuVisibility();
  GetSection(page).Restore();
  ShowPreviewContext(page);
  ScheduleSelectTargetItem();
}

void EquipmentScreen::OnSectionStateChanged(EquipmentViewState state) {
  // A section has changed by itself, so it is only recorded; calling Navigate here would open the
  // section again.
  _state = state;
  SyncBottomMenuVisibility();
}

// The other sections frame the soldier themselves.
void EquipmentScreen::ShowPreviewContext(EquipmentPage page) {
  if (page == EquipmentPage::Cloth) {
    EquipmentPreview->ResetToLoadout();
    EquipmentPreview->FocusBody();
  } else if (page == EquipmentPage::Inventory) {
    EquipmentPreview->ResetToLoadout();
    EquipmentPreview->HideWeaponPreview();
    EquipmentPreview->FocusFullbody();
  }
  // Comes last, so that what the section wants tried on is put over the restored loadout instead
  // of being taken off by it.
  GetSection(page).ApplyPreview();
}

// --- the bottom bar --------------------------------------------------------------------------------------------------
void EquipmentScreen::SyncBottomMenuVisibility() {
  if (_state.Page == EquipmentPage::Inventory) return ReleaseBottomMenuVisibility();
  // The request is known by its address and pushed once: going from Weapons to Outfit finds it
  // there and leaves it. It is a member of this screen, which is why OnDestroy releases it too.
  if (_bottomMenuVisibilityController && !_bottomMenuVisibilityController->HasRequest(&_bottomMenuVisibilityRequest))
    _bottomMenuVisibilityController->Push(&_bottomMenuVisibilityRequest);
}

void EquipmentScreen::ReleaseBottomMenuVisibility() {
  // The check lets callers release without knowing whether the bar was ever hidden.
  if (_bottomMenuVisibilityController && _bottomMenuVisibilityController->HasRequest(&_bottomMenuVisibilityRequest))
    _bottomMenuVisibilityController->Release(&_bottomMenuVisibilityRequest);
}

// --- the item that it was opened for ---------------------------------------------------------------------------------
void EquipmentScreen::ScheduleSelectTargetItem() {
  if (!_targetItem) return;
  // At most one selection is waiting; a newer call restarts the wait and the latest target wins.
  StopRoutine(_selectRoutine);
  _selectRoutine = StartRoutine(SelectTargetItemAfterLayoutIE());
}

Routine EquipmentScreen::SelectTargetItemAfterLayoutIE() {
  // The section has only just been opened. A frame's wait and a forced canvas update let its cards
  // take their places before one is selected.
  co_await NextFrame();
  engine::Ui::ForceUpdateCanvases();
  // Cleared while the routine still runs, so that a selection which leads to new scheduling
  // doesn't stop the routine it is called from.
  _selectRoutine = {};
  SelectTargetItem();
}

void EquipmentScreen::SelectTargetItem() {
  // The target is used up whatever page is open, so later navigation doesn't select it again. On
  // the inventory, cloth and charms pages it is simply dropped.
  ItemDataSO* item = std::exchange(_targetItem, nullptr).Get();
  // The cast yields null if the player has moved to the outfits while a weapon or ammunition was
  // the target.
  if (_state.Page == EquipmentPage::Outfit) EquipSection->SelectItem(dynamic_cast<OutfitDataSO*>(item));
  else if (_state.Page == EquipmentPage::Weapons) WeaponSection->SelectItem(item);
}

// The current state, the target and the routine are left out: they belong to the running screen,
// which starts from InventoryState.
void EquipmentScreen::Describe(Type<EquipmentScreen>& type) {
  using Me = EquipmentScreen;
  type.Field("EquipmentPreview", &Me::EquipmentPreview);
  type.Field("_bottomMenuVisibilityController", &Me::_bottomMenuVisibilityController);
  type.Field("InventorySection", &Me::InventorySection);
  type.Field("WeaponSection", &Me::WeaponSection);
  type.Field("EquipSection", &Me::EquipSection);
  type.Field("ClothStore", &Me::ClothStore);
  type.Field("CharmsStoreScreen", &Me::CharmsStoreScreen);
  type.Operation("ShowTab", &Me::ShowTab);
  type.Operation("HideTab", &Me::HideTab);
  type.Operation("OpenShopItem", &Me::OpenShopItem);
  type.Operation("BackToInventory", &Me::BackToInventory);
  type.Operation("ShowInventory", &Me::ShowInventory);
  type.Operation("ShowCloth", &Me::ShowCloth);
  type.Operation("ShowCharms", &Me::ShowCharms);
  type.Operation("ShowMainWeapon", &Me::ShowMainWeapon);
  type.Operation("ShowSpecialWeapon", &Me::ShowSpecialWeapon);
  type.Operation("ShowSidearmWeapon", &Me::ShowSidearmWeapon);
  type.Operation("ShowAmmo", &Me::ShowAmmo);
  type.Operation("ShowAmmoWithItem", &Me::ShowAmmoWithItem);
  type.Operation("ShowHead", &Me::ShowHead);
  type.Operation("ShowBody", &Me::ShowBody);
  type.Operation("ShowLegs", &Me::ShowLegs);
  type.Operation("ShowFoot", &Me::ShowFoot);
}
