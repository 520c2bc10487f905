/*
 * Takes a level manager through starting, ending, restarting, completing and leaving a level, and
 * checks that calls which come too early, too late or twice change nothing. SetUp selects the
 * first level of the main mission and opens a small scene with the manager, its timer, fader,
 * rewards and one bot. Selection and progress live in MissionContext and LocationsService, outside
 * the scene, so a test can call Open again and go on with a new manager. Outcomes are read from
 * the manager, from events, from the log and from the name of the scene requested next.
 */
#include <gtest/gtest.h>

#include "characters/humanoid/Humanoid.h"
#include "core/events/GameEvents.h"
#include "enemies/common/BotBase.h"
#include "engine/ui/Canvas.h"
#include "missions/level/LevelInitializer.h"
#include "missions/level/LevelResult.h"
#include "missions/level/SingleLevelManager.h"
#include "missions/loading/SceneLoaderController.h"
#include "progression/levelend/DynamicRewardModules.h"
#include "tests/missions/Campaign.h"

namespace {

// Stands in for an enemy and keeps the third factor of ApplyDifficulty. A Damage of 1 means that
// the factor was 1 or that nothing was applied.
struct NotingBot : BotBase {
  void ApplyDifficulty(float, float, float damage) override { Damage = damage; }
  bool IsComplete() const override { return false; }
  static void Describe(Type<NotingBot>& type) { type.Base<BotBase>(); }

  float Damage = 1;
};

class Level : public testing::Test {
 protected:
  void SetUp() override {
    // The scene names NotingBot as text, so the type has to be registered before Open reads it.
    Types::Add<NotingBot>();
    MissionContext::Select(Missions.First, Missions.Main, Missions.Main->Levels[0].Get());
    Open();
  }
  void Open() {
    // Pay carries two reward modules and is listed twice; a win is expected to give two rewards,
    // 10 and 2, not four.
    Scenes::Open(R"({ "objects": [
      { "name": "Level", "components": [ { "type": "Stopwatch" }, { "type": "SceneLoaderController" }, { "type": "LevelInitializer" },
        { "type": "SingleLevelManager", "LevelTimer": ".", "Loader": ".", "Fader": "/Fader", "InitialRewardModules": ["/Pay", "/Pay"] } ] },
      { "name": "Fader", "active": false, "components": [ { "type": "CanvasGroup" }, { "type": "CanvasGroupFader", "Target": "." } ] },
      { "name": "Pay", "components": [ { "type": "DynamicRewardModule_Kills", "Item": "items/rewards/experience" },
        { "type": "DynamicRewardModule_Manual", "RewardItems": [ { "Reference": "items/rewards/gold", "Count": 2 } ] } ] },
      { "name": "Bot", "active": false, "components": [ { "type": "NotingBot" } ] } ] })");
    Manager = SingleLevelManager::Instance();
  }
  template <class Call>
  static std::string ErrorOf(Call call) try {
    // The comma drops whatever the call returns, so it also takes calls without a value. An empty
    // string means that nothing was thrown.
    return call(), "";
  } catch (const std::exception& error) {
    return error.what();
  }

  Campaign Missions;
  SingleLevelManager* Manager = nullptr;
};

TEST_F(Level, ThereIsOneManagerAndItSaysWhatItLacks) {
  LogCatcher log;
  // The second manager complains as it is added and is destroyed at once; neither step may take
  // Current away from the first.
  Object::DestroyNow(Object::Create("Second")->Add<SingleLevelManager>()->Self());
  EXPECT_TRUE(log.Has("Only one level manager can be active."));
  EXPECT_EQ(LevelManager::Current, Manager);
  int initialized = 0;
  LevelManager::InitializedEvent.Add(nullptr, [&](LevelManager*) { ++initialized; });
  // Initialization finishes by itself within these frames, which is why the call by hand below
  // must throw and the event must have come once.
  Frame::Run(2);
  EXPECT_EQ(ErrorOf([&] { Manager->CompleteInitialization(); }), "Level manager is already initialized.");
  EXPECT_EQ(initialized, 1);
  EXPECT_EQ(ErrorOf([&] { Manager->GetPlayer<Humanoid>(); }), "Level manager player is not assigned.");
  Manager->Player = Object::Create("Player")->Add<Humanoid>();
  EXPECT_EQ(ErrorOf([&] { Manager->GetPlayer<SceneLoaderView>(); }),
            "Player component SceneLoaderView is not assigned.");
  // Opening another scene has to clear both static pointers, or they would point to a destroyed
  // manager.
  Scenes::Open("{}");
  EXPECT_FALSE(LevelManager::Current || SingleLevelManager::Instance());
}

TEST_F(Level, IsHiddenUntilItIsStartedAndTimedUntilItEnds) {
  Object* fader = Scenes::FindObject("/Fader");
  // Before the start an end is ignored: the state stays None and the fader stays opaque.
  Manager->LevelEnd(true);  // too early
  RunFor(2);
  EXPECT_TRUE(fader->Active() && fader->Get<CanvasGroup>()->Alpha == 1);
  EXPECT_EQ(Manager->State(), LevelManager::States::None);
  Manager->Get<LevelInitializer>()->StartLevel(nullptr);
  RunFor(1);
  // The second start must not reset the timer, nor may the second after the end be counted: either
  // mistake would make the time 0 or 2 instead of 1.
  Manager->StartLevel();
  Manager->LevelEnd(true);
  RunFor(1);
  EXPECT_FALSE(fader->Active());
  EXPECT_NEAR(Manager->LevelTime(), 1, 0.05f);
}

