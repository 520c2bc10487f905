/*
 * Follows the daily missions from the game's notices through progress, completion and claim to the
 * battle pass points, and from one day's set to the next. Dailies adds short helpers to the Season
 * fixture: one reads all progress as a string of digits, others finish a mission or let time pass.
 * The tests then look at the live module, its screen and badge, and the saved data, which must
 * agree after claims, unreadable records, clock jumps and restarts.
 */
#include "core/events/GameEvents.h"
#include "core/time/TimeManager.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/daily/DailyMissionProgressors.h"
#include "progression/daily/DailyMissionViews.h"
#include "progression/daily/DailyMissionsLevelTracker.h"
#include "progression/daily/DailyMissionsScreen.h"
#include "tests/progression/Season.h"

namespace {

constexpr int Day = 86400;

class Dailies : public Season {
 protected:
  // The numbers are joined without a separator, so the text is only clear while each stays below
  // 10.
  static std::string Progress() {  // kills, wins, headshots, grenades, upgrades, videos
    std::string text;
    for (const auto& mission : Daily().GetMissions()) text += std::to_string(mission->Progress());
    return text;
  }
  // 1000 is meant to exceed what any mission requires; AddProgress cuts off the surplus.
  static void Finish(int index) { Daily().AddProgress(Daily().GetMissionByIndex(index)->ProgressKey(), 1000); }
  // Hides the Pass of Season, which is why the battle pass is reached as Season::Pass() in this
  // class.
  static void Pass(double seconds) { Clock::SetUtc(Clock::Utc() + seconds), Frame::Run(); }
  static int Points() { return Season::Pass().ExistsPoints(); }

  const std::string Screen = "/Popups/daily(Clone)/View/Window/Daily", First = Screen + "/List/Rows/row(Clone)/";
};

TEST_F(Dailies, EachCountsItsOwnKindOfNotice) {
  DamageData own, grenade, stray;
  own.SourceTag = "Player";
  grenade.ByGrenade = true;
  // A death counts whoever caused it, and one by grenade counts as a kill too, while a headshot
  // needs the player's tag. The case that disables a progressor stands last because nothing
  // enables it again.
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[&] { GameEvents::RaiseActorDead(stray); }, "100000"},
      {[&] { GameEvents::RaiseActorDead(grenade); }, "100100"},
      {[&] { GameEvents::RaiseActorHeadshotted(own); }, "001000"},
      {[&] { GameEvents::RaiseActorHeadshotted(stray); }, "000000"},
      {GameEvents::RaiseWinLevel, "010000"},
      {GameEvents::RaiseFailLevel, "000000"},
      {GameEvents::RaiseItemUpgraded, "000010"},
      {[] { RewardedVideoController::GlobalRewardedEvent.Raise(); }, "000001"},
      {[] { Scenes::FindFirst<DMProgressor_PlayLevel>()->SetEnabled(false), GameEvents::RaiseWinLevel(); }, "000000"}};
  for (const auto& [notice, progress] : cases) {
    Daily().ResetAllProgress();
    notice();
    EXPECT_EQ(Progress(), progress);
  }
}

TEST_F(Dailies, CompletionIsToldEachTimeThatItIsReached) {
  int told = 0;
  Daily().CompleteMissionEvent.Add(nullptr, [&](std::string) { ++told; });
  const DailyMissionRuntime& kills = *Daily().GetMissionByIndex(0);
  // Progress stays between 0 and Required, even when INT32_MAX is added on top of a full count.
  // Completion is told on the step that reaches Required: not again while full, but once more
  // after dropping one below and returning.
  for (auto [added, progress, times] : {std::tuple{-5, 0, 0},
                                        {INT32_MAX, kills.Required(), 1},
                                        {INT32_MAX, kills.Required(), 1},
                                        {-1, kills.Required() - 1, 1},
                                        {1, kills.Required(), 2}}) {
    Daily().AddProgress("dm_kill", added);
    EXPECT_EQ(std::pair(kills.Progress(), told), std::pair(progress, times));
  }
  // This listener replaces the missions while AddProgress is still telling of the completion. The
  // kills reference isn't used from here on.
  Daily().CompleteMissionEvent.Add(nullptr, [](std::string) { Daily().Refresh(); });  // in the midst of it
  Finish(1);
  EXPECT_EQ(Progress(), "000000");
}

TEST_F(Dailies, ARowIsClaimedOnceAndItsBadgeGoesOut) {
  Touch(Extras + "Daily");
  EXPECT_TRUE(Words(Screen + "/Time").starts_with("RESETS IN 23:59:5"));
  EXPECT_FALSE(Shows(First + "Claim"));
  Finish(0);
  EXPECT_TRUE(Lit("daily_missions"));
  const DailyMissionRuntime& mission = *Daily().GetMissionByIndex(0);
  // Both conditions read saved data: the mission marked as taken, and points equal to exactly one
  // reward.
  ClaimAtOnce(
      First + "Claim",
      [] { return StoredPreferences()["daily_missions_data"].Text().find("\"IsTaken\": true") != std::string::npos; },
      [&] { return OnDisk().BattlePass->ExistsPoints == mission.GetReward(); });
  EXPECT_FALSE(Lit("daily_missions"));
  EXPECT_TRUE(Shows(First + "Taken") && Shows(First + "Track/Full") && !Shows(First + "Track/Bar"));
  EXPECT_EQ(Words(First + "Track/Count"), format("{0}/{0}", mission.Required()));

  ASSERT_EQ(Dialogs(), 2u);
  GoBack(), Rest();
  ASSERT_EQ(Dialogs(), 1u) << "the way back closes the reward, and leaves the list";

  Finish(1);
  // Leaves three groups with the middle one empty. The next day's set takes a mission from each
  // group that has any, so two rows remain.
  Daily().MissionsReferenceCollection->Groups.resize(3);
  Daily().MissionsReferenceCollection->Groups[1].Missions.clear();
  Pass(Day);  // while he looks
  EXPECT_EQ(Part<DailyMissionsScreen>(Screen).ItemViews().size(), 2u);
  // The second mission was finished but not claimed, and its badge must go out with the old set.
  EXPECT_FALSE(Lit("daily_missions") || Shows(First + "Taken"));
}

