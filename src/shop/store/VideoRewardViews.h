#pragma once

#include "shop/pages/ShopItemView.h"

class SummaryReward;
class WeaponDataSO;

// The store's tiles that are paid by watching videos. The scene binds the end of a video to the grenade tile's
// OnReward, and to that of the others' counters.

// One more grenade for each reward, offered while the player has few.
class GrenadeVipShopItemView : public ShopItemView {
 public:
  Ref<WeaponDataSO> WeaponData;
  Ref<engine::Text> ItemCountView;
  int ItemcountMax = 3;
  std::vector<Ref<Object>> DisableIsFull;  // on only while he has fewer than that; nothing else caps the stock

  void SetData(ItemDataSO* item) override;
  virtual void OnReward();

  static void Describe(Type<GrenadeVipShopItemView>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void UpdateView();
};

// Shows how many of the videos that a reward takes were watched. It gives nothing itself.
class SummaryRewardShopItemView : public ShopItemView {
 public:
  Ref<engine::Text> ViewsCounter;
  Ref<SummaryReward> RewardController;

  void SetData(ItemDataSO* item) override { ItemData = item; }
  virtual void UpdateView();
  virtual void OnReward() {}  // there were enough

  static void Describe(Type<SummaryRewardShopItemView>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override { UpdateView(); }
  virtual void OnAwake() {}

 private:
  void OnProgressChanged(int, int) { UpdateView(); }
};

// Gives one kit when there were enough videos.
class UsageItemShopItemView : public SummaryRewardShopItemView {
 public:
  int Count = 1;  // only printed: the reward is always one
  Ref<engine::Text> CountView;
  Ref<engine::Text> ItemCountView;  // his stock
  std::string ItemKey = "UsageItem_AIDKit";
  std::string RewardKey = "ShopReward_AIDKit";  // for the counter

  void UpdateView() override;
  void OnReward() override;

  static void Describe(Type<UsageItemShopItemView>& type);

 protected:
  void OnAwake() override;
};
