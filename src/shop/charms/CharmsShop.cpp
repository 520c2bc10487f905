/*
 * Runs the charm shop on top of TabbedShop and adds a second way to pay, by watching videos.
 * Pressing the reward button notes the selected charm as pending, and the end of the video credits
 * one view to it. When enough views are counted the charm is bought, hung on the weapon and its
 * card notified. Every equip or unequip goes to the slot kept in the page's SlotType, which OnOpen
 * sets.
 */
#include "shop/charms/CharmsShop.h"

#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/adverts/SummaryReward.h"
#include "shop/charms/CharmPage.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/pages/Till.h"

namespace {

bool CostsVideos(const ItemDataSO& charm) { return charm.ShopData.Price.Type == GamePurchases::CurrencyTypes::Reward; }

}  // namespace

void CharmsShop::Init(EquipmentPreviewController* previewController) {
  TabbedShop::Init(previewController);
  RewardedVideo->Placement = RewardedVideoPlacement;
  RewardedVideo->EndVideoComplete.Add(this, &CharmsShop::OnRewardedVideoComplete);
  // Drops whatever was bound to the button before. The handler that notes the charm is added ahead
  // of Show, so that the charm is known by the time its video runs.
  RewardButton->Click.Clear();
  RewardButton->Click.Add(this, &CharmsShop::OnRewardButtonPressed);
  RewardButton->Click.Add(RewardedVideo.Get(), &RewardedVideoController::Show);
}

CharmPage& CharmsShop::Page() const { return *static_cast<CharmPage*>(CurrentPage()); }

void CharmsShop::OnOpen(EquipmentViewState state) {
  // The slot goes in before the base opens the page, because the page's preview and equipped mark
  // both read it.
  Page().SlotType = state.SlotType;
  // Tab 0 is forced, since callers such as EquipmentScreen::ShowCharms pass -1.
  TabbedShop::OnOpen({state.Page, 0, state.SlotType});
  Preview().FocusWeaponCharm();
}

void CharmsShop::UpdateControls() {
  TabbedShop::UpdateControls();
  const ItemDataSO* charm = SelectedItem();
  if (!charm) return;
  UnequipButton->Self()->SetActive(Page().IsItemEquipped(charm));
  BuyRewardBlock->SetActive(CostsVideos(*charm));
  if (CostsVideos(*charm))
    SummaryRewardView->SetText(format("{}/{}", SummaryReward::GetViewsCount(charm->Key), charm->ShopData.Price.Value));
}

void CharmsShop::OnBuySelected() {
  // A charm priced in videos is refused here, so it can't go through the ordinary purchase.
  if (SelectedItem() && CostsVideos(*SelectedItem()))
    return Log::Error("CharmsShop reward purchases must be started from RewardButton.", this);
  TabbedShop::OnBuySelected();
}

void CharmsShop::OnUnequipSelected() { Till::Equipment().SetCharm(Page().SlotType, ""); }

void CharmsShop::Equip(ItemDataSO& item, const ShopPage*) { Till::Equipment().SetCharm(Page().SlotType, item.Key); }

// --- paying with videos ----------------------------------------------------------------------------------------------

void CharmsShop::OnRewardButtonPressed() {
  const ItemDataSO* charm = SelectedItem();
  if (!charm) return Log::Error("CharmsShop reward button pressed without selected item.", this);
  if (!CostsVideos(*charm))
    return Log::Error(format("CharmsShop reward button pressed for non-reward item {}.", charm->Key), this);
  _pendingRewardItemData = SelectedItem();
}

void CharmsShop::OnRewardedVideoComplete() {
  // Taking the pending charm out at once means that one press pays for one view at most; a second
  // completion finds nothing and is logged. The view goes to the charm that was noted at the
  // press, even if another is selected by now.
  const Ref<ItemDataSO> charm = std::exchange(_pendingRewardItemData, nullptr);
  if (!charm) return Log::Error("CharmsShop received reward completion without pending item.", this);
  if (SummaryReward::AddView(charm->Key, charm->ShopData.Price.Value)) {
    // The card is fetched before the purchase, so the one that showed the charm for sale is the
    // one notified.
    const Ref<ShopItemView> card = Page().GetItemView(charm.Get());
    ItemsRepository::Availability->Buy(charm.Get());
    Till::Equipment().SetCharm(Page().SlotType, charm->Key);
    if (card) card->OnPurchasedNotify();
  }
  // The video may end after the shop was closed, and then there is nothing to redraw.
  if (EnabledAndActive()) UpdateControls();
}

void CharmsShop::Describe(Type<CharmsShop>& type) {
  using Me = CharmsShop;
  type.Base<TabbedShop>();
  type.Field("BuyRewardBlock", &Me::BuyRewardBlock);
  type.Field("RewardButton", &Me::RewardButton);
  type.Field("SummaryRewardView", &Me::SummaryRewardView);
  type.Field("UnequipButton", &Me::UnequipButton);
  type.Field("RewardedVideoPlacement", &Me::RewardedVideoPlacement);
  type.Field("RewardedVideo", &Me::RewardedVideo);
  type.Operation("OnUnequipSelected", &Me::OnUnequipSelected);
}
