#include <map>

#include "engine/physics/Collider.h"
#include "tests/teammatch/Match.h"

// Moves during a fight. Friend looks north at Foe, 12 m ahead of him.
struct MatchMovement : MatchTest {
  void OpenFight(std::string_view set = "", std::string_view more = "") {
    Open(set, more);
    Move("S1", {0, 0, -6}, 0);
    Move("N1", {0, 0, 6}, 180);
    Rival->Self()->SetActive(false);
    for (const char* point : {"S2", "S3", "N0", "N2", "N3"}) Point(point)->SetEnabled(false);
    Put(Foe, "N1");
    Put(Friend, "S1");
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
  for (const Case& each : {Case{{0, 0, -3.9f}, 0, Side::Forward, true},
                           {{0, 0, -4.1f}, 0, Side::Forward, false},  // within 2 m he stands already
                           {{1.7f, 0, -3}, 0, Side::Forward, true},
                           {{1.8f, 0, -3}, 0, Side::Forward, false},  // more than 30 degrees aside
                           {{0, 0, 2}, 0, Side::Forward, false},      // too near to the enemy
                           {{0, 0, -3}, 180, Side::Forward, false},   // looks away from him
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
  Manager->MinimumSideOffset = 3.1f;
  EXPECT_EQ(CombatMove(Friend, Foe, Side::Right), "none");
  Manager->MinimumSideOffset = 0.5f;
  EXPECT_EQ(CombatMove(Friend, Rival, Side::Right), "none");  // whom he doesn't fight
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
  Manager->CalculationInterval = 0;
  Friend->Controlled->Get<HumanoidBotHealth>()->SetInitialHealth(1e6f);
  Foe->Controlled->Get<HumanoidBotHealth>()->SetInitialHealth(1e6f);
  std::map<std::string, int> picks;
  for (int i = 0; i < 90; ++i) ++picks[draw()];
  for (const char* point : {"S0", "S2", "S3"}) EXPECT_NEAR(picks[point], 30, 15) << point;

  Manager->PushForward = true;
  ASSERT_TRUE(Manager->Places->ShouldBotPushForward(Friend.Get()));
  for (int i = 0; i < 8; ++i) EXPECT_EQ(draw(), "S3");

  // Whoever has lost his enemy meanwhile stays.
  std::string answer;
  Manager->Places->RequestBotCombatMovement(
      Friend.Get(), Foe.Get(), [&](bool found, const PVPNavigationResult&) { answer = found ? "goes" : "stays"; });
  Kill(Foe, Blow(1e7f));
  Wait([&] { return !answer.empty(); });
  EXPECT_EQ(answer, "stays");
}

TEST_F(MatchMovement, NeverLeadThePlayerRightBesideAnotherEnemy) {
  Open();
  Put(Foe, "N1");
  Put(Rival, "S3");
  Put(Me, "S1");
  for (std::string_view other : {"S0", "N0", "N2", "N3"}) Point(other)->SetEnabled(false);
  auto goOn = [&] {
    Wait([&] { return Me->AttackAllowed; });
    Me->ChangeCover();
    RunFor(0.3f);
    return NameOf(Me->CurrentNavigation);
  };
  EXPECT_EQ(goOn(), "S1");  // only S2 is free, four metres from the rival
  Point("S0")->SetEnabled(true);
  EXPECT_EQ(goOn(), "S0");
}

TEST_F(MatchMovement, LeadThePlayerAwayFromHisGoalOnlyForWantOfABetterPlaceAndOfEnemies) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Move("S0", {-2, 0, -9}, 0);  // the nearest
  for (std::string_view other : {"S3", "N0", "N1", "N2", "N3"}) Point(other)->SetEnabled(false);
  Put(Me, "S1");
  HoldFire();
  for (bool fights : {true, false}) {
    for (Ref<PVPPlayerController> enemy : {Foe, Rival})
      if (!fights) Kill(enemy);
    Point("S2")->SetEnabled(true);
    EXPECT_EQ(WayOut(fights ? Foe : nullptr), "S2");
    Point("S2")->SetEnabled(false);
    EXPECT_EQ(WayOut(fights ? Foe : nullptr), fights ? "none" : "S0");
  }
}

TEST_F(MatchMovement, TowardsTheFlagLeadThePlayerOnNoLongRunAside) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Manager->Targets[0]->SetPosition({0, 0, 14});
  for (std::string_view other : {"S0", "S3", "N0", "N1", "N2", "N3"}) Point(other)->SetEnabled(false);
  Put(Me, "S1");
  auto wayOn = [&] {
    PVPNavigationResult result;
    return Manager->Places->TryFindPlayerWayOn(Me.Get(), Me->TacticalPosition(), result) ? NameOf(result) : "none";
  };
  const Vec3 from = Me->TacticalPosition();
  Move("S2", from + Vec3{9, 0, 3}, -20);
  EXPECT_EQ(wayOn(), "S2");
  Move("S2", from + Vec3{11, 0, 3}, -20);
  EXPECT_EQ(wayOn(), "none");
  HoldFire();
  Me->MoveForwardToTarget();  // as when the place that MOVE led to has just been taken
  RunFor(0.3f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S1");
}

TEST_F(MatchMovement, TheSignOfTheWayOutStaysWhereThatLeads) {
  Open(R"("RequestsPerTick": 1)");
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Manager->Targets[0]->SetPosition({0, 0, 14});
  for (std::string_view other : {"S3", "N0", "N1", "N2", "N3"}) Point(other)->SetEnabled(false);
  Put(Me, "S1");
  HoldFire();
  const Vec3 from = Me->TacticalPosition();
  Move("S0", from - Vec3{0, 0, 6}, 0);
  Move("S2", from + Vec3{11, 0, 3}, -20);  // ahead of him, but no place that he is led to
  Friend->Self()->SetActive(false);        // he would go to S2 himself
  Me->EnablePlayerAdvanceSideMovement = true;
  MatchPlaces& places = *Manager->Places;
  auto lookAgain = [&] {
    bool left, right, approach, forward;
    places.GetPlayerMovementAvailability(Me.Get(), nullptr, left, right, approach, forward);
    return places.HasPlayerWayOut(Me.Get());
  };
  Wait(lookAgain);
  for (int i = 0; i < 100; ++i) {
    RunFor(0.02f);
    ASSERT_TRUE(lookAgain());
    ASSERT_EQ(NameOf(*places.GetPlayerMovementGoal(Me.Get(), Side::Forward)), "S0");
  }
}

TEST_F(MatchMovement, LeadThePlayerStraightToTheFlagWhenNothingElseLeadsOn) {
  Open(R"("FlagCaptureZone": "/Flag")", R"({ "name": "Flag", "layer": "IgnoreRaycast", "at": [0, 0, 4], "components": [
         { "type": "BoxCollider", "Size": [3, 4, 3] }, { "type": "Rigidbody" }, { "type": "PVPFlagCaptureZone" } ] })");
  Manager->Targets = {Scenes::FindObject("/Flag")};
  Move("N0", {0, 0, 4}, 0);
  Move("N3", {0, 0, 14}, 180);
  for (std::string_view other : {"S2", "S3", "N1", "N2"}) Point(other)->SetEnabled(false);
  Put(Foe, "N3");
  Put(Me, "S1");
  HoldFire();
  EXPECT_EQ(WayOut(Foe), "N0") << "S0 is nearer, but lies aside";
  Move("N0", {0, 0, 5.2f}, 180);
  EXPECT_EQ(WayOut(Foe), "S0") << "beyond the flag he would turn his back to whoever comes there";
}

