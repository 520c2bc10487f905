/*
 * Follows a match through start, win, loss, leaving and restart, and checks how teams, goals and
 * navigation points are set up and counted. HearTheGame turns the global level events into words
 * in Heard, so a test can compare the whole sequence, including what must not be raised twice.
 * Open gives a complete match, while OpenAlone takes the settings of the match from the test
 * itself. The tests on teams and goals need no fight and mostly ask the Manager directly.
 */
#include "core/events/GameEvents.h"
#include "missions/level/LevelResult.h"
#include "tests/teammatch/Match.h"

// From its start to its end, and the teams.
struct MatchFlow : MatchTest {
  // To catch "start" this has to be called before Open, since the match starts in there.
  void HearTheGame() {
    Hear(GameEvents::StartLevel, "start");
    Hear(GameEvents::WinLevel, "won");
    Hear(GameEvents::FailLevel, "lost");
    Hear(GameEvents::LeaveLevel, "left");
  }
};

TEST_F(MatchFlow, StartsOnceAndEndsOnce) {
  HearTheGame();
  Open();
  // The match is running already, so a second start must raise no event.
  Manager->StartLevel();
  EXPECT_EQ(Heard, Lines{"start"});
  EXPECT_EQ(Manager->LastResult(), nullptr);
  EXPECT_EQ(LevelManager::Current, Manager.Get());

  Put(Foe, "N1");
  Put(Me, "S1");
  // Waits until Foe may really attack; otherwise the checks after the end would pass even if
  // nothing had stopped him.
  Wait([&] { return Foe->AttackAllowed; });
  Manager->WinLevel();
  // The first result counts: a loss after the win changes neither the events nor LastResult.
  Manager->LoseLevel();
  EXPECT_EQ(Heard, (Lines{"start", "won"}));
  EXPECT_TRUE(Manager->LastResult()->Context.IsWon);
  EXPECT_TRUE(Manager->LastResult()->Rewards.empty());
  EXPECT_FALSE(Foe->AttackAllowed || Foe->CanMove() || Foe->Controlled->Input->Shooting);
  const float health = Health->Health();
  RunFor(3);
  EXPECT_EQ(Health->Health(), health);  // nobody fires at the player any more
}

TEST_F(MatchFlow, ALossIsToldAsSuch) {
  HearTheGame();
  Open();
  Manager->LoseLevel();
  EXPECT_EQ(Heard, (Lines{"start", "lost"}));
  EXPECT_EQ(Manager->LastResult()->Context.Reason, LevelEndReasons::PlayerDead);
}

// What scenes can raise by themselves must not take the HUD from a match that goes on.
TEST_F(MatchFlow, OnlyItsRealEndShowsAResult) {
  Open(
      "",
      R"({ "name": "Hud", "template": "hud/game-canvas", "set": { ":GameCanvas": { "_finalScreenController": "/Results" } } },
              { "name": "Results", "template": "level/results" })");
  Object* controls = Scenes::FindObject("/Hud/*Gameplay");
  // This alone is no end of the match, so the controls must still be there a second later.
  // LoseLevel then takes them away.
  Manager->OnCompleteLevel();
  RunFor(1);
  EXPECT_TRUE(controls->Active());
  Manager->LoseLevel();
  RunFor(3);
  EXPECT_FALSE(controls->Active());
}

TEST_F(MatchFlow, IsLeftForItsMenuAndRestartsItsOwnScene) {
  for (bool leaves : {true, false}) {
    // The words of the first round would otherwise still be there in the second.
    Heard.clear();
    OpenAlone(R"("Mode": "Deathmatch", "SpawnPoints": ["/Alpha/0"])");
    HearTheGame();
    RunFor(0.1f);
    if (leaves) Manager->LeaveLevel();
    else Manager->RestartLevel();
    // Only leaving raises "left"; a restart must not. The test for empty comes first because
    // back() on an empty list is undefined.
    EXPECT_EQ(!Heard.empty() && Heard.back() == "left", leaves);
    EXPECT_TRUE(At<SceneLoaderController>("/Level")->IsLoading());
    EXPECT_EQ(SceneLoaderContext::NextSceneName, leaves ? "PvpMenu" : "Test");
    // The next scene is loading already, and a result that comes now must be ignored.
    Manager->WinLevel();
    EXPECT_FALSE(std::ranges::count(Heard, "won")) << "it runs on until its scene is gone";
  }
}

