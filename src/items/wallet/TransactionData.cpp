/*
 * Builds the records that describe a balance change before its amounts are known: CurrentValue and
 * Value stay 0 here. The overloads that take a CurrencyTypes turn it into its lower-case id and
 * call the string versions, so the defaults are decided in one place.
 */
#include "items/wallet/TransactionData.h"

#include "items/catalogue/EnumTools.h"

namespace GamePurchases {

TransactionData TransactionData::CreateEarn(std::string_view currencyId, std::string_view source) {
  // The values follow the order of the struct's fields: currency, type, source, product, action.
  // Four of them are strings, so reordering those fields would mix them up without a compile
  // error.
  return {std::string(currencyId), TransactionTypes::earn, std::string(source.empty() ? "unknown" : source), "none",
          "none"};
}

TransactionData TransactionData::CreateEarn(CurrencyTypes currency, std::string_view source) {
  return CreateEarn(CurrencyTypesUtil::ToId(currency), source);
}

TransactionData TransactionData::CreateSpend(std::string_view currencyId, std::string_view product, SpendActions action,
                                             std::string_view source) {
  // For example, Money, "Rifle", upgrade and an empty source give "money", spend, "unknown",
  // "Rifle", "upgrade".
  return {std::string(currencyId), TransactionTypes::spend, std::string(source.empty() ? "unknown" : source),
          std::string(product), NameOf(action)};
}

TransactionData TransactionData::CreateSpend(CurrencyTypes currency, std::string_view product, SpendActions action,
                                             std::string_view source) {
  return CreateSpend(CurrencyTypesUtil::ToId(currency), product, action, source);
}

TransactionData TransactionData::CreateSystem(std::string_view currencyId) {
  return {std::string(currencyId), TransactionTypes::system, "system", "system", "system"};
}

TransactionData TransactionData::CreateSystem(CurrencyTypes currency) {
  return CreateSystem(CurrencyTypesUtil::ToId(currency));
}

void TransactionData::Describe(Type<TransactionData>& type) {
  type.Field("CurrencyType", &TransactionData::CurrencyType);
  type.Field("TransactionType", &TransactionData::TransactionType);
  type.Field("Source", &TransactionData::Source);
  type.Field("Product", &TransactionData::Product);
  type.Field("Action", &TransactionData::Action);
  type.Field("CurrentValue", &TransactionData::CurrentValue);
  type.Field("Value", &TransactionData::Value);
}

}  // namespace GamePurchases
