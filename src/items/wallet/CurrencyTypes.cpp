/*
 * Converts currency types to ids and back through the enum's name table, so an entry added to
 * EnumNames is known to all of these conversions.
 */
#include "items/wallet/CurrencyTypes.h"

#include "items/catalogue/EnumTools.h"

namespace GamePurchases {

std::string CurrencyTypesUtil::ToId(CurrencyTypes type) { return engine::ToLower(NameOf(type)); }

bool CurrencyTypesUtil::EqualsId(std::string_view id, CurrencyTypes type) {
  return engine::EqualsIgnoreCase(id, NameOf(type));
}

bool CurrencyTypesUtil::TryParseId(std::string_view id, CurrencyTypes& type) {
  // The argument only picks the overload, so type may come in unset; without a match it is left
  // alone.
  for (const EnumName& entry : EnumNames(type))
    if (engine::EqualsIgnoreCase(entry.Name, id)) {
      type = CurrencyTypes(entry.Value);
      return true;
    }
  return false;
}

void PriceItem::Describe(::Type<PriceItem>& type) {
  type.Field("Type", &PriceItem::Type);
  type.Field("Value", &PriceItem::Value);
}

}  // namespace GamePurchases
