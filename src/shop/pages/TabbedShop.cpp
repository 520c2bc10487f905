/*
 * Ties the pages of a tab menu to one selection, a preview and the controls for buying, equipping
 * and upgrading. Taps, tab changes, rebuilt pages, purchases and equipment changes lead to
 * ApplySelectedItem, which brings the page, the preview, the pointer and the controls up to date
 * in that order. _selectedItemData is what the controls and buttons act on, and disabling the shop
 * clears it. Init has to come before a selection is applied, since it provides the preview
 * controller.
 */
#include "shop/pages/TabbedShop.h"

#include "core/screens/DialogPopupBuilder.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/pages/Till.h"

using Vask::PurchasesSystem::IPurchasesManager;
using Vask::PurchasesSystem::PurchaseActionTypes;
using Vask::UISystem::DialogPopup;

// --- coming and going ------------------------------------------------------------------------------------------------

void TabbedShop::Init(EquipmentPreviewController* previewController) {
  _previewController = previewController;
  TabMenu->Init();
  // Runs until the menu has no entry at the index; a tab whose content isn't a ShopPage is passed
  // over.
  for (int index = 0; auto* tab = TabMenu->GetTabEntry(index); ++index)
    if (auto* page = dynamic_cast<ShopPage*>(tab->Content.Get())) {
      page->ItemSelected.Add(this, &TabbedShop::OnItemSelected);
      page->ItemViewsRebuilt.Add(this, &TabbedShop::OnPageItemViewsRebuilt);
    }
  TabMenu->SelectEvent.Add(this, &TabbedShop::OnShowTab);
  // Init and OnEnable may come in either order, and the later one starts the listening: here it
  // depends on the shop being awake, there on the controller being set.
  Listen(_awake);
}

void TabbedShop::OnEnable() {
  _awake = true;
  Listen(bool(_previewController));
}

void TabbedShop::OnDisable() {
  _awake = false;
  Listen(false);
  if (_dialogInstance) _dialogInstance->Hide();
  // Also tells OnDialogLoaded to destroy a dialog that arrives after the shop was left.
  _isDialogActive = false;
  _selectedItemData = nullptr;
}

void TabbedShop::Listen(bool listen) {
  // Asking for the state it already has changes nothing, so no handler is added twice.
  if (std::exchange(_listening, listen) == listen) return;
  // One list of events serves both directions, so what is added is also what gets removed.
  auto change = [&](auto& event, auto method) { listen ? event.Add(this, method) : event.Remove(this, method); };
  change(ItemAvailabilityService::ItemChanged, &TabbedShop::OnItemChanged);
  change(IPurchasesManager::PurchaseEvent, &TabbedShop::OnPurchase);
  // Both may have ended before the shop does.
  if (Till::IsOpen()) change(Till::Equipment().EquipChangedEvent, &TabbedShop::OnEquipChanged);
  if (_previewController && _previewController->PlayerPreview())
    change(_previewController->UpdatedEvent(), &TabbedShop::PlacePointer);
}

void TabbedShop::OnOpen(EquipmentViewState state) {
  ScreenView()->Show();
  // With no former selection, GetSelection falls back to the equipped item of the page that opens.
  _selectedItemData = nullptr;
  ShowTab(state.TabIndex);
}

void TabbedShop::OpenTab(int tabIndex) { Open({SectionPage(), tabIndex, EquipmentSlotTypes::None}); }

EquipmentPreviewController& TabbedShop::Preview() const { return *_previewController; }

// --- selecting -------------------------------------------------------------------------------------------------------

ShopPage* TabbedShop::CurrentPage() const {
  return TabMenu->SelectedTab ? dynamic_cast<ShopPage*>(TabMenu->SelectedTab->Content.Get()) : nullptr;
}

void TabbedShop::ShowTab(int tabIndex) {
  // When tab 2 is open and 2 is asked for, the index stays the same and the selection is refreshed
  // here. When the index changes, OnShowTab has done it already, and a second refresh would be
  // wasted.
  const int before = TabMenu->SelectedIndex();
  TabMenu->SelectTab(tabIndex);
  if (TabMenu->SelectedIndex() == before) RefreshSelection(true);  // the menu has said nothing
}

void TabbedShop::OnShowTab(int index) {
  UpdateState({SectionPage(), index, EquipmentSlotTypes::None});
  RefreshSelection(true);
}

