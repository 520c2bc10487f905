#pragma once

#include "items/wallet/CurrencyTypes.h"

namespace GamePurchases {

struct WalletEntry {
  std::string Id;
  int Value = 0;

  static void Describe(Type<WalletEntry>& type);
};

// The saved balances: one entry a currency id, never below 0.
struct WalletData {
  std::vector<WalletEntry> Currencies;

  bool Exists(std::string_view id) const;
  int Get(std::string_view id) const;  // 0 without an entry
  void Set(std::string_view id, int value);

  static void Describe(Type<WalletData>& type);
};

}  // namespace GamePurchases
