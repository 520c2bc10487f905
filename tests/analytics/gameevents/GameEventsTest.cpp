/*
 * Sends progression events through the static CommonEvents calls and compares the exact lines that
 * a Recorder collects, which pins names, property order and omitted properties. The fixture puts
 * one adapter with everything switched on behind both the core and the deep interface. The
 * counting test enters a further adapter beside it, so two recorders hear the same calls under
 * different rules.
 */
#include "analytics/gameevents/CommonEvents.h"
#include "analytics/gameevents/GameEventsAnalytics.h"
#include "engine/data/Preferences.h"
#include "tests/analytics/Recorder.h"

namespace {

struct Everything : DeepGameEventsAnalytics {
  using DeepGameEventsAnalytics::DeepGameEventsAnalytics;
  GameEventsMask SupportedEvents() const override { return GameEventsMask::All; }
  bool IgnoreLastNotifiedLevelCompleteValue() const override { return true; }
};

struct ProgressEvents : FamiliesTest {
  void SetUp() override {
    FamiliesTest::SetUp();
    Enter<ICoreProgressionAnalytics, IDeepGameEventsAnalytics>(
        Deep.emplace(Get<IGameEventsAnalyticsService>(), Service));
  }
  // Stands before Deep, so it is destroyed after the adapter that writes to it.
  Recorder Service;
  std::optional<Everything> Deep;
};

TEST_F(ProgressEvents, EachSaysItsOwnPropertiesInOrder) {
  // The blank id does not reach the events: level_id becomes the number, "7", while the stage
  // keeps its given "F".
  const auto level = LevelAnalyticsParams(7, " ").WithTime(80).WithProgress(50);
  const auto stage =
      StageAnalyticsParams(7, "F", 1, 3).WithStageId("s").WithTime(9).WithProgress(5).WithContinue(2).WithResult("won");
  CommonEvents::NotifyGameReady();
  CommonEvents::NotifyLevelStart(level);
  CommonEvents::NotifyStageStart(stage);
  CommonEvents::NotifyStagePrefail(stage);
  CommonEvents::NotifyStageContinue(stage);
  CommonEvents::NotifyStageFinish(stage);
  CommonEvents::SendScreenShow("menu");
  CommonEvents::SendScreenAction("win", "claim", 7);
  // The balance is set only now, so game_start_level goes out without one and the four level
  // events below carry {"gold":4}.
  EconomicsEvents::SetCurrenciesBalance({{"gold", 4}});
  CommonEvents::NotifyLevelPrefail(level);
  CommonEvents::NotifyLevelContinue(level);
  CommonEvents::NotifyLevelCompleted(level, false);
  CommonEvents::NotifyLevelLeave(level);
  const std::string ofStage = R"( {"level_number":7,"level_id":"F","stage_number":1,"stage_count":3,"stage_id":"s")";
  const std::string ofLevel = R"( {"level_number":7,"level_id":"7","time":80,"progress":50,"balance":{"gold":4}})";
  EXPECT_EQ(
      Service.Take(),
      (Lines{"game_ready", R"(game_start_level {"level_number":7,"level_id":"7","progress":50})",
             "game_stage_start" + ofStage + R"(,"time":9})",
             "game_prefail_stage" + ofStage + R"(,"time":9,"progress":5,"continue":2})",
             "game_continue_stage" + ofStage + "}",
             "game_stage_finish" + ofStage + R"(,"result":"won","time":9,"progress":5,"continue":2})",
             R"(screen_show {"screen":"menu"})", R"(screen_action {"screen":"win","action":"claim","level_number":7})",
             "game_prefail_level" + ofLevel, "game_continue_level" + ofLevel, "game_fail_level" + ofLevel,
             "game_leave_level" + ofLevel}));
}

TEST_F(ProgressEvents, ACountingServiceHearsOfEachFifthLevelOnce) {
  Recorder counting("Firebase");
  CoreProgressionAnalytics core(Get<IGameEventsAnalyticsService>(), counting, EventsSequenceLogicSettings(5, 20));
  Enter<ICoreProgressionAnalytics>(core);
  // The counting adapter sends 15 alone: 4 is no multiple of five, and 10 comes after the higher
  // 15, although the stored key ends at 10. The fixture's recorder gets these three and the
  // failure of 11, four lines in all.
  for (int level : {4, 15, 10}) CommonEvents::NotifyLevelCompleted(LevelAnalyticsParams(level), true);
  CommonEvents::NotifyLevelCompleted(LevelAnalyticsParams(11), false);
  EXPECT_EQ(counting.Take(), Lines{R"(game_complete_level {"level_number":15,"level_id":"15"})"});
  EXPECT_EQ(Service.Take().size(), 4u);
  EXPECT_EQ(Preferences::GetInt("CurrentNotifiedLevelCompleteKey", 0), 10);
}

TEST_F(ProgressEvents, WhatComesOutOfOrderOrInConflictIsSentWithAWarning) {
  LogCatcher log;
  CommonEvents::NotifyStageStart({1, "", 1, 3});
  CommonEvents::NotifyStageStart({1, "", 2, 2});
  // Both sides give a time: the event's own 5 is sent, and the custom 9 only causes a warning.
  CommonEvents::NotifyLevelCompleted(LevelAnalyticsParams(1).WithTime(5), true,
                                     CommonEvents::Custom().Set("time", 9, AnalyticsServicesMask::All));
  // Stage 2 was started, but the level has been completed since, so this finish counts as one
  // without a start.
  CommonEvents::NotifyStageFinish({1, "", 2, 1});
  EXPECT_EQ(Service.Take().at(2), R"(game_complete_level {"level_number":1,"level_id":"1","time":5})");
  EXPECT_EQ(log.Count("game_stage_start without prior level start"), 2);
  for (const char* text : {"previous stage is still open", "decreased within level", "previous=3, current=2",
                           "Custom parameter 'time'", "without prior stage start"})
    EXPECT_EQ(log.Count(text), 1) << text;
}

}  // namespace