void TabbedShop::SelectItem(ItemDataSO* item) {
  ShopPage* page = CurrentPage();
  // Unlike OnItemSelected, this doesn't ask whether the item can be selected; one that can't be
  // gets the locked controls.
  ApplySelectedItem(page, item, false);
  if (page) page->ScrollToItem(item);
}

void TabbedShop::RefreshSelection(bool resetLoadout) {
  ShopPage* page = CurrentPage();
  // The page may answer with another item than the one asked about: its equipped one, or none.
  ApplySelectedItem(page, page ? page->GetSelection(SelectedItem()) : nullptr, resetLoadout);
}

void TabbedShop::ApplySelectedItem(ShopPage* page, ItemDataSO* item, bool resetLoadout) {
  // The exchange returns the former item, so clicks are cancelled only when the selection really
  // changes; one begun on the old item's buttons shouldn't count for the new item. Refreshing the
  // same item leaves clicks alone.
  if (std::exchange(_selectedItemData, item) != item) engine::Ui::CancelClicks();
  if (page) page->SetSelectedItem(item);
  // The reset comes before the page's ApplyPreview, or it would take off again what the page has
  // just tried on.
  if (resetLoadout) Preview().ResetToLoadout();
  FramePreview(TabMenu->SelectedIndex());
  if (page) page->ApplyPreview(Preview(), TabMenu->SelectedIndex(), item);
  PlacePointer();
  UpdateControls();
}

void TabbedShop::OnItemSelected(ItemDataSO* item) {
  ShopPage* page = CurrentPage();
  // Null is let through, as it clears the selection.
  if (page && (!item || page->IsItemSelectable(item))) ApplySelectedItem(page, item, false);
}

void TabbedShop::OnPageItemViewsRebuilt(ShopPage* page) {
  // New tiles carry no selected mark, so the selection is applied again. Other pages can wait,
  // because opening their tab refreshes the selection anyway.
  if (EnabledAndActive() && page == CurrentPage()) RefreshSelection(false);
}

void TabbedShop::OnItemChanged(ItemDataSO* item) {
  if (_selectedItemData == item) PlacePointer();
}

void TabbedShop::OnEquipChanged() {
  if (EnabledAndActive()) RefreshSelection(false);
}

void TabbedShop::OnPurchase(std::string key, PurchaseActionTypes action) {
  // Only a purchase of the selected item can change the controls, so other keys and actions are
  // ignored.
  if (EnabledAndActive() && action == PurchaseActionTypes::Buy && _selectedItemData && _selectedItemData->Key == key)
    RefreshSelection(false);
}

// --- the controls ----------------------------------------------------------------------------------------------------

TabbedShop::ControlsState TabbedShop::GetControlsState() const {
  // The order matters: Buy and Purchased are reached only with an item, a page and a selectable
  // tile, and SetControlsState relies on that. An item sold by the piece stays at Buy however many
  // he has, so OnEquipSelected and OnUpgradeSelected do nothing for it.
  if (!_selectedItemData) return ControlsState::NonSelected;
  if (!CurrentPage() || !CurrentPage()->IsItemSelectable(SelectedItem())) return ControlsState::Locked;
  return IsSelectionCounted() || Till::IsForSale(*_selectedItemData) ? ControlsState::Buy : ControlsState::Purchased;
}

bool TabbedShop::IsSelectionCounted() const {
  const ShopItemView* tile = CurrentPage() ? CurrentPage()->GetItemView(SelectedItem()) : nullptr;
  return tile && tile->PurchaseType() == ShopItemPurchaseType::BuyCount;
}

void TabbedShop::UpdateControls() { SetControlsState(GetControlsState()); }

void TabbedShop::SetControlsState(ControlsState state) {
  // A group that isn't set is skipped, so a shop may leave some of them out.
  auto show = [state](Ref<Object> group, ControlsState its) {
    if (group) group->SetActive(state == its);
  };
  show(NonSelectedControls, ControlsState::NonSelected);
  show(LockedControls, ControlsState::Locked);
  show(BuyControls, ControlsState::Buy);
  show(PurchasedControls, ControlsState::Purchased);
  if (state == ControlsState::Buy)
    Till::ShowPrice(_selectedItemData->ShopData.Price, BuyMoneyButton.Get(), BuyGoldButton.Get());
  if (state != ControlsState::Purchased) return;
  if (PurchasedEquipButton) PurchasedEquipButton->Self()->SetActive(!CurrentPage()->IsItemEquipped(SelectedItem()));
  if (PurchasedUpgradeButton) PurchasedUpgradeButton->Self()->SetActive(true);
}

