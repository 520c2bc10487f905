/*
 * Checks how match settings get from their stored text through the menu into a match. The tests
 * share one held config in PVPConfigStorage: Load fills it from the text kept under "PVPConfig",
 * the menu's controls change it and store it again, and a match takes its team sizes, grenade
 * permission and roster from it. What a match should find must therefore be set before the match
 * is opened, and Forget drops the config where a test wants none held.
 */
#include "engine/data/Preferences.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Dropdown.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Toggle.h"
#include "teammatch/ui/PVPMenu.h"
#include "tests/engine/ui/UiTest.h"
#include "tests/teammatch/Match.h"

using engine::Preferences;

TEST(MatchSettings, AreReadWhateverTheirStoredTextSays) {
  struct Case {
    const char* Stored;
    bool ThrowGrenades;
    int TeamSize;
    bool Complains = false;
  };
  // Text that is empty, broken off or "null" gives the defaults, no grenades and a team of 1, and
  // a complaint in the log. A key that is merely absent gets its default without one. Numbers are
  // brought into 1 to 100: 2000000000 becomes 100 and -7 becomes 1. The stored enemy in the last
  // case must not count as a roster.
  for (const Case& each : {Case{"", false, 1, true},
                           {"[1, 2", false, 1, true},
                           {"null", false, 1, true},
                           {R"({"ThrowGrenades":true})", true, 1},
                           {R"({"ThrowGrenades":true,"TeamSize":4,"Teammates":[],"Enemies":[]})", true, 4},
                           {R"({"TeamSize":2000000000})", false, 100},
                           {R"({"TeamSize":-7})", false, 1},
                           {R"({"TeamSize":3,"Enemies":[{"Nickname":"Old","Avatar":{"instanceID":12}}]})", false, 3}}) {
    SCOPED_TRACE(each.Stored);
    Preferences::SetText("PVPConfig", each.Stored);
    // Made anew for each case and before Load, so that a complaint is counted for the text that
    // caused it.
    LogCatcher log;
    PVPConfigStorage::Load();
    EXPECT_EQ(PVPConfigStorage::Config()->ThrowGrenades, each.ThrowGrenades);
    EXPECT_EQ(PVPConfigStorage::Config()->TeamSize, each.TeamSize);
    EXPECT_FALSE(PVPConfigStorage::Config()->HasMatchmakingRoster());
    EXPECT_EQ(log.Has("is damaged"), each.Complains);
  }
}

