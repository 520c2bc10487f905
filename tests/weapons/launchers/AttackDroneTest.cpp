/*
 * Tests the attack drone from the hand that sends it to the blast that ends it. Open builds a
 * scene with a launcher and a loose drone, and can add people whom Man writes as JSON. The drone
 * chooses where to strike, goes through its states by game time and explodes once. The launcher
 * takes one from its stock only when a throw is really carried out.
 */
#include "characters/damage/Hitbox.h"
#include "characters/targets/AttackTarget.h"
#include "weapons/base/AmmoEntry.h"
#include "weapons/launchers/DroneProjectile.h"
#include "weapons/launchers/Weapon_DroneLauncher.h"
// Last, for the short names that it brings.
#include "tests/characters/Targets.h"

namespace {

using States = DroneProjectile::States;

struct AttackDrone : testing::Test {
  void Open(std::string_view more = "") {
    // Dummy is a type of the tests, so it must be registered before a scene can name it in JSON.
    Types::Add<Dummy>();
    // Doubled braces are format's way to write one. The added text follows the last object
    // directly and therefore has to begin with its own comma, as Man's does.
    Scenes::Open(format(R"({{ "objects": [
      {{ "name": "Launcher", "template": "weapons/attack-drone", "at": [0, 1, -12] }},
      {{ "name": "Drone", "at": [0, 1, -12], "objects": [ {{ "name": "Model" }} ], "components": [ {{ "type": "Rigidbody", "Kinematic": true }},
         {{ "type": "AttackTarget", "Tag": 0, "Active": false }}, {{ "type": "DroneProjectile", "_rigidbody": ".", "_visual": "Model", "_attackTarget": "." }} ] }} {} ] }})",
                        more));
    Drone = Scenes::FindObject("/Drone")->Get<DroneProjectile>();
    Frame::Run();
  }
  // Somebody with so many hitboxes in one place; a dead one is a turret without health.
  static std::string Man(float x, float z, int hitboxes = 1, bool alive = true, int side = 1) {
    std::string parts;
    for (int i = 0; i < hitboxes; ++i)
      parts +=
          format(R"({}{{ "components": [ {{ "type": "SphereCollider", "Radius": 0.2 }}, {{ "type": "Hitbox" }} ] }})",
                 i ? "," : "");
    return format(
        R"(, {{ "name": "Man", "at": [{}, 0, {}], "components": [ {}, {{ "type": "AttackTarget", "Tag": {} }} ], "objects": [ {} ] }})",
        x, z, alive ? R"({ "type": "Dummy" })" : R"({ "type": "AutoTurret", "Health": 0 })", side, parts);
  }

  Ref<DroneProjectile> Drone;
};

TEST_F(AttackDrone, StrikesWhereItReachesTheMostOfTheLiving) {
  struct Case {
    const char* What;
    std::string Men;
    Vec3 Point;
  };
  // The point may move up to 3 m from the aim and stays there if moving gains nobody. Three
  // hitboxes on the left are still one man, so the two men on the right win. Side 0 is the drone's
  // own.
  for (const Case& each : {Case{"nobody", "", {}},
                           {"one out of reach", Man(4, 0), {3, 0, 0}},
                           {"the aim reaches both", Man(-2.5f, 0) + Man(2.5f, 0), {}},
                           {"a man counts once", Man(-5.5f, 0, 3) + Man(5.5f, 0) + Man(5.5f, 0.1f), {3, 0, 0}},
                           {"the dead don't count", Man(4, 0, 1, false), {}},
                           {"nor does his own side", Man(4, 0, 1, true, 0), {}}}) {
    Open(each.Men);
    EXPECT_LT(Distance(Drone->FindOptimalExplosionPoint({}), each.Point), 0.01f) << each.What;
  }

  // Going 3 m straight towards one man ends about 4.2 m from the other. A point such as (0, 0, 3)
  // is within 3 m of the aim and 2.6 m from both men.
  Open(Man(-2.4f, 4) + Man(2.4f, 4));  // no point on the way to one of them reaches the other
  const Vec3 between = Drone->FindOptimalExplosionPoint({});
  for (Vec3 each : {Vec3{}, {-2.4f, 0, 4}, {2.4f, 0, 4}}) EXPECT_LE(Distance(between, each), 3);
}