// Paying and owning are announced at once, and listeners may select something else.
void TabbedShop::OnBuySelected() {
  ItemDataSO* item = SelectedItem();
  if (!item) return;
  // Page, tile and kind of sale are read before paying; afterwards they could belong to another
  // selection.
  const Ref<ShopPage> page = CurrentPage();
  const Ref<ShopItemView> tile = page ? page->GetItemView(item) : nullptr;
  const bool counted = IsSelectionCounted();
  // A sale that fails ends here, with nothing equipped and no notice on the tile.
  if (!(counted ? Till::SellPieces(*item, 1, Placement) : Till::Sell(*item, Placement))) return;
  // What is used up takes the place only of what he has run out of.
  if (!counted || Till::Equipment().GetItemCount(page->GetItemSlotType(item)) == 0) Equip(*item, page.Get());
  if (tile) tile->OnPurchasedNotify();
}

void TabbedShop::OnEquipSelected() {
  if (GetControlsState() != ControlsState::Purchased) return;
  Equip(*_selectedItemData, CurrentPage());
  // Equipping leaves the state at Purchased, but the equip button has to disappear.
  UpdateControls();
}

void TabbedShop::OnUpgradeSelected() {
  if (GetControlsState() == ControlsState::Purchased) OpenUpgradeDialog(SelectedItem());
}

void TabbedShop::OpenUpgradeDialog(ItemDataSO* item) {
  // Raised before the loading starts, so a second tap meanwhile doesn't ask for another dialog.
  // The second callback, a failed load or OnDisable lowers it again.
  if (std::exchange(_isDialogActive, true)) return;
  // The callbacks may run after the shop is gone, so they hold this reference and test it before
  // use.
  const Ref<TabbedShop> shop = this;
  Vask::UISystem::DialogPopupBuilder::TryBuildAsync(
      ItemDialogAsset, nullptr,
      [shop, item](bool, DialogPopup* dialog) {
        if (shop) shop->OnDialogLoaded(dialog, item);
      },
      [shop] {
        if (shop) shop->_isDialogActive = false;
      });
}

void TabbedShop::OnDialogLoaded(DialogPopup* dialog, ItemDataSO* item) {
  if (!dialog) {
    // Lowered before the throw, or the upgrade button would stay dead until the shop is disabled.
    _isDialogActive = false;
    throw std::runtime_error("Dialog can't load");
  }
  if (!_isDialogActive) return dialog->Destroy();  // the shop was left meanwhile
  _dialogInstance = dialog;
  // Filled before it is shown, so the dialog doesn't appear without its content.
  FillUpgradeDialog(*dialog, item);
  dialog->Show();
}

void TabbedShop::Describe(Type<TabbedShop>& type) {
  using Me = TabbedShop;
  type.Base<EquipmentScreenSection>();
  type.Field("Placement", &Me::Placement);
  type.Field("TabMenu", &Me::TabMenu);
  type.Field("NonSelectedControls", &Me::NonSelectedControls);
  type.Field("LockedControls", &Me::LockedControls);
  type.Field("BuyControls", &Me::BuyControls);
  type.Field("PurchasedControls", &Me::PurchasedControls);
  type.Field("BuyMoneyButton", &Me::BuyMoneyButton);
  type.Field("BuyGoldButton", &Me::BuyGoldButton);
  type.Field("PurchasedEquipButton", &Me::PurchasedEquipButton);
  type.Field("PurchasedUpgradeButton", &Me::PurchasedUpgradeButton);
  type.Field("CloseButton", &Me::CloseButton);
  type.Field("ItemDialogAsset", &Me::ItemDialogAsset);
  type.Operation("ShowTab", &Me::ShowTab);
  type.Operation("OnBuySelected", &Me::OnBuySelected);
  type.Operation("OnEquipSelected", &Me::OnEquipSelected);
  type.Operation("OnUpgradeSelected", &Me::OnUpgradeSelected);
  type.Operation("OpenUpgradeDialog", &Me::OpenUpgradeDialog);
}
