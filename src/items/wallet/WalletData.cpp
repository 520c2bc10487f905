/*
 * Keeps the balances in a flat list that is searched by id in any letter case, so "Gold" and
 * "gold" share one entry. Reading never adds an entry; only Set does.
 */
#include "items/wallet/WalletData.h"

#include <algorithm>

namespace GamePurchases {

namespace {

auto FindEntry(auto& entries, std::string_view id) {
  return std::find_if(entries.begin(), entries.end(),
                      [&](const WalletEntry& entry) { return engine::EqualsIgnoreCase(entry.Id, id); });
}

}  // namespace

bool WalletData::Exists(std::string_view id) const { return FindEntry(Currencies, id) != Currencies.end(); }

int WalletData::Get(std::string_view id) const {
  auto entry = FindEntry(Currencies, id);
  return entry == Currencies.end() ? 0 : entry->Value;
}

void WalletData::Set(std::string_view id, int value) {
  // Set("gold", -5) stores 0. The id is copied before the old entry is replaced, and the entry
  // takes on the spelling of the latest call.
  WalletEntry changed{std::string(id), std::max(value, 0)};
  if (auto entry = FindEntry(Currencies, id); entry != Currencies.end()) *entry = std::move(changed);
  else Currencies.push_back(std::move(changed));
}

void WalletEntry::Describe(Type<WalletEntry>& type) {
  type.Field("Id", &WalletEntry::Id);
  type.Field("Value", &WalletEntry::Value);
}

void WalletData::Describe(Type<WalletData>& type) { type.Field("Currencies", &WalletData::Currencies); }

}  // namespace GamePurchases
