/*
 * Runs a store tile that sells a pack of rewards. At creation it hooks the button and the purchase
 * event, then draws itself. A click charges the price, grants the rewards in list order and ends
 * in OnPurchased.
 */
#include "shop/store/VipShopItemView_Purchase.h"

#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/rewards/RewardDataApplyer.h"
#include "items/rewards/RewardItemView.h"
#include "menus/widgets/ButtonContent.h"
#include "shop/pages/Till.h"

using Me = VipShopItemView_Purchase;

void Me::OnCreate() {
  BuyButton->GetButton()->Click.Add(this, &Me::BuyClick);
  Vask::PurchasesSystem::IPurchasesManager::PurchaseEvent.Add(this, &Me::OnAnyPurchase);
  UpdateView();
}

void Me::UpdateView() {
  BuyButton->SetText(engine::Grouped(Price.Value));
  // The cast turns a negative index into a huge number, so -1 fails this test and no count is
  // shown. With 3 rewards, index 2 passes and 3 fails.
  if (RewardCountView && size_t(RewardIndexForView) < Rewards.size())
    RewardCountView->SetText(engine::Grouped(Rewards[size_t(RewardIndexForView)].Count));
  for (size_t i = 0; i < std::min(Rewards.size(), RewardViews.size()); ++i)
    RewardViews[i]->SetData(Rewards[i].GetReward());
}

void Me::BuyClick() {
  // The charge comes first, so a refused one leaves before a reward is granted.
  if (!Till::TryCharge(Price, ProductName, _placement)) return ShortEvent.Raise();
  for (const GameRewards::RewardItem& reward : Rewards)
    GameRewards::RewardDataApplyer::ApplyReward(reward.GetReward(), ProductName);
  OnPurchased();
}

void Me::Describe(Type<Me>& type) {
  type.Field("BuyButton", &Me::BuyButton);
  type.Field("RewardCountView", &Me::RewardCountView);
  type.Field("RewardIndexForView", &Me::RewardIndexForView);
  type.Field("ProductName", &Me::ProductName);
  type.Field("Rewards", &Me::Rewards);
  type.Field("RewardViews", &Me::RewardViews);
  type.Field("Price", &Me::Price);
  type.Field("PurchaseEvent", &Me::PurchaseEvent);
  type.Field("ShortEvent", &Me::ShortEvent);
  type.Field("_placement", &Me::_placement);
  type.Operation("BuyClick", &Me::BuyClick);
}
