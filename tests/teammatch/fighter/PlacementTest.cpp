#include "characters/targets/AttackTarget.h"
#include "engine/physics/Collider.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/RectTransform.h"
#include "player/character/PlayerTargetSelector.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "tests/teammatch/Match.h"

// What the match does for the player's fighter: it turns him to whom he could shoot, and follows his aim.
struct MatchPlacement : MatchTest {
  // How far Foe is to the right of where he looks.
  float Aside() {
    float angle = 0;
    PVPWaypointNavigation::TryGetFacingAngle(Me->CurrentPlacementPose(), Foe->TacticalAimPosition(), angle);
    return angle;
  }
};

TEST_F(MatchPlacement, HeIsTurnedUntilHeCanShoot) {
  Open();
  Rival->Self()->SetActive(false);
  Me->AutoAttackPositionRadius = 0;
  Put(Foe, "N1");
  Put(Me, "S3");  // Foe is 34 degrees to his left, and his window has 10
  EXPECT_FALSE(Me->AttackAllowed);
  Wait([&] { return Me->AttackAllowed; });
  EXPECT_EQ(Me->CombatTarget, Foe);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S3");
  EXPECT_NEAR(Aside(), -10, 1.5);
  const int sent = Me->NavigationPositionRevision;
  RunFor(2);
  EXPECT_EQ(Me->NavigationPositionRevision, sent);  // that was enough
}

TEST_F(MatchPlacement, AFailedTurnIsTriedAgainWhenSomethingHasChanged) {
  Open();
  Rival->Self()->SetActive(false);
  Put(Foe, "N1");
  Point("S3")->LeftAngle = 5;  // the point doesn't turn far enough
  HoldFire();
  Put(Me, "S3");
  auto asks = [&] {
    const bool asked = Me->Correction->TryPreparePlayerAutoAttackPosition(Foe.Get(), false);
    Wait([&] { return !Me->IsNavigationPending(); });
    return asked;
  };
  EXPECT_TRUE(asks());
  EXPECT_FALSE(asks());
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S3");
  Me->AutoAttackPositionRadius = 0.5f;
  EXPECT_TRUE(asks());
  EXPECT_FALSE(asks());
  Foe->NotifyNavigationPositionChanged();
  EXPECT_TRUE(asks());
  Me->AllowAutoAttackOutsideCurrentAngles = false;
  EXPECT_FALSE(asks());  // then he stays as he is, whatever has changed
}

TEST_F(MatchPlacement, HeLooksToHisGoalWhenNobodyIsLeftWhereHeLooked) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Manager->Targets[0]->SetPosition({12, 0, 6});
  Put(Foe, "N0");
  Put(Me, "S3");
  Wait([&] { return Me->AttackAllowed; });
  auto goalAside = [&] {
    float angle = 0;
    PVPWaypointNavigation::TryGetFacingAngle(Me->CurrentPlacementPose(), Manager->Targets[0]->Position(), angle);
    return angle;
  };
  EXPECT_GT(goalAside(), 45);
  Kill(Rival);
  Kill(Foe);
  Wait([&] { return Me->IsStationaryInCover() && goalAside() < 15; });
  RunFor(0.1f);
  const int sent = Me->NavigationPositionRevision;
  RunFor(3);
  EXPECT_EQ(Me->NavigationPositionRevision, sent);
}

TEST_F(MatchPlacement, AtTheFlagHeLooksToWhoIsNearestThoughNobodyIsInSight) {
  Open(R"("FlagCaptureZone": "/Flag")", R"({ "name": "Flag", "layer": "IgnoreRaycast", "at": [6, 0, -6], "components": [
           { "type": "BoxCollider", "Size": [3, 2, 3] }, { "type": "Rigidbody" }, { "type": "PVPFlagCaptureZone" } ] })");
  Kill(Rival);
  Move("N3", {9, 0, 6}, 180);
  Put(Foe, "N0");
  Put(Me, "S3");
  Wait([&] { return Me->AttackAllowed; });
  Manager->AttackDistance = 1;
  Put(Foe, "N3");
  EXPECT_GT(Aside(), 40);
  Wait([&] { return Me->IsStationaryInCover() && Aside() < 15; });
}

TEST_F(MatchPlacement, HeLooksAwayNeitherFromOneWhoHasJustHiddenNorWithAGrenade) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Manager->Targets[0]->SetPosition({12, 0, 6});
  Kill(Rival);
  Put(Foe, "N0");
  Put(Me, "S3");
  Wait([&] { return Me->IsMoving(); });  // he turns to Foe
  const uint32_t turned = Me->CurrentWaypoint.Id();
  Kill(Foe);
  Wait([&] { return Me->IsStationaryInCover(); });
  RunFor(1.5f);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), turned);
  He->EquipController->SelectWeapon(2);
  RunFor(4);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), turned);
  EXPECT_TRUE(He->WeaponController->Context.IsThrowType());
  He->EquipController->SelectWeapon(0);
  Wait([&] { return Me->CurrentWaypoint.Id() != turned; });
}

