#pragma once

#include "Common.h"

namespace GamePurchases {

// Reward is the price of what a rewarded video buys.
enum class CurrencyTypes { Money = 0, Gold = 1, Reward = 3 };
constexpr auto EnumNames(CurrencyTypes) { return std::to_array<EnumName>({{"Money", 0}, {"Gold", 1}, {"Reward", 3}}); }

// Currencies are stored and named by their id: "money", "gold", "reward". Letter case never matters.
class CurrencyTypesUtil {
 public:
  static std::string ToId(CurrencyTypes type);  // an undefined value yields its number
  static bool EqualsId(std::string_view id, CurrencyTypes type);
  static bool TryParseId(std::string_view id, CurrencyTypes& type);
};

struct PriceItem {
  CurrencyTypes Type = CurrencyTypes::Money;
  int Value = 0;

  static void Describe(::Type<PriceItem>& type);
};

}  // namespace GamePurchases
