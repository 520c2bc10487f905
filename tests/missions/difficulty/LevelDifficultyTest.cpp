/*
 * Checks how a config turns two ratios into an entry and a type, and how the recommended damage is
 * worked out backwards from the same sums.
 */
#include <gtest/gtest.h>

#include <cfloat>

#include "missions/difficulty/LevelDifficultyConfigSO.h"
#include "tests/missions/Campaign.h"

TEST(LevelDifficulty, IsRatedByItsHarderSide) {
  using enum LevelDifficultyConfigSO::DifficultyTypes;
  auto* config = Make<LevelDifficultyConfigSO>(R"({ "TargetRiskItRatio": 0.5, "Entries": [
    { "OffenseFrom": 0.1, "DefenseFrom": 0.1 }, { "OffenseFrom": 1, "DefenseFrom": 1.25 }, { "OffenseFrom": 2, "DefenseFrom": 2 } ] })");
  struct Case {
    DifficultyContext Context;
    DifficultyResult Result;
  };
  // First case: 1000 * 0.5 + 400 * 0.25 = 600, so offense is 900 / 600 = 1.5 and reaches entry 1;
  // defense is 250 / 100 = 2.5, reaches entry 2 and decides. Third case: defense 1.125 is the
  // larger number but falls short of 1.25, so offense decides with entry 1.
  for (Case each : {Case{{1000, 400, 0.5f, 0.25f, 100, 250, 900}, {2, Defense, 1.5f, 2.5f}},
                    {{1000, 400, 0.5f, 0.25f, 100, 100, 600}, {1, Offense, 1, 1}},
                    {{1000, 400, 0.5f, 0.25f, 4, 4.5f, 600}, {1, Offense, 1, 1.125f}},
                    {{0, 0, 1, 1, 0, 0, 600}, {2, Offense, FLT_MAX, 0}},
                    {{}, {0, Offense, 0, 0}}}) {
    auto [index, type, offense, defense] = config->GetDifficulty(each.Context);
    auto [wantedIndex, wantedType, wantedOffense, wantedDefense] = each.Result;
    EXPECT_EQ(std::tie(index, type, offense, defense), std::tie(wantedIndex, wantedType, wantedOffense, wantedDefense));
  }
  // 600 / 0.5 = 1200 is wanted and 400 * 0.25 = 100 is there, so 1100 / 0.5 = 2200 remains. With
  // 9000 the 2250 there already exceed 1200, which gives 0, as does a factor of 0.
  EXPECT_EQ(config->GetRecommendedMainDamage(400, 0.5f, 0.25f, 600), 2200);
  EXPECT_EQ(config->GetRecommendedMainDamage(9000, 0.5f, 0.25f, 600), 0);
  EXPECT_EQ(config->GetRecommendedMainDamage(400, 0, 0.25f, 600), 0);
}