TEST_F(MatchPlacement, HeDoesntTurnHisBackOnWhoHasDuckedCloseByForOneFarOff) {
  for (const auto& [fought, leansOut] : {std::pair(false, false), {true, false}, {true, true}}) {
    SCOPED_TRACE(format("{} {}", fought, leansOut));
    Open();
    if (leansOut) Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;  // they hold their fire
    Move("N1", {-2, 0, 3}, 180);
    Move("N3", {10, 0, 9}, -140);
    auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
    wall->Size = {3, 6, 0.2f};
    wall->Self()->SetPosition({-2, fought ? -9.f : 0, 1});
    Put(Foe, "N1");
    Put(Rival, "N3");
    Put(Me, "S1");
    if (fought) Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Foe && !Me->IsMoving(); });
    if (leansOut) {
      Fire(true);
      Wait([&] { return Me->Placement->IsPlayerExposed(); });
      He->Input->Shooting = false;  // the other hides before his eyes
    }
    wall->Self()->SetPosition({-2, 0, 1});
    RunFor(2.5f);
    EXPECT_NE(Me->CombatTarget, Rival);
    Wait([&] { return Me->CombatTarget == Rival; });  // he doesn't wait for ever
  }
}

TEST_F(MatchPlacement, AGrenadeStaysInHisHandThoughHeCouldTurnToSomebody) {
  Open();
  Rival->Self()->SetActive(false);
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Me->AttackAllowed; });
  He->EquipController->SelectWeapon(2);
  Wait([&] { return He->WeaponController->Context.IsThrowType() && !He->EquipController->SwapAction(); });
  Put(Foe, "N3");
  RunFor(4);
  EXPECT_TRUE(He->WeaponController->Context.IsThrowType());
  He->EquipController->SelectWeapon(0);
  Wait([&] { return Me->AttackAllowed; });
}

// Whom he aims at becomes his target, until that one can't be seen any more.
TEST_F(MatchPlacement, HisAimChoosesHisTarget) {
  Open();
  Put(Foe, "N1");
  Put(Rival, "N2");
  Put(Me, "S1");
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Foe; });
  Fire(true);
  Wait([&] { return Me->Placement->IsPlayerExposed(); });
  Player->TargetSelector()->TrySelectTarget(Rival->SelfTarget());
  Wait([&] { return Me->PlayerAimIntentTarget == Rival; });
  EXPECT_EQ(Me->CombatTarget, Rival);
  EXPECT_FALSE(Manager->IsPlayerTargetSelectionReady(Me.Get()));
  Rival->Self()->SetActive(false);
  Fire(false);
  Wait([&] { return Me->CombatTarget == Foe && Me->AttackAllowed; });
}

// The match suggests whom he aims at; that one may go behind something.
TEST_F(MatchPlacement, HisAimLeavesWhoHidesForWhomHeCanHit) {
  Open();
  Move("N2", {1, 0, 9}, 180);
  Put(Foe, "N1");
  Put(Rival, "N2");
  Put(Me, "S1");
  PlayerTargetSelector& aim = *Player->TargetSelector();
  aim.Init(Player.Get(), engine::Camera::Main(), Object::Create("Area")->Add<engine::RectTransform>());
  Wait([&] { return Me->AttackAllowed && aim.SelectedTarget == Foe->SelfTarget(); });
  Fire(true);
  Wait([&] { return Me->PlayerAimIntentTarget == Foe; });  // from now on the match keeps to his aim
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  wall->Size = {2, 6, 0.2f};
  wall->Self()->SetPosition(Point("N1")->Self()->Position() - Vec3::Forward);
  Wait([&] {
    aim.AutoAimingUpdate();
    return aim.SelectedTarget == Rival->SelfTarget();
  });
}

// He waits for one who runs, and turns to him where he halts.
TEST_F(MatchPlacement, HeWaitsForOneWhoMoves) {
  Open();
  Rival->Self()->SetActive(false);
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Me->AttackAllowed; });
  Foe->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("N3")));
  Wait([&] { return Me->Correction->PlayerTargetRepositionTarget() == Foe.Get(); });
  EXPECT_TRUE(Me->Correction->HasPendingPlayerTargetReposition());
  Wait([&] { return !Foe->IsMoving(); });
  EXPECT_EQ(Me->CombatTarget, Foe);
  Wait([&] { return Me->AttackAllowed && !Me->Correction->PlayerTargetRepositionTarget(); });
  EXPECT_NEAR(Aside(), 0, 10.1f);
}

TEST_F(MatchPlacement, AStepAsideKeepsHimInTheFight) {
  Open();
  Rival->Self()->SetActive(false);
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Me->AttackAllowed; });
  Me->MoveToSide(Side::Right, true);
  EXPECT_FALSE(Me->IsNavigationPending());  // not unless that is on
  Me->EnablePlayerCombatSideMovement = true;
  bool left, right, closer, onward;
  Wait([&] {
    Manager->Places->GetPlayerMovementAvailability(Me.Get(), Foe.Get(), left, right, closer, onward);
    return left && right;
  });
  EXPECT_FALSE(closer || onward);
  Point("S0")->SetEnabled(false);  // what lies to the left
  Wait([&] {
    Manager->Places->GetPlayerMovementAvailability(Me.Get(), Foe.Get(), left, right, closer, onward);
    return !left && right;
  });
  Manager->Places->GetPlayerMovementAvailability(Me.Get(), nullptr, left, right, closer, onward);
  EXPECT_FALSE(left || right || closer || onward);  // asked for something else: not known yet

  Me->MoveToSide(Side::Right, true);
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
  EXPECT_TRUE(Me->CombatTarget == Foe && !Me->AttackAllowed && Me->HasUISelectedTarget);
  Wait([&] { return Me->AttackAllowed; });
}