TEST_F(AttackDrone, HopsSteadiesItselfClimbsWaitsAndDives) {
  Open(Man(4, 0));
  const double launched = Clock::Game();
  Drone->Launch({});
  struct Phase {
    States State;
    float Begins, Height;
    bool DrawsFire;
  };
  // Begins counts from the launch, and Height is where the drone is as it enters the state. It
  // hops 1.25 m, sinks a little, steadies itself for 3 s, climbs 15 m in 0.6 s and waits 1.5 s. It
  // counts as a target only from the climb on. The limit of 9 s makes a drone that is stuck fail
  // instead of looping forever.
  for (const Phase& phase : {Phase{States::Falling, 0.5f, 2.25f, false},
                             {States::Stabilizing, 0.68f, 2.1f, false},
                             {States::Ascending, 3.68f, 2.25f, true},
                             {States::Waiting, 4.28f, 17.25f, true},
                             {States::Striking, 5.78f, 17.25f, true}}) {
    while (Drone->State() != phase.State && Clock::Game() < launched + 9) Frame::Run();
    EXPECT_NEAR(Clock::Game() - launched, phase.Begins, 0.1) << int(phase.State);
    EXPECT_NEAR(Drone->Self()->Position().y, phase.Height, 0.02f) << int(phase.State);
    EXPECT_EQ(Drone->Get<AttackTarget>()->IsActive(), phase.DrawsFire) << int(phase.State);
  }
  // Explode is called again from within its own event. The man must still be hit only once, and
  // the drone must still go.
  Drone->ExplosionEvent.Add(nullptr, [this] { Drone->Explode({4, 0, 0}); });
  RunFor(2);
  EXPECT_FALSE(Drone);
  const auto& hits = Scenes::FindObject("/Man")->Get<Dummy>()->Hits;
  ASSERT_EQ(hits.size(), 1u);
  EXPECT_EQ(hits[0].Value, 150);
  EXPECT_TRUE(hits[0].ByGrenade && hits[0].SourceTag.empty());
  EXPECT_EQ(hits[0].DestructionTier, 2);
}

TEST_F(AttackDrone, OneIsUsedOnlyWhenItLeavesTheHand) {
  struct Case {
    const char* What;
    int Stock;
    bool Aims, Cancels, PutsAway;
    int Left, Completed;
  };
  // Being put away after the release doesn't bring the drone back into the stock, but it does keep
  // ThrowCompleted from being raised.
  for (const Case& each : {Case{"sent", 2, true, false, false, 1, 1},
                           {"none left", 0, true, false, false, 0, 0},
                           {"no aim", 2, false, false, false, 2, 0},
                           {"called off", 2, true, true, false, 2, 0},
                           {"put away after it", 2, true, false, true, 1, 0}}) {
    SCOPED_TRACE(each.What);
    Open();
    auto* launcher = Scenes::FindObject("/Launcher")->Get<Weapon_DroneLauncher>();
    launcher->SetConsumableEntry(std::make_shared<AmmoEntry>());
    launcher->SetCount(each.Stock);
    int completed = 0;
    launcher->ThrowCompleted.Add(nullptr, [&] { ++completed; });
    launcher->Grip();
    // The drone in the hand is shown only while there is one left to throw.
    EXPECT_EQ(launcher->ShootPoint()->Active(), each.Stock > 0);
    if (each.Aims) launcher->SetAimTarget({});
    launcher->ActionStart();
    launcher->ActionEnd(each.Cancels);
    launcher->ReleaseThrow();
    // A second release without a new pull must not send another drone.
    launcher->ReleaseThrow();
    if (each.PutsAway) launcher->UnGrip();
    RunFor(1.2f);
    EXPECT_EQ(launcher->Count(), each.Left);
    // One drone belongs to the scene from the start; the others are those that left the stock.
    EXPECT_EQ(std::ssize(Scenes::FindAll<DroneProjectile>()), 1 + each.Stock - each.Left);
    EXPECT_EQ(completed, each.Completed);
    EXPECT_FALSE(launcher->SwapLock());
  }
}

}  // namespace
