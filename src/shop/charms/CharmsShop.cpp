#include "shop/charms/CharmsShop.h"

#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/preview/PlayerPreview.h"
#include "menus/widgets/ButtonContent.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/adverts/SummaryReward.h"
#include "shop/charms/CharmItemView.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/pages/Till.h"

namespace {

constexpr double DoubleTapTime = 0.35;  // seconds

bool CostsVideos(const ItemDataSO& charm) { return charm.ShopData.Price.Type == GamePurchases::CurrencyTypes::Reward; }

}  // namespace

// --- coming and going ------------------------------------------------------------------------------------------------

void CharmsShop::Init(EquipmentPreviewController* previewController) {
  _previewController = previewController;
  RewardedVideo->Placement = RewardedVideoPlacement;
  RewardedVideo->EndVideoComplete.Add(this, &CharmsShop::OnRewardedVideoComplete);
  RewardButton->Click.Clear();
  RewardButton->Click.Add(this, &CharmsShop::OnRewardButtonPressed);
  RewardButton->Click.Add(RewardedVideo.Get(), &RewardedVideoController::Show);
  Listen(_awake);
}

void CharmsShop::OnEnable() {
  _awake = true;
  Listen(bool(_previewController));
}

void CharmsShop::OnDisable() {
  _awake = false;
  Listen(false);
}

void CharmsShop::Listen(bool listen) {
  if (std::exchange(_listening, listen) == listen) return;
  auto change = [&](auto& event, auto method) { listen ? event.Add(this, method) : event.Remove(this, method); };
  change(ItemAvailabilityService::ItemChanged, &CharmsShop::OnItemChanged);
  if (Till::IsOpen()) change(Till::Equipment().EquipChangedEvent, &CharmsShop::OnEquipChanged);
}

void CharmsShop::OnOpen(EquipmentViewState state) {
  ScreenView()->Show();
  SlotType = state.SlotType;
  _selectedItemData = nullptr;
  RebuildItems();
  if (WeaponNameView) {
    Ref<ItemDataSO> weapon;
    ItemsRepository::GetFromKey(Till::Equipment().GetItemFromSlot(SlotType), weapon);
    WeaponNameView->SetText(weapon ? weapon->ShopData.Name : "");
  }
  ApplyCharmPreviewContext(false);
  RefreshSelection();
}

void CharmsShop::OnApplyPreview(EquipmentViewState) {
  ApplyCharmPreviewContext(true);
  _previewController->PreviewCharmItem(SlotType, SelectedItem());
}

void CharmsShop::ApplyCharmPreviewContext(bool resetLoadout) {
  if (resetLoadout) _previewController->ResetToLoadout();
  _previewController->FocusWeaponCharm();
  _previewController->ShowWeaponSlot(SlotType == EquipmentSlotTypes::Special ? PlayerPreview::SpecialSlot
                                                                             : PlayerPreview::MainSlot);
}

// --- the cards -------------------------------------------------------------------------------------------------------

void CharmsShop::RebuildItems() {
  for (Object* child : ItemsRoot->Children()) Object::Destroy(child);
  _itemViews.clear();
  if (SeasonalItemsList)
    for (ItemDataSO* charm : SeasonalItemsList->GetItemsOfType<ItemDataSO>())
      AddCard(charm, CharmSeasonViewTemplate.Get());
  for (ItemDataSO* charm : ItemsList->GetItemsOfType<ItemDataSO>())
    if (ItemsRepository::Availability->IsVisible(charm) && !FindView(charm)) AddCard(charm, CharmViewTemplate.Get());
}

void CharmsShop::AddCard(ItemDataSO* charm, const CharmItemView* look) {
  const Ref<CharmItemView> card = Object::Instantiate(look, ItemsRoot.Get());
  card->Self()->Name = charm->Key;
  card->SetData(charm);
  card->ClickEvent.Add(this, &CharmsShop::OnItemClicked);
  _itemViews.push_back(card);
}

CharmItemView* CharmsShop::FindView(const ItemDataSO* charm) const {
  auto found = std::ranges::find_if(_itemViews, [charm](Ref<CharmItemView> card) { return card->ItemData == charm; });
  return found == _itemViews.end() ? nullptr : found->Get();
}

// --- selecting -------------------------------------------------------------------------------------------------------

bool CharmsShop::IsItemEquipped(const ItemDataSO* charm) const {
  return charm && Till::Equipment().GetCharm(SlotType) == charm->Key;
}

void CharmsShop::RefreshSelection() {
  ItemDataSO *kept = nullptr, *equipped = nullptr, *first = nullptr;
  for (Ref<CharmItemView> card : _itemViews) {
    if (!card->CanBeSelected()) continue;
    ItemDataSO* charm = card->ItemData.Get();
    if (_selectedItemData == charm) kept = charm;
    if (IsItemEquipped(charm)) equipped = charm;
    if (!first) first = charm;
  }
  ApplySelectedItem(kept ? kept : equipped ? equipped : first);
}

void CharmsShop::ApplySelectedItem(ItemDataSO* item) {
  _selectedItemData = item;
  for (Ref<CharmItemView> card : _itemViews) {
    card->SetSelected(card->ItemData == item);
    card->SetEquipped(IsItemEquipped(card->ItemData.Get()));
  }
  _previewController->PreviewCharmItem(SlotType, item);
  UpdateControls();
}

void CharmsShop::OnItemClicked(ItemCardView* card) {
  if (card->CanBeSelected()) ApplySelectedItem(card->ItemData.Get());
}

void CharmsShop::OnEquipChanged() {
  if (EnabledAndActive()) RefreshSelection();
}

void CharmsShop::OnItemChanged(ItemDataSO* item) {
  if (_selectedItemData == item) ApplySelectedItem(item);
}

