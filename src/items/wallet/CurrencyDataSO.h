#pragma once

#include "Common.h"

namespace GamePurchases {

// How the currencies look, by their ids.
class CurrencyDataSO : public DataAsset {
 public:
  struct Item {
    struct SubItem {
      Ref<Texture> IconSmall, IconMid, IcomBig;
      bool CanBuy = false;
      int Max = 0;

      static void Describe(Type<SubItem>& type);
    };
    std::string Id;
    Ref<Texture> IconSmall, IconMid, IcomBig;
    bool CanBuy = false;  // the shop sells it
    int Max = 0;
    std::vector<SubItem> Subs;

    static void Describe(Type<Item>& type);
  };
  std::vector<Item> Items;

  bool TryGetCurrencyData(std::string_view id, Item& item) const;  // false and an empty item when there is none
  bool Exists(std::string_view id) const;
  Item GetCurrencyData(std::string_view id) const;

  static void Describe(Type<CurrencyDataSO>& type);
};

}  // namespace GamePurchases