TEST_F(MatchFlow, SaysWhyTheTeamsDontWork) {
  const std::string fighters =
      R"({ "name": "A", "components": [ { "type": "PVPPlayerController", "Controlled": "/Player" } ] },
                                  { "name": "B", "components": [ { "type": "PVPPlayerController", "Controlled": "/Player" } ] })";
  struct Case {
    std::string Teams, Participants, Error;
  };
  // The first two have only one team with slots, since 0 and -3 both count as none. In the third,
  // 1 + 1 slots face three fighters: A, B and the player's own. In the fourth, A takes the only
  // slot of team 0 and B finds it full. The last prefers team 2 where only 0 and 1 exist.
  for (const Case& each :
       {Case{"[ {}, { \"ParticipantCount\": 0 } ]", "[]", "PVP: configure at least two teams with participant slots."},
        {"[ { \"ParticipantCount\": -3 }, {} ]", "[]", "PVP: configure at least two teams with participant slots."},
        {"[ { \"ParticipantCount\": 1 }, { \"ParticipantCount\": 1 } ]", "[]",
         "PVP: team slots (2) are fewer than scene participants (3)."},
        {"[ { \"ParticipantCount\": 1 }, {} ]",
         R"([ { "Controller": "/A", "PreferredTeamIndex": 0 }, { "Controller": "/B", "PreferredTeamIndex": 0 } ])",
         "PVP: invalid or full preferred team for B."},
        {"[ {}, {} ]", R"([ { "Controller": "/A", "PreferredTeamIndex": 2 } ])",
         "PVP: invalid or full preferred team for A."}}) {
    LogCatcher log;
    OpenAlone(format(R"("Teams": {}, "Participants": {})", each.Teams, each.Participants), fighters);
    RunFor(0.2f);
    EXPECT_TRUE(log.Has(each.Error)) << each.Error;
    // After such an error the match doesn't start, and not even the player's fighter is put into a
    // team.
    EXPECT_EQ(Manager->State(), States::None);
    EXPECT_EQ(Manager->GetCharacterTeam(Me.Get()), -1);
  }
}

TEST_F(MatchFlow, WhoHasNoPreferenceComesWhereThereIsRoom) {
  OpenAlone("");
  std::array<int, 3> picked{};
  // The chance follows the number of free slots: team 0 has 1 of 4, so about 4000 / 4 = 1000
  // picks, and the full team gets none. If -1 came back, at() would throw.
  for (int i = 0; i < 4000; ++i) ++picked.at(size_t(PickTeamWithFreeSlot({1, 0, 3})));
  EXPECT_NEAR(picked[0], 1000, 120);
  EXPECT_EQ(picked[1], 0);
  EXPECT_EQ(PickTeamWithFreeSlot({0, 0}), -1);
}

TEST_F(MatchFlow, TheNearestGoalIsMeasuredOnTheGround) {
  OpenAlone(R"("Targets": ["/High", "/Far", "/Off", "/Twin"])", R"(
      { "name": "High", "at": [3, 50, 0] }, { "name": "Far", "at": [9, 0, 0] }, { "name": "Off", "at": [1, 0, 0], "active": false },
      { "name": "Twin", "at": [-3, 0, 0] })");
  // High is 50 m up, but on the ground both are 3 m away, and the tie goes to the earlier one. Off
  // would be nearer at 1 m, but is inactive. From x = -0.1 below it is 3.1 m against 2.9 m, so
  // Twin wins.
  EXPECT_EQ(Manager->FindNearestTarget({0, 0, 0})->Name, "High");  // as near as its twin, but named first
  EXPECT_EQ(Manager->FindNearestTarget({-0.1f, 0, 0})->Name, "Twin");
  Manager->Targets = {Scenes::FindObject("/Off")};
  EXPECT_EQ(Manager->FindNearestTarget({0, 0, 0}), nullptr);
}

TEST_F(MatchFlow, CollectsItsOwnPointsAndNoRuntimeOnes) {
  Open(
      "",
      R"({ "name": "Stray", "template": "match/crouch-left", "at": [20, 0, 0] }, { "name": "Off", "active": false, "objects": [
               { "name": "Hidden", "template": "match/crouch-left" } ] })");
  Put(Me, "S1");  // gets a copy of a waypoint
  Manager->CollectScenePoints();
  // These are the four S and the four N points; neither Stray, Hidden nor the copy made for the
  // player is among them.
  ASSERT_EQ(Manager->NavigationPoints.size(), 8u);
  EXPECT_EQ(Manager->NavigationPoints[0], Point("S0"));
  Manager->CollectAllSceneWaypoints();
  // Now Stray and Hidden are added, the latter although its parent is inactive. The runtime copy
  // is still left out, or there would be 11.
  EXPECT_EQ(Manager->NavigationPoints.size(), 10u);
}

TEST_F(MatchFlow, CountsWhoIsThereAndWhoLives) {
  Open();
  EXPECT_EQ(Manager->GetTeamMemberCount(1), 2);
  Kill(Rival);
  // The dead remain members of their team; only a destroyed fighter leaves it, as the next lines
  // show.
  EXPECT_EQ(Manager->GetTeamMemberCount(1), 2);
  EXPECT_EQ(Manager->GetAliveTeamMemberCount(1), 1);
  Object::DestroyNow(Rival->Self());
  EXPECT_EQ(Manager->GetTeamMemberCount(1), 1);
  RunFor(0.2f);
  EXPECT_EQ(Manager->Fighters()->size(), 3u);
  // An index outside the teams adds nothing to the text and causes no failure.
  EXPECT_EQ(Manager->GetTeamName(1) + Manager->GetTeamName(2) + Manager->GetTeamName(-1), "Bravo");
}
