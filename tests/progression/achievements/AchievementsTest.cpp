/*
 * Drives AchievementsSystem through its static calls and a trigger component, and checks what it
 * announces, stores and allows to be claimed. The fixture gathers three events into one string, so
 * a comparison covers their order as well as their number. Take empties that string, which lets a
 * test look at the messages of a single step. Stored values are read back from disk after a frame
 * has run.
 */
#include "core/attention/AppNotifications.h"
#include "progression/achievements/AchievementDataSO.h"
#include "progression/achievements/AchievementsHooks.h"
#include "progression/achievements/AchievementsSystem.h"
#include "tests/analytics/Providers.h"
#include "tests/shop/Outfitting.h"

namespace {

class Achievements : public Outfitting {
 protected:
  void SetUp() override {
    Outfitting::SetUp();
    System = AchievementsSystem::Instance;
    auto listen = [this](auto& event, std::string what) {
      event.Add(nullptr, [this, what](AchievementDataSO* it) { Told += format("{} {}; ", what, it->ID); });
    };
    listen(System->UpdateEvent, "update"), listen(System->OpenEvent, "open"), listen(System->RewardEvent, "reward");
  }
  std::string Take() { return std::exchange(Told, ""); }

  Ref<AchievementsSystem> System;
  AchievementDataSO* Ten = Assets::Load<AchievementDataSO>("achievements/headshots-10");
  std::string Told;
};

TEST_F(Achievements, AStatisticRisesOpensWhatWatchesItAndIsStored) {
  const std::string updates = "update Headshots_10; update Headshots_100; ";
  struct Case {
    int Value;
    bool MayFall;
    std::string Told;
    int Stat, Progress;
  };
  // The steps build on each other: 11 crosses the goal of 10 and opens it, 12 opens nothing more,
  // a repeated 12 and a forbidden fall to 3 are silent, and an allowed fall reaches -3. Progress
  // stays between 0 and 10 meanwhile.
  for (const Case& each : {Case{9, false, updates, 9, 9},
                           {11, false, "update Headshots_10; open Headshots_10; update Headshots_100; ", 11, 10},
                           {12, false, updates, 12, 10},
                           {12, false, "", 12, 10},
                           {3, false, "", 12, 10},
                           {-3, true, updates, -3, 0}}) {
    AchievementsSystem::SetStatG("Headshots", each.Value, each.MayFall);
    Frame::Run();
    EXPECT_EQ(Take(), each.Told) << each.Value;
    EXPECT_EQ(OnDisk().Achievements->GetStat("Headshots"), each.Stat);
    EXPECT_EQ(Ten->Progress(), each.Progress);
    // Only the first step lies before the opening; the badge stays lit even after the fall to -3.
    EXPECT_EQ(AppNotifications::Instance->IsActive("Achievements"), each.Value != 9);
  }
  AchievementsSystem::AddStatG("", 5);
  // The sum would pass the largest int, so it stops at 2147483647 instead of wrapping.
  AchievementsSystem::SetStatG("Far", INT32_MAX - 1, false), AchievementsSystem::AddStatG("Far", 5), Frame::Run();
  EXPECT_EQ(ToJson(OnDisk().Achievements.value()),
            R"({"Stats":[{"Key":"Headshots","Value":-3},{"Key":"Far","Value":2147483647}],"Achievements":[]})");
}

TEST_F(Achievements, ARewardIsClaimedOnceReportedAndOutlivesAReset) {
  RunFor(3);
  EXPECT_FALSE(System->CanTakeReward(Ten) || System->CanTakeReward(nullptr));
  AchievementsTrigger& trigger = *Object::Create("Trigger")->Add<AchievementsTrigger>();
  // Ref wins over Key: the 10 go to the statistic that Ten watches.
  trigger.Key = "Other", trigger.Ref = Ten, trigger.DefaultAddValue = 10;
  trigger.AddStat();
  EXPECT_TRUE(System->CanTakeReward(Ten));

  Handed appMetrica{"AppMetrica"};
  Take(), appMetrica.Take();
  AchievementsSystem::SetRewardTakenG(Ten, true), Frame::Run();
  EXPECT_EQ(Take(), "update Headshots_10; reward Headshots_10; ");
  EXPECT_EQ(appMetrica.TakeNames(), Lines{"AchievementReward"});
  EXPECT_TRUE(OnDisk().Achievements->IsRewardTaken("Headshots_10"));
  System->ResetData();
  EXPECT_FALSE(Ten->IsOpened());
  // The reset closes the achievement but keeps the claim, so reaching the goal again brings no
  // second reward.
  trigger.AddStat();
  EXPECT_TRUE(Ten->IsOpened() && !System->CanTakeReward(Ten));
}

}  // namespace