// --- the controls ----------------------------------------------------------------------------------------------------

CharmsShop::ControlsState CharmsShop::GetControlsState() const {
  if (!_selectedItemData) return ControlsState::NonSelected;
  const CharmItemView* card = FindView(SelectedItem());
  if (!card || !card->CanBeSelected()) return ControlsState::Locked;
  return ItemsRepository::Availability->IsPurchased(SelectedItem()) ? ControlsState::Purchased : ControlsState::Buy;
}

void CharmsShop::UpdateControls() {
  const ControlsState state = GetControlsState();
  NonSelectedControls->SetActive(state == ControlsState::NonSelected);
  LockedControls->SetActive(state == ControlsState::Locked);
  BuyControls->SetActive(state == ControlsState::Buy);
  PurchasedControls->SetActive(state == ControlsState::Purchased);
  if (state == ControlsState::Buy) {
    const ItemDataSO& charm = *_selectedItemData;
    Till::ShowPrice(charm.ShopData.Price, BuyMoneyButton.Get(), BuyGoldButton.Get());
    BuyRewardBlock->SetActive(CostsVideos(charm));
    if (CostsVideos(charm))
      SummaryRewardView->SetText(format("{}/{}", SummaryReward::GetViewsCount(charm.Key), charm.ShopData.Price.Value));
  } else if (state == ControlsState::Purchased) {
    if (EquipButton) EquipButton->Self()->SetActive(!IsItemEquipped(SelectedItem()));
    if (UnequipButton) UnequipButton->Self()->SetActive(IsItemEquipped(SelectedItem()));
  }
}

void CharmsShop::OnBuySelected() {
  ItemDataSO* charm = SelectedItem();
  if (!charm) return;
  if (CostsVideos(*charm)) return Log::Error("CharmsShop reward purchases must be started from RewardButton.", this);
  if (!ItemsRepository::Availability->IsPurchased(charm) && Till::TryCharge(*charm, Placement)) HandOver(*charm);
}

void CharmsShop::OnEquipSelected() {
  if (_selectedItemData && !IsSecondTap()) HangOnWeapon(_selectedItemData->Key);
}

void CharmsShop::OnUnequipSelected() {
  if (!IsSecondTap()) HangOnWeapon("");
}

// Each of the buttons gives its place to the one that undoes it.
bool CharmsShop::IsSecondTap() const { return Clock::Real() - _changedAt < DoubleTapTime; }

void CharmsShop::HangOnWeapon(std::string_view key) {
  _changedAt = Clock::Real();
  Till::Equipment().SetCharm(SlotType, key);
  RefreshSelection();
}

void CharmsShop::HandOver(ItemDataSO& charm) {
  ItemsRepository::Availability->Buy(&charm);
  HangOnWeapon(charm.Key);
  if (CharmItemView* card = FindView(&charm)) card->OnPurchasedNotify();
}

// --- paying with videos ----------------------------------------------------------------------------------------------

void CharmsShop::OnRewardButtonPressed() {
  if (!_selectedItemData) return Log::Error("CharmsShop reward button pressed without selected item.", this);
  if (!CostsVideos(*_selectedItemData))
    return Log::Error(format("CharmsShop reward button pressed for non-reward item {}.", _selectedItemData->Key), this);
  _pendingRewardItemData = _selectedItemData;
}

void CharmsShop::OnRewardedVideoComplete() {
  ItemDataSO* charm = std::exchange(_pendingRewardItemData, nullptr).Get();
  if (!charm) return Log::Error("CharmsShop received reward completion without pending item.", this);
  const bool earned = SummaryReward::AddView(charm->Key, charm->ShopData.Price.Value);
  if (CharmItemView* card = FindView(charm)) card->SetData(charm);
  if (earned) HandOver(*charm);
  else ApplySelectedItem(SelectedItem());
}

void CharmsShop::Describe(Type<CharmsShop>& type) {
  using Me = CharmsShop;
  type.Base<EquipmentScreenSection>();
  type.Field("SlotType", &Me::SlotType);
  type.Field("Placement", &Me::Placement);
  type.Field("ItemsRoot", &Me::ItemsRoot);
  type.Field("ItemsList", &Me::ItemsList);
  type.Field("SeasonalItemsList", &Me::SeasonalItemsList);
  type.Field("CharmViewTemplate", &Me::CharmViewTemplate);
  type.Field("CharmSeasonViewTemplate", &Me::CharmSeasonViewTemplate);
  type.Field("NonSelectedControls", &Me::NonSelectedControls);
  type.Field("LockedControls", &Me::LockedControls);
  type.Field("BuyControls", &Me::BuyControls);
  type.Field("PurchasedControls", &Me::PurchasedControls);
  type.Field("BuyMoneyButton", &Me::BuyMoneyButton);
  type.Field("BuyGoldButton", &Me::BuyGoldButton);
  type.Field("BuyRewardBlock", &Me::BuyRewardBlock);
  type.Field("RewardButton", &Me::RewardButton);
  type.Field("SummaryRewardView", &Me::SummaryRewardView);
  type.Field("EquipButton", &Me::EquipButton);
  type.Field("UnequipButton", &Me::UnequipButton);
  type.Field("WeaponNameView", &Me::WeaponNameView);
  type.Field("RewardedVideoPlacement", &Me::RewardedVideoPlacement);
  type.Field("RewardedVideo", &Me::RewardedVideo);
  type.Operation("RebuildItems", &Me::RebuildItems);
  type.Operation("OnBuySelected", &Me::OnBuySelected);
  type.Operation("OnEquipSelected", &Me::OnEquipSelected);
  type.Operation("OnUnequipSelected", &Me::OnUnequipSelected);
}
