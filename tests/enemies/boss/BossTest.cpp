/*
 * Plays out a boss's fight in a small level written as JSON: his bursts and pauses, his moves
 * between two posts, and his death. SetUp waits for his first shot, so a test begins near the
 * start of a burst and its time limits count from there. If he doesn't fire, the failed assertion
 * keeps the test body from running.
 */
#include "enemies/boss/Bot_Boss_1.h"
#include "tests/enemies/Yard.h"

namespace {

struct Boss : Yard {
  void SetUp() override {
    Types::Add<Dummy>();
    Scenes::Open(R"({ "objects": [
      { "template": "fx/level-services" }, { "at": [0, 2, -4], "components": [ { "type": "Camera" } ] },
      { "components": [ { "type": "NavSurface" }, { "type": "BoxCollider", "Center": [0, -0.5, 8], "Size": [24, 1, 24] } ] },
      { "name": "First", "template": "enemy/parts/boss-post", "at": [0, 0, 10] },
      { "name": "Next", "template": "enemy/parts/boss-post", "at": [5, 0, 10] },
      { "name": "Player", "at": [0, 1, 0], "components": [ { "type": "BoxCollider", "Size": [4, 4, 1] }, { "type": "Dummy" } ] },
      { "name": "Boss", "template": "enemy/boss", "at": [0, 0, 13], "set": { "LookAtPoint:FollowTarget": { "Target": "/Player" },
          ":Bot_Boss_1": { "TargetPoint": "/First", "ShootTime": 5, "MinimumShootTimeBeforChangePosition": 3 } } } ] })");
    It = Find<Bot_Boss_1>("/Boss");
    He = It->Controlled;
    Player = Find<Dummy>("/Player");
    Next = Find<WayPoint>("/Next");
    ASSERT_TRUE(Fires(5));
  }
  bool Leaves(float seconds) {
    return Comes([&] { return He->Motion->InProcess(); }, seconds);
  }

  Ref<Bot_Boss_1> It;
  Ref<WayPoint> Next;
};

TEST_F(Boss, FiresAndRestsInTurnAndWarnsBeforeHeFiresAgain) {
  Hear(It->TakeAimEvent, "warns");
  // ShootTime is 5, so the burst has to last 4 s more and end by 5.2 s. One warning has been heard
  // by then, and the next burst opens between 2.4 and 2.9 s after the end.
  EXPECT_FALSE(Comes([&] { return !He->Input->Shooting; }, 4));
  ASSERT_TRUE(Comes([&] { return !He->Input->Shooting; }, 1.2f));
  EXPECT_EQ(Told, "warns ");
  EXPECT_FALSE(Fires(2.4f));
  EXPECT_TRUE(Fires(0.5f));
}

TEST_F(Boss, HoldsHisFireWhileHeTurnsMoreThanTwentyDegrees) {
  // A yaw of 180 faces the player. The second pass leaves him 25 degrees off, so the shot expected
  // after the loop shows that he turns back by himself.
  for (auto [degrees, fires] : {std::pair{15.f, true}, {25.f, false}}) {
    He->Self()->SetAngles({0, 180 + degrees, 0});
    Frame::Run();
    EXPECT_EQ(He->Input->Shooting, fires) << degrees;
  }
  EXPECT_TRUE(Fires(1));
}

TEST_F(Boss, MovesOnAfterHisLeastFiringTimeOrAtOnceInAPause) {
  It->SetNextWayPoint(Next.Get());
  // The least firing time is 3: he stays for 2 s after the order and leaves by 3.2 s. In the pause
  // further down nothing holds him, so 0.1 s is enough.
  EXPECT_FALSE(Leaves(2));
  ASSERT_TRUE(Leaves(1.2f));
  ASSERT_TRUE(Fires(5));
  EXPECT_TRUE(IsAt("/Next"));

  ASSERT_TRUE(Comes([&] { return !He->Input->Shooting; }, 6));
  It->SetNextWayPoint(Find<WayPoint>("/First"));
  EXPECT_TRUE(Leaves(0.1f));
}

TEST_F(Boss, SwitchedOffOnHisWayHeGoesOnOnceHeIsBack) {
  It->SetNextWayPoint(Next.Get());
  ASSERT_TRUE(Leaves(5));
  RunFor(0.3f);
  It->Self()->SetActive(false);
  Frame::Run();
  It->Self()->SetActive(true);
  EXPECT_TRUE(Fires(6));
  EXPECT_TRUE(IsAt("/Next"));
}

TEST_F(Boss, KnowsNoHeadshotsAndDiesOnceAlsoWhenAListenerStrikesAgain) {
  Hit(Shot(100, "head"));
  EXPECT_EQ(It->Health(), 2900);
  int deaths = 0;
  It->DeadEvent.Add(nullptr, [&](DamageData) { ++deaths; });
  // Deals the same damage again from inside the first hit: 2900 - 1450 - 1450 is 0, so the nested
  // call kills him and the outer one must not report a second death.
  It->DamageEvent.Add(nullptr, [&](DamageData hit) { It->OnDamage(hit); });
  Hit(Shot(1450));
  EXPECT_EQ(deaths, 1);
  EXPECT_EQ(It->Health(), 0);
  EXPECT_EQ(Hit(Shot(1)), DamageResult::Rejected);
  EXPECT_FALSE(It->SelfTarget->IsActive());
  EXPECT_FALSE(Fires(8));
  EXPECT_LT(He->Body->Head->Position().y, 0.8f) << "he has fallen";
}

}  // namespace
