/*
 * Checks where a fighter may go next while enemies are about: which points count as forward, left
 * or right for a bot, how he picks among them, and which way the player is led. OpenFight sets up
 * a duel on a nearly empty field for the bots; the tests for the player use Open and clear the
 * field themselves. They move points, switch them on or off, and read the name of the chosen one
 * through CombatMove or WayOut, where "none" means that nothing suited.
 */
#include <map>

#include "engine/physics/Collider.h"
#include "tests/teammatch/Match.h"

// Moves during a fight. Friend looks north at Foe, 12 m ahead.
struct MatchMovement : MatchTest {
  void OpenFight(std::string_view set = "", std::string_view more = "") {
    Open(set, more);
    Move("S1", {0, 0, -6}, 0);
    Move("N1", {0, 0, 6}, 180);
    Rival->Self()->SetActive(false);
    // Only S0 stays free besides the two points that are taken, so an answer depends on it alone.
    for (const char* point : {"S2", "S3", "N0", "N2", "N3"}) Point(point)->SetEnabled(false);
    Put(Foe, "N1");
    Put(Friend, "S1");
    // The moves under test belong to a fight, so the fight has to be on before a test asks for
    // one.
    Wait([&] { return Friend->AttackAllowed; });
  }
};

TEST_F(MatchMovement, GoAheadOrAsideButNeverOutOfTheFight) {
  OpenFight();
  struct Case {
    Vec3 Point;
    float Turn;
    PVPmanager::NavigationSide To;
    bool Found;
  };
  // Friend stands at z = -6 and looks along +z. The cone is 30 degrees: 1.7 m aside on 3 m ahead
  // is 29.5 degrees, 1.8 m is 31. The same holds for side steps, where 1.7 m back on 3 m aside
  // still passes and 1.8 m doesn't. The point at z = 2 is 4 m from Foe, and a way of more than 10
  // m is refused.
  for (const Case& each : {Case{{0, 0, -3.9f}, 0, Side::Forward, true},
                           {{0, 0, -4.1f}, 0, Side::Forward, false},  // within 2 m Friend stands already
                           {{1.7f, 0, -3}, 0, Side::Forward, true},
                           {{1.8f, 0, -3}, 0, Side::Forward, false},  // more than 30 degrees aside
                           {{0, 0, 2}, 0, Side::Forward, false},      // too near to the enemy
                           {{0, 0, -3}, 180, Side::Forward, false},   // looks away from Foe
                           {{3, 0, -6}, 0, Side::Right, true},
                           {{3, 0, -6}, 0, Side::Left, false},
                           {{-3, 0, -7.7f}, 0, Side::Left, true},
                           {{-3, 0, -7.8f}, 0, Side::Left, false},
                           {{10.1f, 0, -6}, 0, Side::Right, false}}) {  // too far
    Move("S0", each.Point, each.Turn);
    EXPECT_EQ(CombatMove(Friend, Foe, each.To) == "S0", each.Found)
        << each.Point.x << ' ' << each.Point.z << ' ' << int(each.To);
  }
  Move("S0", {3, 0, -6}, 0);
  // S0 lies 3 m to the side, just short of the new minimum.
  Manager->MinimumSideOffset = 3.1f;
  EXPECT_EQ(CombatMove(Friend, Foe, Side::Right), "none");
  Manager->MinimumSideOffset = 0.5f;
  EXPECT_EQ(CombatMove(Friend, Rival, Side::Right), "none");  // whom Friend doesn't fight
  // A shelter that doesn't block damage may still be chosen; one of type Empty may not.
  Point("S0")->Waypoint->ChildShelter->BlockDamage = false;
  EXPECT_EQ(CombatMove(Friend, Foe, Side::Right), "S0");
  Point("S0")->Waypoint->ChildShelter->Type = Shelter::ShelterType::Empty;
  EXPECT_EQ(CombatMove(Friend, Foe, Side::Right), "none");
}

// One of three by chance, each as often; forwards while the others raise the flag.
TEST_F(MatchMovement, ABotPicksAnyOfHisWays) {
  OpenFight(R"("FlagCaptureZone": "/Flag")",
            R"({ "name": "Flag", "layer": "IgnoreRaycast", "at": [0, 0, 6], "components": [
                  { "type": "BoxCollider", "Center": [0, 1, 0], "Size": [3, 2, 3] }, { "type": "Rigidbody" },
                  { "type": "PVPFlagCaptureZone", "PointsPerSecond": 0.1 } ] })");
  // One point for each way: S0 to the left, S2 to the right, S3 ahead.
  Move("S0", {-3, 0, -6}, 0);
  Move("S2", {3, 0, -6}, 0);
  Move("S3", {0, 0, -3}, 0);
  Point("S2")->SetEnabled(true);
  Point("S3")->SetEnabled(true);
  auto draw = [&] {
    std::string picked;
    Manager->Places->RequestBotCombatMovement(
        Friend.Get(), Foe.Get(),
        [&](bool found, const PVPNavigationResult& result) { picked = found ? NameOf(result) : "nowhere"; });
    Wait([&] { return !picked.empty(); });
    return picked;
  };
  // No pause between the searches, so that the many draws below take little time.
  Manager->CalculationInterval = 0;
  // Both go on shooting during the draws, and so much health keeps them alive until the test
  // itself ends the fight.
  Friend->Controlled->Get<HumanoidBotHealth>()->SetInitialHealth(1e6f);
  Foe->Controlled->Get<HumanoidBotHealth>()->SetInitialHealth(1e6f);
  std::map<std::string, int> picks;
  // Each way should come up 90 / 3 = 30 times. The margin of 15 is over three standard deviations,
  // so chance alone seldom fails the test.
  for (int i = 0; i < 90; ++i) ++picks[draw()];
  for (const char* point : {"S0", "S2", "S3"}) EXPECT_NEAR(picks[point], 30, 15) << point;

  Manager->PushForward = true;
  ASSERT_TRUE(Manager->Places->ShouldBotPushForward(Friend.Get()));
  for (int i = 0; i < 8; ++i) EXPECT_EQ(draw(), "S3");

  // Whoever has lost the enemy meanwhile stays.
  std::string answer;
  Manager->Places->RequestBotCombatMovement(
      Friend.Get(), Foe.Get(), [&](bool found, const PVPNavigationResult&) { answer = found ? "goes" : "stays"; });
  // Foe dies between the question and its answer, so the answer has to look at the fight as it is
  // then. The blow exceeds the million points of health given above.
  Kill(Foe, Blow(1e7f));
  Wait([&] { return !answer.empty(); });
  EXPECT_EQ(answer, "stays");
}

