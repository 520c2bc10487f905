/*
 * Draws loot many times over and holds the results against written figures. Outcomes rolls one
 * entry built from JSON and returns the share of each distinct drop, which the first test compares
 * with a table. The second test rolls the repository's lootboxes and compares their mean worth
 * with a Markdown sheet. Both draw at random, so the tolerances lean on the number of draws.
 */
#include "engine/data/Files.h"
#include "progression/cases/LootboxDataSO.h"
#include "tests/items/Profile.h"
#include "tests/shop/Outfitting.h"

namespace {

constexpr int Draws = 100'000;

// How often each outcome of an entry came, as a share: "A3 B1", or "" when nothing dropped.
std::map<std::string, double> Outcomes(std::string_view json) {
  auto entry = Authored<LootboxItem>(json);
  char name = 'A';
  // Variants get letters in table order and the base variant gets none, so "7 " comes from the
  // base and "C4 " from the third variant.
  for (LootboxItem::RewardVariant& variant : entry.Variants) variant.Reward.ReferenceCustom.Name = name++;
  std::map<std::string, double> shares;
  for (int i = 0; i < Draws; ++i) {
    entry.GenDrop();
    EXPECT_EQ(entry.IsDropped, !entry.DroppedRewards.empty());
    std::string outcome;
    for (const GameRewards::RewardItem& item : entry.DroppedRewards)
      outcome += format("{}{} ", item.GetReward().Name, item.Count);
    shares[outcome] += 1.0 / Draws;
  }
  return shares;
}

TEST(Loot, AnEntryFollowsItsTable) {
  // A chance of 0 still drops once in 100, MaxCount is left out unless it equals MinCount, and
  // weights 30 and 10 give 0.75 and 0.25. With GiveEveryVariant the base count is the number of
  // draws: two even draws give AA, AB, BA and BB a quarter each, and the variant's own count of 9
  // plays no part.
  const std::pair<const char*, std::map<std::string, double>> cases[] = {
      {R"({ "UseDropChance": true, "DropChance": 0, "BaseVariant": { "Count": 7 } })", {{"7 ", 0.01}, {"", 0.99}}},
      {R"({ "UseDropChance": true, "DropChance": 0.395, "BaseVariant": { "Count": 7 } })", {{"7 ", 0.4}, {"", 0.6}}},
      {R"({ "UseDropChance": true, "DropChance": 1, "BaseVariant": { "Count": 7 } })", {{"7 ", 1}}},
      {R"({ "BaseVariant": { "UseRandomCount": true, "MinCount": 2, "MaxCount": 5 } })",
       {{"2 ", 0.333}, {"3 ", 0.333}, {"4 ", 0.333}}},
      {R"({ "Variants": [ { "Probability": 30, "Count": 1 }, { "Probability": 0 },
                          { "Probability": 10, "UseRandomCount": true, "MinCount": 4, "MaxCount": 4 } ] })",
       {{"A1 ", 0.75}, {"C4 ", 0.25}}},
      {R"({ "Variants": [ { "Count": 1 }, { "Count": 2 } ] })", {{"A1 ", 1}}},
      {R"({ "GiveEveryVariant": true, "BaseVariant": { "Count": 2 }, "Variants": [ { "Probability": 1, "Count": 9 }, { "Probability": 1 } ] })",
       {{"A2 ", 0.25}, {"B2 ", 0.25}, {"A1 B1 ", 0.25}, {"B1 A1 ", 0.25}}},
      {R"({ "GiveEveryVariant": true, "Variants": [ { "Probability": 1 } ] })", {{"", 1}}}};
  for (const auto& [json, wanted] : cases) {
    std::map<std::string, double> shares = Outcomes(json);
    // Has to come before the lookups below, because shares[outcome] adds an outcome that never
    // came.
    EXPECT_EQ(shares.size(), wanted.size()) << json;
    for (const auto& [outcome, share] : wanted) EXPECT_NEAR(shares[outcome], share, 0.005) << json << outcome;
  }
}

using RealLoot = Outfitting;

TEST_F(RealLoot, IsWorthWhatTheBalanceSheetSays) {
  const std::string sheet = ReadFile("content/data/items/BALANCE.md");
  for (const LootboxDataSO* kind : ItemsRepository::GetAllFromType<LootboxDataSO>()) {
    constexpr int Rolls = Draws / 5;
    double worth = 0;
    for (int i = 0; i < Rolls; ++i)
      for (const LootboxItem& entry : kind->GenDroppedItems())
        for (const GameRewards::RewardItem& item : entry.DroppedRewards) {
          const GameRewards::RewardData& reward = item.GetReferenceReward();
          const bool gold = reward.CurrencyType == GamePurchases::CurrencyTypes::Gold;
          worth += item.Count *
                   (reward.ItemRef ? reward.ItemRef->ShopData.Price.Value
                    : gold         ? 100
                                   : 1) /
                   double(Rolls);
        }
    const size_t row = sheet.find("| " + kind->Key), end = sheet.find('\n', row);
    ASSERT_NE(row, sheet.npos) << kind->Key;
    // The last "| " before the end of the row opens its final cell, and stod reads the number
    // there.
    EXPECT_NEAR(std::stod(sheet.substr(sheet.rfind("| ", end) + 2)), worth, worth / 50) << kind->Key;
    // With gold at 100 as above, a price of 10 asks for a mean worth of 500 to 1000.
    EXPECT_TRUE(worth <= kind->OpenNowPrice.Value * 100 && worth >= kind->OpenNowPrice.Value * 50) << kind->Key;
  }
}

}  // namespace