TEST_F(MatchMovement, TowardsTheFlagLeadThePlayerFartherThanAFewSteps) {
  Open(R"("FlagCaptureZone": "/Flag")",
       R"({ "name": "Flag", "layer": "IgnoreRaycast", "at": [-2, 0, 24], "components": [
         { "type": "BoxCollider", "Size": [3, 4, 3] }, { "type": "Rigidbody" }, { "type": "PVPFlagCaptureZone" } ] })");
  Manager->Targets = {Scenes::FindObject("/Flag")};
  for (std::string_view other : {"S3", "N0", "N1", "N2", "N3"}) Point(other)->SetEnabled(false);
  Put(Me, "S1");
  Move("S0", {-2, 0, -2}, 0);
  for (const float next : {3.f, 12.f}) {
    Move("S2", {-1, 0, next}, 0);
    PVPNavigationResult result;
    ASSERT_TRUE(Manager->Places->TryFindPlayerWayOn(Me.Get(), Me->TacticalPosition(), result));
    EXPECT_EQ(NameOf(result), next < 10 ? "S2" : "S0");
  }
}

TEST_F(MatchMovement, LeadThePlayerNearerToHisEnemyButNotPastHisGoal) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Move("S0", {-2, 0, -2}, 0);
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Me->AttackAllowed; });
  EXPECT_EQ(CombatMove(Me, Foe, Side::Forward), "S0");
  Manager->Targets[0]->SetPosition({-2, 0, -4});
  EXPECT_EQ(CombatMove(Me, Foe, Side::Forward), "none");
}

TEST_F(MatchMovement, AsideLeadThePlayerNotFarFromHisGoalInAFightEither) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Point("S3")->SetEnabled(false);
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Me->AttackAllowed; });
  Move("S2", {3.5f, 0, -7}, 0);
  EXPECT_EQ(CombatMove(Me, Foe, Side::Right), "S2");
  Move("S2", {3.5f, 0, -9}, 0);
  EXPECT_EQ(CombatMove(Me, Foe, Side::Right), "none");
  Kill(Friend);
  Manager->Mode = PVPmanager::MatchMode::Deathmatch;  // who fights for himself has no goal to stay near
  EXPECT_EQ(CombatMove(Me, Foe, Side::Right), "S2");
}

TEST_F(MatchMovement, AsideLeadThePlayerOnNoLongRun) {
  Open(R"("LimitMovementToObjectiveSpawnDistance": false)");
  Manager->Targets = {Scenes::FindObject("/Middle")};
  for (std::string_view other : {"S2", "S3", "N0", "N1", "N3"}) Point(other)->SetEnabled(false);
  Put(Me, "S1");
  Move("N2", {3, 0, -1}, -72);
  EXPECT_EQ(StepAside(Side::Right), "N2");
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  wall->Size = {0.2f, 6, 4};
  wall->Self()->SetPosition({1, 0, -1});
  EXPECT_EQ(StepAside(Side::Right), "none") << "he would face the wall";
  wall->Self()->SetActive(false);
  Move("N2", {6, 0, 4}, -124);  // past his goal, and hardly farther from it
  EXPECT_EQ(StepAside(Side::Right), "none");
  HoldFire();
  Me->EnablePlayerAdvanceSideMovement = true;
  Me->MoveToSide(Side::Right, false);  // as when the place that the order led to has just been taken
  RunFor(0.3f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S1");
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
  Rival->AssignCombatTarget(Me.Get());
  EXPECT_EQ(WayOut(Foe), "S0");
  Point("S0")->SetEnabled(false);
  EXPECT_EQ(WayOut(Foe), "S2");
}
