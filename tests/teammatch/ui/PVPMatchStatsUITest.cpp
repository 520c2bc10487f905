/*
 * Sets kills and deaths directly in the manager's statistics and checks what the boards make of
 * them: the panel during the wait for a respawn, the standing in a free-for-all and the board
 * after the end. The last test calls the comparison itself, without going through the panel.
 */
#include "core/events/GameEvents.h"
#include "teammatch/ui/PVPMatchStatsUI.h"
#include "tests/teammatch/ui/MatchHud.h"

TEST_F(MatchHud, TheScoresAreThereWhileHeWaits) {
  Open();
  Manager->Deaths->GetOrCreateMatchStats(Friend.Get())->Kills = 2;
  Foe->Self()->Name = "<b>Foe</b>";
  RunFor(0.2f);
  EXPECT_FALSE(In("*Panel")->Active());
  Health->DamageOutOfShelter = true;
  Kill(Me, Blow(9999, DamageTypes::RifleLight));
  // Reports Foe's weapon as the one that hit; the rows below credit him with one kill.
  GameEvents::RaiseWeaponHitWithDamage(Foe->Controlled->EquipController->SelectedWeapon(), "", DamageData());
  RunFor(0.1f);
  EXPECT_TRUE(In("*Panel")->Active());
  EXPECT_EQ(TextOf("*Panel/Timer"), "RESPAWN IN 3");
  std::string rows;
  for (Object* row : In("*Panel/Rows")->Children()) {
    rows += format("{} {} {}, ", row->Find("Name")->Get<Text>()->Value, row->Find("Kills")->Get<Text>()->Value,
                   row->Find("Deaths")->Get<Text>()->Value);
    EXPECT_FALSE(row->Find("Name")->Get<Text>()->Rich);
  }
  // His own team comes first, and within each team the one with more kills.
  EXPECT_EQ(rows, "Friend 2 0, Player 0 1, <b>Foe</b> 1 0, Rival 0 0, ");
  Wait([&] { return Health->IsAlive(); });
  RunFor(0.1f);
  EXPECT_FALSE(In("*Panel")->Active());
}

TEST_F(MatchHud, HeSeesHowTheMatchEndedAndInAFreeForAllHisPlace) {
  Open(
      R"("Mode": "Deathmatch", "SpawnPoints": ["/Alpha/0", "/Alpha/1", "/Bravo/0", "/Bravo/1"])",
      R"({ "name": "End", "components": [ { "type": "Canvas" } ], "objects": [ { "name": "Board", "template": "match/board" } ] })");
  EXPECT_EQ(TextOf("*Standing"), "PLACE 1 OF 4");  // as everybody is
  Manager->Deaths->GetOrCreateMatchStats(Foe.Get())->Kills = 2;
  Kill(Rival);
  RunFor(0.1f);
  // Equal scores share a place: only Foe, with 2 kills, is ahead of him.
  EXPECT_EQ(TextOf("*Standing"), "PLACE 2 OF 4");  // and so is Friend
  const Object* board = Scenes::FindObject("/End/Board/Panel");
  EXPECT_FALSE(board->Active());
  Manager->WinLevel();
  RunFor(0.1f);
  EXPECT_TRUE(board->Active());
  EXPECT_EQ(board->Find("Rows")->Children().size(), 4u);
}

TEST_F(MatchHud, TheBetterStandAboveInTheirTeam) {
  Open();
  struct Score {
    int Kills, Deaths;
  };
  struct Case {
    Score Foe, Rival;
    int Above;  // below 0: the foe is
  };
  // More kills win even with more deaths (2/5 over 1/0), then fewer deaths do; a full tie still
  // needs a fixed order, here Foe first.
  for (const Case& each : {Case{{1, 0}, {2, 5}, 1}, {{2, 1}, {2, 3}, -1}, {{2, 1}, {2, 1}, -1}}) {
    for (auto [fighter, score] : {std::pair(Foe, each.Foe), {Rival, each.Rival}}) {
      Manager->Deaths->GetOrCreateMatchStats(fighter.Get())->Kills = score.Kills;
      Manager->Deaths->GetOrCreateMatchStats(fighter.Get())->Deaths = score.Deaths;
    }
    EXPECT_GT(PVPMatchStatsUI::ComparePlayers(Foe.Get(), Rival.Get(), 0) * each.Above, 0);
    // The last argument is the team listed first, so changing it from 0 to 1 turns the result
    // round whatever the scores are.
    EXPECT_LT(PVPMatchStatsUI::ComparePlayers(Me.Get(), Foe.Get(), 0), 0);
    EXPECT_GT(PVPMatchStatsUI::ComparePlayers(Me.Get(), Foe.Get(), 1), 0);
  }
}