TEST_F(Dailies, ARecordThatCannotBeReadIsLoggedAndReplaced) {
  // The last record has to start now, or it would be replaced as outdated before its missions were
  // read.
  const std::string now = std::to_string(TimeManager::TimeUtc());
  struct {
    std::string Stored;
    const char *Logs, *Progress;
  } const cases[] = {
      {"{ \"StartTime\": 12", "can't be read", "000000"},
      {"[1]", "can't be read", "000000"},
      {R"({"StartTime":-9223372036854775807})", "Build new daily missions", "000000"},
      {R"({"Version":9,"StartTime":)" + now +
           R"(,"Missions":[{"ReferenceKey":"Newer"},{"ReferenceKey":"Daily_Kill","Progress":4,"Stars":2}]})",
       "Reference for Newer not found", "4"}};
  for (const auto& each : cases) {
    Preferences::SetText("daily_missions_data", each.Stored);
    Daily().Init();
    Frame::Run();
    EXPECT_TRUE(Logged.Has(each.Logs)) << each.Stored;
    EXPECT_EQ(Progress(), each.Progress);
    // Cleared so that the next case can't pass on a message from this one.
    Logged.Messages.clear();
  }
}

TEST_F(Dailies, ThePreviewPutsFirstWhatTheLevelCompleted) {
  const auto& tracker = *Scenes::FindFirst<DailyMissionsLevelTracker>();
  // Finished before the level starts, so it doesn't count as completed during it.
  Finish(4);
  EXPECT_TRUE(tracker.GetCompletedDuringLevel().empty());
  GameEvents::RaiseStartLevel();
  Finish(5), Finish(0);
  Daily().TakeReward(Daily().GetMissionByIndex(0)->Key());
  Daily().AddProgress("dm_headshot", 1);
  std::string order;
  for (Ref mission : tracker.GetMissionsForPreview(99)) order += mission->ProgressKey() + " ";
  // Mission 5 was completed in this level, 4 before it, 2 is under way, 1 and 3 are untouched, and
  // 0 is already claimed and so comes last. Asking for 99 returns just the six there are.
  EXPECT_EQ(order, "dm_watch_ads dm_upgrade dm_headshot dm_playlevel dm_grenade_kill dm_kill ");
  EXPECT_EQ(tracker.GetCompletedDuringLevel().size(), 1u);
  EXPECT_TRUE(tracker.GetMissionsForPreview(0).empty());

  auto* row = Object::Instantiate(Assets::Load<Object>("daily/preview"), At("/Popups"))->Get<DailyMissionItemPreView>();
  row->SetData(0, tracker.GetMissionsForPreview(1).at(0).Get());
  EXPECT_EQ(row->ProgressTextView->Value, "1/1");
}

// He does and claims all that he can on most days, and restarts the game on each. Twice the clock jumps.
TEST_F(Dailies, ThirtyDaysPayEverythingOnce) {
  int earned = 0, sets = 0;
  Daily().RefreshEvent.Add(nullptr, [&] { ++sets; });
  for (int day = 1; day <= 30; ++day) {
    const int before = sets;
    Pass(day == 10 ? 5 * Day : day == 20 ? -2 * Day : Day);
    // Day 19 brought the last set at time T. Day 20 falls on T - 2 days, 21 on T - 1 and 22 on T
    // again, so day 23 is the first with a new set. The leap of five days on day 10 brings one
    // set, not five.
    EXPECT_EQ(sets - before, day < 20 || day > 22) << day;  // a clock that was set back must catch up first
    if (day % 4 == 0) continue;
    for (const auto& mission : Daily().GetMissions()) {
      Daily().AddProgress(mission->ProgressKey(), 1000);
      // After the clock was set back the same claimed set is still there; more progress on it must
      // not earn again.
      if (mission->IsTaken()) continue;
      earned += mission->GetReward();
      Daily().TakeReward(mission->Key());
    }
    // Asks daily for each tier within reach, also those already taken; the purse at the end shows
    // that each paid once.
    for (Ref tier : Season::Pass().Config->Items)
      if (tier->RequiredPoints <= Points())
        Season::Pass().TakeReward(tier->Key, BattlePassModule::RewardIndexs::Free, "test");
    Frame::Run(2);
    for (Object* dialog : At("/Popups")->Children()) Object::Destroy(dialog);

    // Stands in for a restart: pending writes are finished, the file is opened again, and the
    // missions are rebuilt from it.
    Preferences::Finish();
    Preferences::Open(Preferences::Folder());
    Daily().Init();
    ASSERT_EQ(OnDisk().BattlePass->ExistsPoints, earned) << day;
    EXPECT_FALSE(Lit("daily_missions"));
  }
  EXPECT_EQ(Purse(), std::pair(450 + 1800, 40 + 10));  // the free track, as data/items/BALANCE.md has it
}

}  // namespace
