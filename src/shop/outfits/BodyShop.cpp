/*
 * Sells and equips body skins through a row of tiles that Init builds. Two indices into ItemsList
 * carry the state: _selectedItem is the skin being tried on and _equipedItem the one worn, with -1
 * for none. Taps, openings and equipment changes all pass through OnItemSelect to UpdateView,
 * which redraws the marks and buttons and puts the selected skin on the preview. Buying and
 * equipping write to Till::Equipment(), whose change event leads back to RefreshSelection.
 */
#include "shop/outfits/BodyShop.h"

#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/widgets/ButtonContent.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/outfits/ClothSkinItemView.h"
#include "shop/pages/Till.h"

void BodyShop::Init(EquipmentPreviewController* previewController) {
  // Has to be stored before the section can open or hide, since OnOpen, ResetFit and UpdateView
  // use it without a check.
  _equipmentPreview = previewController;
  EquipButton->Click.Add(this, &BodyShop::OnEquipClick);
  BuyButton->GetButton()->Click.Add(this, &BodyShop::OnBuyClick);
  ScreenView()->HidingEvent.Add(this, &BodyShop::ResetFit);
  BuildItemViews();
}

void BodyShop::BuildItemViews() {
  // Whatever already stands under the root goes, as it has no entry in ItemsList.
  for (Object* old : ItemsRoot->Children()) Object::Destroy(old);
  ItemsList.clear();
  for (ClothSkinDataSO* skin : BodySkinsList->GetItemsOfType<ClothSkinDataSO>()) {
    ClothSkinItemView* tile = Object::Instantiate(&*ItemTemplate, ItemsRoot.Get());
    tile->Self()->Name = skin->Key;
    tile->SetData(skin);
    // The size is read before push_back, so it is the place that this tile is about to take: 0 for
    // the first, 1 for the second. The captured number stays right only while the list keeps its
    // order.
    tile->GetButton->Click.Add(this, [this, index = int(ItemsList.size())] { OnItemSelect(index); });
    ItemsList.push_back(tile);
  }
}

void BodyShop::OnEnable() {
  Till::Equipment().EquipChangedEvent.Add(this, &BodyShop::RefreshSelection);
  ItemAvailabilityService::ItemChanged.Add(this, &BodyShop::OnItemChanged);
}

void BodyShop::OnDisable() {
  // Only the equipment depends on an open till; the availability event is static and is left in
  // either case.
  if (Till::IsOpen()) Till::Equipment().EquipChangedEvent.Remove(this, &BodyShop::RefreshSelection);
  ItemAvailabilityService::ItemChanged.Remove(this, &BodyShop::OnItemChanged);
}

// The given state is ignored and the selection returns to the worn skin, so a skin tried on
// earlier is not kept.
void BodyShop::OnOpen(EquipmentViewState) {
  ScreenView()->Show();
  RefreshSelection();
  _equipmentPreview->FocusBody();
}

void BodyShop::ResetFit() { _equipmentPreview->ResetBodySkin(); }

ClothSkinDataSO* BodyShop::SelectedSkin() const {
  // The cast turns -1 into the largest size_t, so this one comparison rejects both "none selected"
  // and an index past the end. An empty list gives null too.
  return size_t(_selectedItem) < ItemsList.size() ? ItemsList[size_t(_selectedItem)]->GetData.Get() : nullptr;
}

void BodyShop::OnItemSelect(int itemIndex) {
  // std::exchange stores the new index and returns the old one. Going from tile 2 to tile 5
  // compares 2 with 5 and cancels clicks; choosing 5 again does not, but the view is still
  // redrawn.
  if (std::exchange(_selectedItem, itemIndex) != itemIndex) engine::Ui::CancelClicks();
  UpdateView();
}

