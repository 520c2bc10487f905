#pragma once

#include "Common.h"

class MainMenuController;
class ValueCounterView;
namespace GamePurchases {
struct TransactionData;
}
namespace engine {
class Text;
}

// The player's name and balances at the menu's top. The balances count to every change.
class MenuTopBar : public Component {
 public:
  Ref<MainMenuController> MenuController;
  Ref<engine::Text> NameView;
  Ref<ValueCounterView> MoneyCounter, GoldCounter;
  Ref<ValueCounterView> EnergyCounter;  // may be none

  // For its buttons.
  void ShowStoreMoney();
  void ShowStoreGold();
  void ShowStore() {}  // for a balance of something that isn't sold

  // Counts to the energy that he has. Missions cost none, so nothing is bound to it.
  void OnEnergyChanged();

  static void Describe(Type<MenuTopBar>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnWalletChanged(GamePurchases::TransactionData);
  void ShowBalances(bool animated);
  void ShowName();
};
