#pragma once

#include "items/ownership/IPurchasesManager.h"
#include "items/rewards/RewardData.h"

class ButtonContent;
namespace GameRewards {
class RewardItemView;
}
namespace engine {
class Text;
}

// A pack of rewards that the store sells for money or gold, as often as the player likes.
class VipShopItemView_Purchase : public Component {
 public:
  Ref<ButtonContent> BuyButton;       // shows the price
  Ref<engine::Text> RewardCountView;  // may be none
  int RewardIndexForView = 0;         // whose count that shows; below 0 nobody's
  std::string ProductName = "product_name";
  std::vector<GameRewards::RewardItem> Rewards;               // granted in this order
  std::vector<Ref<GameRewards::RewardItemView>> RewardViews;  // show the first of them; may be empty
  GamePurchases::PriceItem Price;
  SceneEvent<> PurchaseEvent;  // in the frame of the charge
  SceneEvent<> ShortEvent;     // he can't pay: an offer for the pack ends with that

  virtual void UpdateView();
  virtual void BuyClick();  // when he is short nothing changes, and he is told by how much

  static void Describe(Type<VipShopItemView_Purchase>& type);

 protected:
  void OnCreate() override;
  virtual void OnPurchased() { PurchaseEvent.Raise(); }

  std::string _placement = "vipstore";  // authored: where its purchases are said to have been made

 private:
  void OnAnyPurchase(std::string, Vask::PurchasesSystem::PurchaseActionTypes) { UpdateView(); }
};
