/*
 * Makes a page's tiles from its items and keeps the selected and equipped marks on them. A rebuild
 * starts from OnShow when the tab is chosen, or from the owner screen's ShowingEvent when the tab
 * is open already, and both then call OnPageShown. New tiles start unselected although
 * _selectedItemData is kept, so a listener to ItemViewsRebuilt has to call SetSelectedItem to
 * bring the mark back.
 */
#include "shop/pages/ShopPage.h"

#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"

using Vask::UISystem::UIScreenView;

// --- coming and going ------------------------------------------------------------------------------------------------

void ShopPage::OnInited() {
  _ownerScreenView = Self()->GetInParents<UIScreenView>(true);
  Self()->SetActive(false);
}

void ShopPage::OnShow() {
  // Activation comes before the rebuild because IsShown asks for an active object, and a listener
  // to ItemViewsRebuilt may call SetSelectedItem, which depends on it.
  Self()->SetActive(true);
  RefreshView();
  OnPageShown();
}

void ShopPage::OnEnable() {
  // OnEnable can run many times, and the flag keeps it to one subscription. OnDisable isn't used
  // to end it, so OnOwnerShowing tests for itself whether the tab is open.
  if (std::exchange(_eventsSubscribed, true)) return;
  if (!_ownerScreenView) _ownerScreenView = Self()->GetInParents<UIScreenView>(true);
  if (_ownerScreenView) _ownerScreenView->ShowingEvent.Add(this, &ShopPage::OnOwnerShowing);
}

void ShopPage::OnOwnerShowing() {
  // A page whose tab is closed needs no tiles now; OnShow makes them when the tab is chosen.
  if (!GetTabEntry || !GetTabEntry->IsShowed) return;
  RefreshView();
  OnPageShown();
  OnSelectedItemChanged();
}

bool ShopPage::IsShown() const { return GetTabEntry && GetTabEntry->IsShowed && Self()->Active(); }

// --- making tiles ----------------------------------------------------------------------------------------------------

void ShopPage::RefreshView() {
  ClearItems();
  CreateItems();
  ItemViewsRebuilt.Raise(this);
}

void ShopPage::ClearItems() {
  // The views are forgotten even when there is no ItemsList; only the children of ContentRoot are
  // spared then.
  ItemViewsInternal.clear();
  if (!ItemsList) return;
  for (Object* child : ContentRoot->Children()) Object::Destroy(child);
}

void ShopPage::CreateItems() {
  if (!ItemsList) return;
  // Placeholders are collected here and not in ItemViewsInternal, so searches and selection pass
  // them by. Their count also numbers them: with a start level of 10 the first gets index 10 and
  // reads "LOCATION 11", the second gets 11 and reads "LOCATION 12".
  std::vector<ShopItemView*> placeholders;
  for (ItemDataSO* item : Items()) {
    if (IsAlwaysLocked(item)) {
      ShopItemView* placeholder = CreateAlwaysLockedView();
      if (auto* locked = dynamic_cast<ShopItemViewAlwaysLocked*>(placeholder))
        locked->SetLockInfo(_alwaysLockedStartLevel + int(placeholders.size()));
      if (placeholder) placeholders.push_back(placeholder);
    } else if (ShopItemView* view = ShouldCreateItem(item) ? CreateItemView(item) : nullptr) {
      view->Self()->Name = item->Key;
      BindItemView(item, *view);
      ItemViewsInternal.push_back(view);
    }
  }
  // Tiles were added in the order of the items, so placeholders may stand between them. Moving
  // each to the end in turn puts them last and keeps their own order.
  for (ShopItemView* placeholder : placeholders) placeholder->Self()->MoveToEnd();
}

bool ShopPage::IsAlwaysLocked(const ItemDataSO* item) const {
  return HasFlag(item->ShopData.States, ItemShopStateFlags::AlwaysLocked);
}

bool ShopPage::IsVisibleOrOwned(const ItemDataSO* item) {
  return ItemsRepository::Availability->IsVisible(item) || ItemsRepository::Availability->IsPurchased(item);
}

