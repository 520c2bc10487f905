#include "characters/targets/AttackTarget.h"
#include "player/character/PlayerTargetSelector.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "tests/teammatch/Match.h"

// What the match does for the player's fighter: turns it to whom it could shoot, and follows the player's aim.
struct MatchPlacement : MatchTest {
  // How far Foe is to the right of where the player's fighter looks.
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
  Put(Me, "S3");  // Foe is 34 degrees to the left, and the window has 10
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
  EXPECT_FALSE(asks());  // then all stays as it is, whatever has changed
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

// Whom the player aims at becomes the target, until that one can't be seen any more.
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

// The player's fighter waits while an enemy runs, and turns to where that one halts.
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
