#include "characters/targets/AttackTarget.h"
#include "engine/physics/Collider.h"
#include "tests/teammatch/Match.h"

// Who is whose enemy, who sees whom, and where a bot should rather stand.
struct MatchSight : MatchTest {
  // A plate of 4 x 4 m across the way north.
  static Object* Plate(float z, float thickness = 0.1f, Object* parent = nullptr) {
    Object* plate = Object::Create("Plate", parent);
    plate->SetPosition({0, 0, z});
    plate->Add<BoxCollider>()->Size = {4, 4, thickness};
    return plate;
  }
  Verdict See(Ref<PVPPlayerController> who, const PVPNavigationResult& from, Ref<PVPPlayerController> whom) const {
    return Manager->GetTargetAvailability(who.Get(), from, whom.Get());
  }
};

// Each trouble is added to the ones before, and comes before them.
TEST_F(MatchSight, TheFirstTroubleIsTheVerdict) {
  Open();
  Put(Friend, "S1");
  Put(Foe, "N2");
  HoldFire();
  PVPNavigationResult point = Friend->CurrentNavigation;
  EXPECT_EQ(See(Friend, point, Foe), Verdict::Available);
  EXPECT_EQ(See(Foe, Foe->CurrentNavigation, Friend), Verdict::Available);

  Object* wall = Plate(0);
  wall->SetPosition({0, 1, 0});
  Frame::Run();
  EXPECT_EQ(See(Friend, point, Foe), Verdict::Obstructed);
  point.FireLeftTolerance = point.FireRightTolerance = -1;  // counts as 0
  EXPECT_EQ(See(Friend, point, Foe), Verdict::OutsideAngles);
  const float distance = Distance(point.PointPose.Position, Foe->TacticalAimPosition());
  Manager->AttackDistance = distance + 0.001f;
  EXPECT_EQ(See(Friend, point, Foe), Verdict::OutsideAngles);
  Manager->AttackDistance = distance - 0.001f;
  EXPECT_EQ(See(Friend, point, Foe), Verdict::OutOfRange);
  point.HasVisibilityOrigin = false;
  EXPECT_EQ(See(Friend, point, Foe), Verdict::NoVisibilityOrigin);
  Foe->SelfTarget()->SetEnabled(false);
  EXPECT_EQ(See(Friend, point, Foe), Verdict::Inactive);
  EXPECT_EQ(See(Rival, point, Foe), Verdict::Ally);
  EXPECT_EQ(See(Foe, point, Foe), Verdict::SelfOrMissing);
  EXPECT_EQ(See(Foe, point, nullptr), Verdict::SelfOrMissing);

  Foe->SelfTarget()->SetEnabled(true);
  Manager->AttackDistance = 50;
  point.FireLeftTolerance = point.FireRightTolerance = 45;
  Manager->UseVisibilityRaycasts = false;  // then no wall hides anybody, and nobody needs eyes
  EXPECT_EQ(See(Friend, point, Foe), Verdict::Available);
}

// A fighter can shoot to where its window points as it stands, not as the point was authored.
TEST_F(MatchSight, TheWindowTurnsWithHim) {
  Open();
  Put(Foe, "N1");
  PVPNavigationResult point = PVPNavigationResult::FromSettings(*Point("S1"));
  point.PointPose.Rotation = Quat::Euler({0, 70, 0});
  point.FireLeftTolerance = point.FireRightTolerance = 45;
  EXPECT_EQ(See(Friend, point, Foe), Verdict::OutsideAngles);
  point.HasFacingTarget = true;
  point.FacingTargetPosition = Foe->TacticalAimPosition();
  EXPECT_EQ(See(Friend, point, Foe), Verdict::Available);
  point.LeftFacingTolerance = 20;
  EXPECT_EQ(See(Friend, point, Foe), Verdict::OutsideAngles);
}