// Finds the worn skin among the tiles by its key. If no tile has it, both indices become -1:
// UpdateView then clears the marks on the tiles but returns before it touches the buttons or the
// preview.
void BodyShop::RefreshSelection() {
  const std::string worn = Till::Equipment().GetSkin();
  auto tile = std::ranges::find_if(ItemsList, [&](auto view) { return view->GetData->Key == worn; });
  _equipedItem = tile == ItemsList.end() ? -1 : int(tile - ItemsList.begin());
  OnItemSelect(_equipedItem);
}

void BodyShop::OnItemChanged(ItemDataSO* item) {
  if (item == SelectedSkin()) UpdateView();
}

void BodyShop::UpdateView() {
  for (int i = 0; Ref<ClothSkinItemView> tile : ItemsList) {
    i == _selectedItem ? tile->SetSelected() : tile->SetDeselect();
    i == _equipedItem ? tile->SetEquiped() : tile->SetDeEquiped();
    tile->UpdateState();
    ++i;
  }
  ClothSkinDataSO* skin = SelectedSkin();
  if (!skin) return;
  UpdateBuyControls(*skin);
  _equipmentPreview->PreviewBodySkin(skin);
}

void BodyShop::UpdateBuyControls(const ClothSkinDataSO& skin) {
  const bool owned = ItemsRepository::Availability->IsPurchased(&skin);
  const bool unlocked = ItemsRepository::Availability->IsUnlocked(&skin);
  const bool worn = skin.Key == Till::Equipment().GetSkin();
  // An unlocked skin that isn't owned gets BuyButton; once owned it gets EquipButton instead, and
  // once worn EquipedLabel.
  EquipButton->Self()->SetActive(owned && !worn);
  EquipedLabel->SetActive(owned && worn);
  if (LockedLabel) LockedLabel->SetActive(!unlocked);
  BuyButton->Self()->SetActive(unlocked && !owned);
  const GamePurchases::PriceItem price = skin.ShopData.Price;
  BuyButton->SetText(std::to_string(price.Value));
  // Any currency other than gold takes the money icon.
  BuyButton->SetIcon((price.Type == GamePurchases::CurrencyTypes::Gold ? GoldIcon : MoneyIcon).Get());
}

void BodyShop::OnEquipClick() {
  if (ClothSkinDataSO* skin = SelectedSkin()) Till::Equipment().SetSkin(skin->Key);
}

void BodyShop::OnBuyClick() {
  ClothSkinDataSO* skin = SelectedSkin();
  if (!skin) return;
  Ref<ClothSkinItemView> tile = ItemsList[size_t(_selectedItem)];  // listeners may move the selection
  // A sale that doesn't go through ends here, so the skin is put on and the toast shown only after
  // a true result.
  if (!Till::Sell(*skin, Placement)) return;
  Till::Equipment().SetSkin(skin->Key);
  tile->OnPurchasedNotify();
}

void BodyShop::Describe(Type<BodyShop>& type) {
  using Me = BodyShop;
  type.Base<EquipmentScreenSection>();
  type.Field("Placement", &Me::Placement);
  type.Field("BodySkinsList", &Me::BodySkinsList);
  type.Field("ItemTemplate", &Me::ItemTemplate);
  type.Field("ItemsRoot", &Me::ItemsRoot);
  type.Field("BuyButton", &Me::BuyButton);
  type.Field("EquipButton", &Me::EquipButton);
  type.Field("EquipedLabel", &Me::EquipedLabel);
  type.Field("LockedLabel", &Me::LockedLabel);
  type.Field("MoneyIcon", &Me::MoneyIcon);
  type.Field("GoldIcon", &Me::GoldIcon);
  type.Operation("OnItemSelect", &Me::OnItemSelect);
  type.Operation("RefreshSelection", &Me::RefreshSelection);
  type.Operation("OnEquipClick", &Me::OnEquipClick);
  type.Operation("OnBuyClick", &Me::OnBuyClick);
  type.Operation("ResetFit", &Me::ResetFit);
}
