#pragma once

#include "Common.h"

class MainMenuController;
class ValueCounterView;
namespace engine {
class Text;
}

// Something that the player has won but hasn't seen yet. While there is one, no top bar counts to a new balance.
class HiddenPrize {
 public:
  HiddenPrize() { ++_count; }
  ~HiddenPrize() { --_count; }
  HiddenPrize(const HiddenPrize&) = delete;
  HiddenPrize& operator=(const HiddenPrize&) = delete;

  static bool Any() { return _count > 0; }

 private:
  static inline int _count = 0;
};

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
  void OnFrame() override;

 private:
  void ShowBalances(bool animated);
  void ShowName();

  bool _isBehind = false;  // the balances have changed since they were shown
};