struct OwnMatch : UiTest {
  void SetUp() override {
    UiTest::SetUp();
    // The text closes a list that it hasn't opened and leaves another open, because Open sets it
    // into a larger text. This puts the loader beside the menu's parent, where "/Loader" finds it.
    Open(
        R"({ "name": "Menu", "template": "match/menu/own", "active": true, "set": { ":PVPMenu": { "SceneLoader": "/Loader" } } } ] },
            { "name": "Loader", "components": [ { "type": "SceneLoaderController" } ], "objects": [)");
    Menu = At("Menu")->Get<PVPMenu>();
  }
  // The fallback "nothing" tells settings that were never stored from stored ones.
  static std::string Stored() { return Preferences::GetText("PVPConfig", "nothing"); }

  Ref<PVPMenu> Menu;
};

TEST_F(OwnMatch, TakesEveryNumberThatCanBeATeam) {
  EXPECT_EQ(Menu->TeamSizeField->Value(), "1");
  EXPECT_EQ(Stored(), "nothing");  // showing a setting is no change
  struct Case {
    const char *Typed, *Shown;
    int TeamSize;
  };
  // The cases share one menu, so their order matters: 12 is accepted in the fourth and must
  // survive the three after it. Text that isn't a number, or one too big for an int, stays in the
  // field but leaves the config alone, while 0 and 250 are corrected in both.
  for (const Case& each : {Case{"7", "7", 7},
                           {"0", "1", 1},
                           {"250", "100", 100},
                           {"12", "12", 12},
                           {"", "", 12},
                           {"3 men", "3 men", 12},
                           {"99999999999", "99999999999", 12}}) {
    Menu->TeamSizeField->SetValue(each.Typed);
    EXPECT_EQ(Menu->TeamSizeField->Value(), each.Shown);
    EXPECT_EQ(PVPConfigStorage::Config()->TeamSize, each.TeamSize) << each.Typed;
  }
  Tap("Grenades");
  EXPECT_EQ(Stored(), R"({"ThrowGrenades":true,"TeamSize":12,"Teammates":[],"Enemies":[]})");
  Tap("Fewer");
  EXPECT_EQ(Menu->TeamSizeField->Value(), "10");  // as many as an arena holds
  // The buttons stop at 10 although 100 can be typed: six steps up after two down would otherwise
  // end above it.
  for (int i = 0; i < 2; ++i) Tap("Fewer");
  for (int i = 0; i < 6; ++i) Tap("More");
  EXPECT_EQ(Menu->TeamSizeField->Value(), "10");
  Menu->TeamSizeField->SetValue("11");

  // Shown again, each change still counts once.
  Menu->Self()->SetActive(false);
  Menu->Self()->SetActive(true);
  Frame::Run();
  EXPECT_TRUE(Menu->GrenadesToggle->IsOn());
  // The toggle is on, so one tap has to store false. Were the menu listening twice after being
  // shown again, a second flip could undo the first.
  Tap("Grenades");
  EXPECT_EQ(Stored(), R"({"ThrowGrenades":false,"TeamSize":11,"Teammates":[],"Enemies":[]})");
}

TEST_F(OwnMatch, OpensTheArenaThatWasChosen) {
  Menu->PvpScenes = {"PVP_Scene", "PvpMenu"};
  Menu->SceneNames = {"Yard"};
  // Switching the menu off and on makes it build its options from the lists just changed.
  Menu->Self()->SetActive(false);
  Menu->Self()->SetActive(true);
  EXPECT_EQ(Menu->SceneDropdown->Options[0].Text, "Yard");
  EXPECT_EQ(Menu->SceneDropdown->Options[1].Text, "PvpMenu");  // has no other name
  Menu->SceneDropdown->SetValue(1);
  Tap("Start");
  RunFor(1);
  EXPECT_EQ(Scenes::Active()->Name, "PvpMenu");
}

TEST_F(OwnMatch, AsksForATeamsSizeOnlyWhereThereAreTeams) {
  for (int scene : {0, 2, 1}) {
    Menu->SceneDropdown->SetValue(scene);
    // What to expect follows from the scene's name and not from its place, so the menu's list may
    // be reordered.
    const bool teams = Menu->PvpScenes[size_t(scene)] != "PVP_Deathmatch";
    EXPECT_EQ(Menu->Self()->Find("Card/Size")->Active(), teams) << scene;
    EXPECT_EQ(Menu->Self()->Find("Card/Fighters")->Active(), !teams) << scene;
  }
}

TEST_F(OwnMatch, CantStartWithoutAnArena) {
  Menu->PvpScenes.clear();
  Menu->Self()->SetActive(false);
  Menu->Self()->SetActive(true);
  EXPECT_FALSE(Menu->StartButton->Interactable);
  // Called directly, since the disabled button wouldn't pass a tap on: the method itself has to
  // cope with an empty list.
  Menu->StartSelectedScene();
  EXPECT_FALSE(Menu->SceneLoader->IsLoading());
}

// --- what a match makes of them ---
using MatchSetup = MatchTest;

TEST_F(MatchSetup, FollowsTheSettings) {
  struct Case {
    bool Held;
    int TeamSize;
    int Slots;
  };
  // With no config held, the scene's own 4 slots stay. A held size of 0 still gives 1 slot, and 6
  // gives 6.
  for (const Case& each : {Case{false, 0, 4}, {true, 0, 1}, {true, 1, 1}, {true, 6, 6}}) {
    PVPConfigStorage::Forget();
    if (each.Held) {
      PVPConfigStorage::Load();
      // Written past the limits that Load applies, which is how a 0 can reach the match.
      PVPConfigStorage::Config()->TeamSize = each.TeamSize;
    }
    OpenAlone("");
    RunFor(0.1f);
    for (const PVPmanager::TeamDefinition& team : Manager->Teams) EXPECT_EQ(team.ParticipantCount, each.Slots);
    EXPECT_EQ(Manager->AllowBotGrenadeThrows, !each.Held);  // the scene's own, or the player's
  }
}

TEST_F(MatchSetup, RefusesARosterThatItCantPlace) {
  // Each setup breaks one condition: no bots are spawned, there are no teams, index 2 lies beyond
  // the teams 0 and 1, or there is just one team.
  for (const char* set : {R"("SpawnMissingBots": false)", R"("SpawnMissingBots": true, "Mode": "Deathmatch")",
                          R"("SpawnMissingBots": true, "PlayerTeamIndex": 2)",
                          R"("SpawnMissingBots": true, "Teams": [ { "SpawnPoints": ["/Alpha/0", "/Alpha/1"] } ])"}) {
    LogCatcher log;
    PVPConfigStorage::Load();
    // One blank enemy is enough to make a roster.
    PVPConfigStorage::Config()->Enemies.resize(1);
    OpenAlone(set);
    RunFor(0.1f);
    EXPECT_TRUE(
        log.Has("PVP bot spawning: matchmaking requires two teams with bot spawning enabled and a valid player "
                "team."))
        << set;
    EXPECT_FALSE(Manager->IsInitialized());
  }
  // The config outlives the scene, and its roster would make later matches refuse to start.
  PVPConfigStorage::Forget();
}
