#pragma once

#include "Common.h"

class MainMenuController;
class ValueCounterView;
namespace engine {
class Text;
}

// The player's name, level and balances at the menu's top. The balances count to every change.
class MenuTopBar : public Component {
 public:
  Ref<MainMenuController> MenuController;
  Ref<engine::Text> NameView;
  Ref<engine::Text> LevelView;  // may be none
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
  void OnCreate() override;
  void OnEnable() override { ShowBalances(false); }

 private:
  void ShowBalances(bool animated);
  void ShowName();
};