TEST_F(Level, EndsOnceWithItsResultReadyAndSaved) {
  std::string told;
  // Reads the result from inside the event, so it must be complete, and the loss or win stored,
  // before listeners are called. It then asks for the opposite outcome, which must be ignored.
  auto listener = [&] {
    const LevelResult& result = *Manager->LastResult();
    told += format("{} {} lost:{}", int(result.Context.Reason), result.Level->SceneName,
                   LocationsService::GetPreviousLevelDefeated());
    for (const auto& reward : result.Rewards) told += format(" {}", reward.Count);
    Manager->LevelEnd(!result.Context.IsWon);
  };
  GameEvents::WinLevel.Add(nullptr, [&] { told += "won ", listener(); });
  GameEvents::FailLevel.Add(nullptr, listener);
  for (auto [won, wanted] : {std::pair{false, "20 Main1 lost:true 10"}, {true, "won 10 Main1 lost:false 10 2"}}) {
    LogCatcher log;
    // A manager ends once, so both rounds need a new one; the listeners stay, as the events don't
    // belong to the scene.
    Open();
    Manager->StartLevel();
    GameEvents::RaiseActorDead({});
    Manager->LevelEnd(won);
    Manager->LevelEnd(true);
    EXPECT_EQ(std::exchange(told, {}), wanted);
    // LevelEnd is called twice too often, in the listener and after it, but the complaint is
    // expected exactly once.
    EXPECT_EQ(log.Count("Please, stop calling end"), 1);
  }
}

TEST_F(Level, IsHarderOnlyOnTheFirstPassAndNotAfterALoss) {
  struct Case {
    bool Enabled, Lost;
    int Wins;
    float Damage;
  };
  // The first case meets all conditions and gives 1.15. The others each spoil one: the modifiers
  // are off, the level before was lost, or there are 3 wins instead of 2.
  for (Case each : {Case{true, false, 2, 1.15f}, {false, false, 0, 1}, {true, true, 0, 1}, {true, false, 3, 1}}) {
    MissionContext::Level->DifficultyModifiers.Enabled = each.Enabled;
    LocationsService::SetPreviousLevelDefeated(each.Lost);
    Missions.Win(Missions.Main, each.Wins);
    Open();
    Manager->StartLevel();
    // The bot is switched off in the scene; true lets the search find it all the same.
    EXPECT_EQ(Scenes::FindFirst<NotingBot>(true)->Damage, each.Damage);
  }
}

TEST_F(Level, ItsCompletionCountsOnceAndLeadsToTheNextWhileTheMenuIsLocked) {
  std::vector<int> told;
  SingleLevelManager::ApplyCompleteLevelEvent.Add(nullptr, [&](int level) { told.push_back(level); });
  Manager->ApplyLevelCompletion();
  // Repeated on purpose: the event must come once, and the global index must go from 1 to 2, not
  // to 3.
  Manager->ApplyLevelCompletion();
  EXPECT_EQ(told, std::vector{1});
  EXPECT_EQ(LocationsService::GetGlobalLevelIndex(), 2);
  Manager->ExitCompletedLevel();
  EXPECT_EQ(SceneLoaderContext::NextSceneName, "Main2");
  EXPECT_EQ(Manager->CurrentLevel()->SceneName, "Main2");
}

TEST_F(Level, ALateCompletionGoesToItsOwnMissionWhateverIsPlayedByThen) {
  // The function has to remember the mission of this moment. Looking it up when called would
  // credit Side, which is selected by then.
  const std::function<void()> complete = Manager->LateCompletion();
  MissionContext::Select(Missions.First, Missions.Side, nullptr);
  complete();
  EXPECT_EQ(LocationsService::GetMissionLevelCounter(Missions.Main), 1);
  EXPECT_EQ(LocationsService::GetMissionLevelCounter(Missions.Side), 0);
}

TEST_F(Level, WhoLeavesWhileItRestartsStillPlaysThatLevel) {
  Manager->StartLevel();
  Manager->RestartLevel();
  // The restart was asked for first and wins: Main1 is loaded, not the menu. The level must also
  // stay selected, or the result after the reopening would have none.
  Manager->LeaveLevel();
  EXPECT_EQ(SceneLoaderContext::NextSceneName, "Main1");
  Open();
  Manager->StartLevel();
  Manager->LevelEnd(true);
  EXPECT_TRUE(Manager->LastResult()->Level);
}

TEST_F(Level, WhoHasLeftItNeitherWinsNorLosesIt) {
  Manager->StartLevel();
  Manager->LeaveLevel();
  // Leaving closes the level for any outcome, so this win leaves no result behind.
  Manager->LevelEnd(true);
  EXPECT_FALSE(Manager->LastResult());
}

TEST_F(Level, WithoutAMissionItRestartsItsSceneAndLeavesToTheMenu) {
  MissionContext::Select(nullptr, nullptr, nullptr);
  LogCatcher log;
  Manager->ApplyLevelCompletion();
  EXPECT_TRUE(log.Has("Mission not selected"));
  EXPECT_EQ(LocationsService::GetGlobalLevelIndex(), 1);
  // With no level to name a scene, the restart takes the one that is open, here "Test".
  Manager->RestartLevel();
  EXPECT_EQ(SceneLoaderContext::NextSceneName, "Test");
  Open();
  MissionContext::Mission = Missions.Last->Missions[0].Mission;  // one without levels is as good as none
  Manager->ExitCompletedLevel();
  EXPECT_EQ(SceneLoaderContext::NextSceneName, "MainMenu");
}

}  // namespace
