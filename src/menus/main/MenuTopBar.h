#pragma once

#include "Common.h"

class ValueCounterView;

// The player's balances at the menu's top. They count to every change.
class MenuTopBar : public Component {
 public:
  Ref<ValueCounterView> MoneyCounter, GoldCounter;

  static void Describe(Type<MenuTopBar>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override { ShowBalances(false); }

 private:
  void ShowBalances(bool animated);
};
