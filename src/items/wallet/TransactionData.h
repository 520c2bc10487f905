#pragma once

#include "items/wallet/CurrencyTypes.h"

namespace GamePurchases {

// One change of a balance: what the top bar shows and what is reported.
struct TransactionData {
  enum class TransactionTypes { earn = 0, spend = 1, system = 2 };
  enum class SpendActions { buy = 0, upgrade = 1, unlock_now = 2, open_now = 3 };

  std::string CurrencyType;  // its id
  TransactionTypes TransactionType = TransactionTypes::earn;
  std::string Source;    // where it happened
  std::string Product;   // what was bought
  std::string Action;    // a spend action's name
  int CurrentValue = 0;  // the balance before the change
  int Value = 0;         // the amount

  // The wallet fills in the amounts. An empty source becomes "unknown".
  static TransactionData CreateEarn(std::string_view currencyId, std::string_view source);
  static TransactionData CreateEarn(CurrencyTypes currency, std::string_view source);
  static TransactionData CreateSpend(std::string_view currencyId, std::string_view product, SpendActions action,
                                     std::string_view source);
  static TransactionData CreateSpend(CurrencyTypes currency, std::string_view product, SpendActions action,
                                     std::string_view source);
  static TransactionData CreateSystem(std::string_view currencyId);
  static TransactionData CreateSystem(CurrencyTypes currency);

  static void Describe(Type<TransactionData>& type);
};
constexpr auto EnumNames(TransactionData::TransactionTypes) {
  return std::to_array<EnumName>({{"earn", 0}, {"spend", 1}, {"system", 2}});
}
constexpr auto EnumNames(TransactionData::SpendActions) {
  return std::to_array<EnumName>({{"buy", 0}, {"upgrade", 1}, {"unlock_now", 2}, {"open_now", 3}});
}

}  // namespace GamePurchases