TEST_F(MatchMovement, NeverLeadThePlayerRightBesideAnotherEnemy) {
  Open();
  Put(Foe, "N1");
  Put(Rival, "S3");
  Put(Me, "S1");
  // S1, S3 and N1 are taken by the fighters themselves.
  for (std::string_view other : {"S0", "N0", "N2", "N3"}) Point(other)->SetEnabled(false);
  EXPECT_EQ(WayOut(Foe), "none");  // only S2 is free, four metres from the rival
  Point("S0")->SetEnabled(true);
  EXPECT_EQ(WayOut(Foe), "S0");
}

TEST_F(MatchMovement, LeadThePlayerAwayFromHisGoalOnlyForWantOfABetterPlaceAndOfEnemies) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Move("S0", {-2, 0, -9}, 0);  // the nearest
  for (std::string_view other : {"S3", "N0", "N1", "N2", "N3"}) Point(other)->SetEnabled(false);
  Put(Me, "S1");
  HoldFire();
  // The round with enemies has to come first, because the second one kills them.
  for (bool fights : {true, false}) {
    for (Ref<PVPPlayerController> enemy : {Foe, Rival})
      if (!fights) Kill(enemy);
    Point("S2")->SetEnabled(true);
    EXPECT_EQ(WayOut(fights ? Foe : nullptr), "S2");
    Point("S2")->SetEnabled(false);
    // S0 lies farther from the goal than the player does. He is sent there only when S2 is closed
    // and no enemy is left; during a fight he rather gets no answer.
    EXPECT_EQ(WayOut(fights ? Foe : nullptr), fights ? "none" : "S0");
  }
}

TEST_F(MatchMovement, LeadThePlayerStraightToTheFlagWhenNothingElseLeadsOn) {
  Open(R"("FlagCaptureZone": "/Flag")", R"({ "name": "Flag", "layer": "IgnoreRaycast", "at": [0, 0, 4], "components": [
         { "type": "BoxCollider", "Size": [3, 4, 3] }, { "type": "Rigidbody" }, { "type": "PVPFlagCaptureZone" } ] })");
  Manager->Targets = {Scenes::FindObject("/Flag")};
  // N0 lies right in the zone, on the straight line from the player to the goal.
  Move("N0", {0, 0, 4}, 0);
  Move("N3", {0, 0, 14}, 180);
  for (std::string_view other : {"S2", "S3", "N1", "N2"}) Point(other)->SetEnabled(false);
  Put(Foe, "N3");
  Put(Me, "S1");
  HoldFire();
  EXPECT_EQ(WayOut(Foe), "N0") << "S0 is nearer, but lies aside";
  // N0 is still inside the zone, which reaches from z = 2.5 to 5.5, but now past its middle and
  // facing back, so the point aside is preferred.
  Move("N0", {0, 0, 5.2f}, 180);
  EXPECT_EQ(WayOut(Foe), "S0") << "beyond the flag he would turn his back to whoever comes there";
}

TEST_F(MatchMovement, LeadThePlayerWhereNoAttackerIsBehindHim) {
  Open();
  Move("N3", {11, 0, -9.5f}, -60);
  Move("S0", {-6, 0, -13}, 0);
  Put(Foe, "N1");
  Put(Rival, "N3");
  Put(Me, "S1");
  for (std::string_view other : {"S3", "N0", "N2"}) Point(other)->SetEnabled(false);
  HoldFire();
  Me->AssignCombatTarget(Foe.Get());
  EXPECT_EQ(WayOut(Foe), "S2");
  // Rival stood there before, but only now that he aims at the player does he count as an
  // attacker, and S2 would leave the player's back open to him.
  Rival->AssignCombatTarget(Me.Get());
  EXPECT_EQ(WayOut(Foe), "S0");
  Point("S0")->SetEnabled(false);
  // This is a preference, not a ban: with S0 closed, S2 is taken in spite of Rival.
  EXPECT_EQ(WayOut(Foe), "S2");
}
