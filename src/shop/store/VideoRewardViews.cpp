/*
 * Keeps the video reward tiles up to date and hands over what was earned. The grenade tile gets
 * OnReward from outside and redraws its stock and offers. The other tiles listen to a
 * SummaryReward, whose events redraw the progress and call the virtual OnReward once a reward is
 * applied.
 */
#include "shop/store/VideoRewardViews.h"

#include "engine/ui/Text.h"
#include "missions/adverts/SummaryReward.h"
#include "shop/pages/Till.h"
#include "weapons/base/WeaponDataSO.h"

// Packs on the same page change the stock too.
void GrenadeVipShopItemView::OnEnable() {
  Till::Equipment().EquipChangedEvent.Add(this, &GrenadeVipShopItemView::UpdateView);
  UpdateView();
}

void GrenadeVipShopItemView::OnDisable() {
  if (Till::IsOpen()) Till::Equipment().EquipChangedEvent.Remove(this, &GrenadeVipShopItemView::UpdateView);
}

void GrenadeVipShopItemView::SetData(ItemDataSO* item) {
  ItemData = item;
  UpdateView();
}

void GrenadeVipShopItemView::OnReward() {
  // The maximum isn't tested here: a reward that arrives at 3 of 3 still makes it 4. The redraw
  // that follows then keeps the offers off.
  Till::HandOverPieces(*WeaponData, 1);
  UpdateView();
}

void GrenadeVipShopItemView::UpdateView() {
  const int count = Till::Equipment().GetItemCount(WeaponData->Key);
  ItemCountView->SetText(format("HAVE: {}/{}", count, ItemcountMax));
  for (Ref<Object> offer : DisableIsFull) offer->SetActive(count < ItemcountMax);
}

void GrenadeVipShopItemView::Describe(Type<GrenadeVipShopItemView>& type) {
  using Me = GrenadeVipShopItemView;
  type.Base<ShopItemView>();
  type.Field("WeaponData", &Me::WeaponData);
  type.Field("ItemCountView", &Me::ItemCountView);
  type.Field("ItemcountMax", &Me::ItemcountMax);
  type.Field("DisableIsFull", &Me::DisableIsFull);
  type.Operation("OnReward", &Me::OnReward);
}

// UpdateView and OnReward are virtual, so these listeners reach the overrides of a derived tile.
// OnAwake is the derived tile's place for its own setup, after the listeners are in.
void SummaryRewardShopItemView::OnCreate() {
  using Me = SummaryRewardShopItemView;
  RewardController->RewardAppliedEvent.Add(this, &Me::UpdateView);
  RewardController->ProgressResetEvent.Add(this, &Me::UpdateView);
  RewardController->ProgressChangedEvent.Add(this, &Me::OnProgressChanged);
  RewardController->RewardAppliedEvent.Add(this, &Me::OnReward);
  OnAwake();
}

void SummaryRewardShopItemView::UpdateView() {
  ViewsCounter->SetText(format("{}/{}", RewardController->ViewsCount(), RewardController->RequiredViews));
}

void SummaryRewardShopItemView::Describe(Type<SummaryRewardShopItemView>& type) {
  using Me = SummaryRewardShopItemView;
  type.Base<ShopItemView>();
  type.Field("ViewsCounter", &Me::ViewsCounter);
  type.Field("RewardController", &Me::RewardController);
}

void UsageItemShopItemView::OnAwake() {
  // The key is handed over before UpdateView below first reads the controller's progress.
  RewardController->RewardKey = RewardKey;
  CountView->SetText(format("x{}", Count));
  Till::Equipment().EquipChangedEvent.Add(this, &UsageItemShopItemView::UpdateView);
  UpdateView();
}

void UsageItemShopItemView::UpdateView() {
  // The qualified call draws the watched videos with the base's version; an unqualified one would
  // call this method again without end.
  SummaryRewardShopItemView::UpdateView();
  ItemCountView->SetText(format("HAVE: x{}", Till::Equipment().GetItemCount(ItemKey)));
}

// Nothing is redrawn here: the stock line follows EquipChangedEvent, to which OnAwake subscribed.
void UsageItemShopItemView::OnReward() { Till::Equipment().AddItemCount(ItemKey, 1, true); }

void UsageItemShopItemView::Describe(Type<UsageItemShopItemView>& type) {
  using Me = UsageItemShopItemView;
  type.Base<SummaryRewardShopItemView>();
  type.Field("Count", &Me::Count);
  type.Field("CountView", &Me::CountView);
  type.Field("ItemCountView", &Me::ItemCountView);
  type.Field("ItemKey", &Me::ItemKey);
  type.Field("RewardKey", &Me::RewardKey);
}