TEST_F(MatchSight, WhatEndsNearTheTargetHasMetIt) {
  OpenAlone("");
  Plate(10.05f);
  Frame::Run();
  struct Case {
    float Beyond, Tolerance;  // metres from the plate to the target
    bool Seen;
  };
  for (const Case& each : {Case{0.4f, 0.5f, true}, {0.4f, 0.3f, false}, {0.1f, -1, false}, {-0.1f, -1, true}})
    for (bool observed : {true, false}) {  // the observer has a tolerance of its own
      (observed ? Me->TargetValidityRadius : Manager->VisibilityHitTolerance) = each.Tolerance;
      (observed ? Manager->VisibilityHitTolerance : Me->TargetValidityRadius) = each.Seen ? 0.f : 99.f;
      Vec3 hit;
      const Vec3 target{0, 1.8f, 10 + each.Beyond};
      EXPECT_EQ(Manager->CheckVisibility({0, 1.8f, 3}, target, observed ? Me.Get() : nullptr, nullptr, hit), each.Seen)
          << each.Beyond << ' ' << each.Tolerance;
      EXPECT_NEAR(hit.z, std::min(target.z, 10.f), 1e-3f);
    }
}

TEST_F(MatchSight, PeopleHideNothingUnlessThereIsACrowd) {
  Open();
  Object* body = Foe->Controlled->Self();
  auto isSeen = [&] { return Manager->HasVisibility({0, 1.8f, -4}, {0, 1.8f, 4}, nullptr, nullptr); };
  for (int i = 0; i < 63; ++i) Plate(-3 + 0.1f * float(i), 0.02f, body);
  Frame::Run();
  EXPECT_TRUE(isSeen());
  Plate(3.5f, 0.02f, body);
  Frame::Run();
  EXPECT_FALSE(isSeen());  // more than it looks through
  Manager->UseVisibilityRaycasts = false;
  EXPECT_TRUE(isSeen());
}

TEST_F(MatchSight, OnlyTeamsMakeFriends) {
  OpenAlone(R"("Mode": "Deathmatch")", R"({ "name": "A", "components": [ { "type": "PVPPlayerController" } ] })");
  PVPPlayerController* other = Fighter("/A");
  EXPECT_TRUE(Manager->AreEnemies(Me.Get(), other));
  EXPECT_FALSE(Manager->AreEnemies(other, other) || Manager->AreEnemies(nullptr, other));
  Manager->Mode = PVPmanager::MatchMode::TeamDeathmatch;  // but there are no teams yet
  EXPECT_FALSE(Manager->AreEnemies(Me.Get(), other) || Manager->IsCharacterInMatch(other));
}

// Friend fires at Foe from the side of Foe's cover, and later from before it.
TEST_F(MatchSight, ABotTurnsOnWhoHitsHimFromTheSide) {
  Open();
  Put(Foe, "N1");  // at (-2, 0, 6), looking south
  HoldFire();
  Move("S0", {-14, 0, 8}, 90);
  Point("N1")->FireLeftAngle = Point("N1")->FireRightAngle = 60;
  Put(Foe, "N2"), Put(Foe, "N1");  // with that window
  for (auto [point, fromTheSide] : {std::pair{"S0", true}, {"S3", false}}) {
    Put(Friend, point);
    Friend->AssignCombatTarget(Foe.Get());
    ASSERT_TRUE(Friend->AttackAllowed) << point;
    EXPECT_EQ(Manager->Places->NeedsCover(Foe.Get()), fromTheSide) << point;
    EXPECT_EQ(Manager->Places->FindBotRetaliationTarget(Foe.Get()) == Friend.Get(), fromTheSide) << point;
    EXPECT_EQ(Manager->Places->FindBotCorrectionTarget(Foe.Get()), Friend.Get());  // seen either way
  }
  Put(Friend, "S0");
  Friend->AssignCombatTarget(Foe.Get());
  Manager->AttackDistance = 5;
  EXPECT_EQ(Manager->Places->FindBotRetaliationTarget(Foe.Get()), nullptr);
  EXPECT_EQ(Manager->Places->FindBotCorrectionTarget(Foe.Get()), nullptr);

  // There are two covers from which Foe could fight back. The nearer one is switched off.
  Manager->AttackDistance = 50;
  Move("N2", {0, 0, 9}, -90);
  Move("N3", {2, 0, 12}, -90);
  Point("N2")->SetEnabled(false);
  int moved = -1;
  Foe->FindBotAttackPosition(Friend.Get(), [&](bool hasMoved) { moved = hasMoved; });
  Wait([&] { return moved >= 0; });
  EXPECT_EQ(moved, 1);
  EXPECT_EQ(NameOf(Foe->CurrentNavigation), "N3");
  EXPECT_EQ(Foe->CombatTarget, Friend);
  Wait([&] { return Foe->IsStationaryInCover(); });
  EXPECT_FALSE(Manager->Places->NeedsCover(Foe.Get()));
}
