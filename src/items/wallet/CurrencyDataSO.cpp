/*
 * Looks up how a currency is shown by scanning Items for its id in any letter case. Exists and
 * GetCurrencyData both go through TryGetCurrencyData, so the three agree on what counts as found;
 * when two items share an id, the first one wins.
 */
#include "items/wallet/CurrencyDataSO.h"

#include <algorithm>

namespace GamePurchases {

bool CurrencyDataSO::TryGetCurrencyData(std::string_view id, Item& item) const {
  auto found =
      std::find_if(Items.begin(), Items.end(), [&](const Item& each) { return engine::EqualsIgnoreCase(each.Id, id); });
  // An empty id counts as not found even if an authored item has an empty Id.
  bool exists = !id.empty() && found != Items.end();
  // Written on a miss as well, so nothing that the caller had in item survives.
  item = exists ? *found : Item();
  return exists;
}

bool CurrencyDataSO::Exists(std::string_view id) const {
  Item item;
  return TryGetCurrencyData(id, item);
}

CurrencyDataSO::Item CurrencyDataSO::GetCurrencyData(std::string_view id) const {
  Item item;
  TryGetCurrencyData(id, item);
  return item;
}

void CurrencyDataSO::Item::SubItem::Describe(Type<SubItem>& type) {
  type.Field("IconSmall", &SubItem::IconSmall);
  type.Field("IconMid", &SubItem::IconMid);
  type.Field("IcomBig", &SubItem::IcomBig);
  type.Field("CanBuy", &SubItem::CanBuy);
  type.Field("Max", &SubItem::Max);
}

void CurrencyDataSO::Item::Describe(Type<Item>& type) {
  type.Field("Id", &Item::Id);
  type.Field("IconSmall", &Item::IconSmall);
  type.Field("IconMid", &Item::IconMid);
  type.Field("IcomBig", &Item::IcomBig);
  type.Field("CanBuy", &Item::CanBuy);
  type.Field("Max", &Item::Max);
  type.Field("Subs", &Item::Subs);
}

void CurrencyDataSO::Describe(Type<CurrencyDataSO>& type) { type.Field("Items", &CurrencyDataSO::Items); }

}  // namespace GamePurchases
