/*
 * Works out from wallet records what a player should have, and checks a save against it. Enter
 * must get the records in the order they happened, because each one carries the balance from
 * before its own change.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "core/save/AppData.h"
#include "items/wallet/TransactionData.h"

// Keeps a new player's books by the transaction records alone.
struct Books {
  explicit Books(std::map<std::string, int> counts) : Counts(std::move(counts)) {}

  std::map<std::string, int64_t> Money{{"money", 500}, {"gold", 10}};
  std::map<std::string, int> Counts;  // of what is bought by the piece
  std::map<std::string, int> Levels;
  std::set<std::string> Owned;

  void Enter(const GamePurchases::TransactionData& record) {
    using Kinds = GamePurchases::TransactionData::TransactionTypes;
    // With 500 in the books, spending 300 must arrive with a CurrentValue of 500 and leaves 200.
    // An unknown currency starts at 0.
    int64_t& balance = Money[record.CurrencyType];
    EXPECT_EQ(record.CurrentValue, balance) << record.Source << " " << record.Product;
    if (record.TransactionType == Kinds::earn) balance += record.Value;
    if (record.TransactionType != Kinds::spend) return;
    balance -= record.Value;
    EXPECT_GE(balance, 0) << record.Product;
    if (record.Action == "upgrade") {
      ++Levels[record.Product];
      return;
    }
    // Things bought by the piece enter Owned at the first purchase and may be paid for again;
    // anything else only once.
    bool isNew = Owned.insert(record.Product).second;
    if (Counts.contains(record.Product)) ++Counts[record.Product];
    else EXPECT_TRUE(isNew) << record.Product << " was paid twice";
  }

  void Compare(const AppData& save) const {
    for (const auto& [id, balance] : Money) EXPECT_EQ(save.Wallet.value().Get(id), balance) << id;
    std::map<std::string, int> counts, levels;
    for (const ItemCountEntry& entry : save.Equipment.value().ItemCounts) counts[entry.ItemKey] = entry.Count;
    for (const ItemState& state : save.ItemsState.value().Items) levels[state.Key] = state.UpgradeLevel;
    // Whole maps are compared, so an entry that the save has and the books lack fails too.
    EXPECT_EQ(counts, Counts);
    EXPECT_EQ(levels, Levels);
    const std::vector<std::string>& owned = save.Purchases.value().Items;
    // As multisets, so an item saved twice doesn't pass for one.
    EXPECT_EQ(std::multiset(owned.begin(), owned.end()), std::multiset(Owned.begin(), Owned.end()));
  }
};