ShopItemView* ShopPage::CreateAlwaysLockedView() {
  return Object::Instantiate(AlwaysLockedItemTemplate.Get(), ContentRoot.Get());
}

ShopItemView* ShopPage::CreateItemView(ItemDataSO* item) {
  // An item's own view goes before the templates, whatever its rarity.
  if (const Object* custom = item->ShopData.CustomShopView.Get())
    return Object::Instantiate(custom->Get<ShopItemView>(), ContentRoot.Get());
  if (ItemTemplates.empty()) return nullptr;
  // The rarity is the index into ItemTemplates. An index past the end or an empty slot is logged
  // and gives null, which CreateItems skips; a page with no templates at all gives null without a
  // log.
  const auto rarity = size_t(item->ShopData.RarityType);
  if (rarity < ItemTemplates.size() && ItemTemplates[rarity])
    return Object::Instantiate(ItemTemplates[rarity].Get(), ContentRoot.Get());
  Log::Error(
      format("{} gets no tile: there is no template for rarity {}", item->Key, NameOf(item->ShopData.RarityType)),
      this);
  return nullptr;
}

void ShopPage::BindItemView(ItemDataSO* item, ShopItemView& view) {
  // The data goes in first, because IsItemViewEquipped reads the item from the view.
  view.SetData(item);
  UpdateItemView(&view, false);
}

void ShopPage::UpdateItemView(ShopItemView* view, bool isSelected) {
  if (!view) return;
  view->SetEquipped(IsItemViewEquipped(*view));
  SetItemViewSelected(*view, isSelected);
}

// --- finding and selecting -------------------------------------------------------------------------------------------

ShopItemView* ShopPage::FindItemView(const ItemDataSO* item) const {
  // Items are compared by identity, and a null item matches no tile, not even one without data.
  for (const Ref<ShopItemView>& view : ItemViewsInternal)
    if (item && view && view->ItemData == item) return view.Get();
  return nullptr;
}

ShopItemView* ShopPage::FindSelectableItemView(const ItemDataSO* item) const {
  ShopItemView* view = FindItemView(item);
  return view && IsItemViewSelectable(*view) ? view : nullptr;
}

ShopItemView* ShopPage::GetEquippedItemView() const {
  for (const Ref<ShopItemView>& view : ItemViewsInternal)
    if (view && IsItemViewEquipped(*view) && IsItemViewSelectable(*view)) return view.Get();
  return nullptr;
}

ItemDataSO* ShopPage::GetSelection(ItemDataSO* currentSelection) const {
  ShopItemView* view = FindSelectableItemView(currentSelection);
  if (!view) view = GetEquippedItemView();
  return view ? view->ItemData.Get() : nullptr;
}

void ShopPage::SetSelectedItem(ItemDataSO* item) {
  // Stored before the hook runs, so OnSelectedItemChanged can read the new selection. On a hidden
  // page the item and the marks still change, but the hook isn't called.
  _selectedItemData = item;
  for (const Ref<ShopItemView>& view : ItemViewsInternal)
    UpdateItemView(view.Get(), item && view && view->ItemData == item);
  if (IsShown()) OnSelectedItemChanged();
}

void ShopPage::Pick(ItemDataSO* item) {
  // The page is up to date before listeners hear of the tap; one of them may call SetSelectedItem
  // again.
  SetSelectedItem(item);
  RaiseItemSelected(item);
}

void ShopPage::Describe(Type<ShopPage>& type) {
  type.Base<TabContent>();
  type.Field("ItemsList", &ShopPage::ItemsList);
  type.Field("ContentRoot", &ShopPage::ContentRoot);
  type.Field("ItemTemplates", &ShopPage::ItemTemplates);
  type.Field("AlwaysLockedItemTemplate", &ShopPage::AlwaysLockedItemTemplate);
  type.Field("_alwaysLockedStartLevel", &ShopPage::_alwaysLockedStartLevel);
  type.Operation("RefreshView", &ShopPage::RefreshView);
}
