#pragma once

#include "items/wallet/CurrencyTypes.h"

// Lets scenes give the player money.
class CurrencyRewardComponent : public Component {
 public:
  struct Item {
    GamePurchases::CurrencyTypes CurrencyType = GamePurchases::CurrencyTypes::Money;
    int Count = 0;

    static void Describe(Type<Item>& type);
  };
  std::string Placement;  // where it is given, for reports
  std::vector<Item> Items;

  void Earn();

  static void Describe(Type<CurrencyRewardComponent>& type);
};
