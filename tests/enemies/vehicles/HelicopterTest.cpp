/*
 * Flies a helicopter between two way points, has it fire at a dummy and shoots it down. Mover
 * takes the orders to fly, fire and stop, while Hull takes damage and tells of its death, its
 * burning and its completion. The tests give an order, let the game run and compare position,
 * heading, speed, hits or the events gathered in Told. The last one destroys the helicopter in
 * flight and follows the wreck to the ground.
 */
#include "core/events/GameEvents.h"
#include "enemies/vehicles/Helicopter.h"
#include "enemies/vehicles/HelicopterMover.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/ParticleEffect.h"
// Last, for the short names that they bring.
#include "tests/enemies/Yard.h"
#include "tests/world/vehicles/Paused.h"

namespace {

// It starts at "Far", 30 m behind "Near", which is 6 m up and 20 m from the player.
struct Flight : Yard {
  void SetUp() override {
    Types::Add<Dummy>();
    Scenes::Open(R"({ "objects": [ { "template": "fx/level-services" }, { "components": [ { "type": "Camera" } ] },
      { "components": [ { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [200, 1, 200] } ] },
      { "name": "Player", "at": [0, 1, 0], "components": [ { "type": "BoxCollider" }, { "type": "Dummy" } ] },
      { "name": "A", "template": "enemy/helicopter", "at": [0, 0, 20], "objects": [
        { "name": "Near", "at": [2, 6, 0], "turn": [0, 200, 0], "components": [ { "type": "HelicopterWayPoint" },
            { "type": "HelicopterTrigger", "Target": "../Flight", "Radius": 5 } ] },
        { "name": "Far", "at": [0, 6, 30], "turn": [0, 90, 0], "components": [ { "type": "HelicopterWayPoint" } ] } ] } ] })");
    Mover = Find<HelicopterMover>("/A/Flight");
    Hull = Find<Helicopter>("/A/Flight/Hull");
    Player = Find<Dummy>("/Player");
  }
  void FlyTo(std::string_view stop) { Mover->MoveTo(Find<HelicopterWayPoint>(stop)); }
  // Waits for the flight to end before it compares. Near lies at x 2, yet the mover is expected at
  // x 0: it keeps to its own line, and the way point decides how far along it goes and which way
  // it faces.
  void ExpectAt(float z, float yaw) {
    ASSERT_TRUE(Comes([&] { return !Mover->IsMoving(); }, 10));
    EXPECT_LE(Distance(Mover->Self()->Position(), Vec3(0, 6, z)), 0.11f);
    EXPECT_NEAR(Mover->Self()->Angles().y, yaw, 3.1f);
  }
  DamageResult Strike(float value, DamageType type = DamageTypes::Explosion) {
    DamageData damage;
    damage.Type = type;
    damage.Value = value;
    return Hull->OnDamage(damage);
  }
  Ref<HelicopterMover> Mover;
  Ref<Helicopter> Hull;
};

TEST_F(Flight, GoesEitherWayTurnsOnTheSpotAndTakesANewOrderMidway) {
  Hear(Find<HelicopterTrigger>("/A/Near")->OnEnterEvent, "near");
  Find<HelicopterTrigger>("/A/Near")->OnExitEvent.Add(nullptr, [&] { Told += "away "; });
  FlyTo("/A/Far");
  ExpectAt(50, 90);
  FlyTo("/A/Near");
  RunFor(2);
  EXPECT_NEAR(Mover->FlyingSpeed, 8.5f, 0.6f);
  EXPECT_GT(Angle(Mover->Self()->Up(), Vec3::Up), 10);
  ExpectStillInAPause(Hull->Rotor.Get());
  ExpectAt(20, 200);
  // At 20 frames a second it must reach the same speed after 2 s as before.
  Clock::SetStep(0.05);  // a slow phone
  FlyTo("/A/Far");
  RunFor(2);
  EXPECT_NEAR(Mover->FlyingSpeed, 8.5f, 0.6f);
  // Ordered back before it reaches Far. By then it has left the 5 m round Near, which gives the
  // second "away near " below.
  FlyTo("/A/Near");
  ExpectAt(20, 200);
  EXPECT_EQ(Told, "away near away near ");
}

TEST_F(Flight, FiresAndRestsInTurnUntilItIsStopped) {
  Mover->ShootTo(Player->Self());
  // It fires for about 3 s at some 10 shots a second and rests for about 4 s. The windows end at
  // 3.05, 6.95 and 8.05 s, so the middle one lies wholly within the rest and the last catches the
  // start of the next spell.
  for (auto [seconds, least, most] : {std::tuple{3.05f, 26, 30}, {3.9f, 0, 0}, {1.1f, 8, 12}}) {
    Player->Hits.clear();
    RunFor(seconds);
    EXPECT_GE(int(Player->Hits.size()), least);
    EXPECT_LE(int(Player->Hits.size()), most);
  }
  Mover->StopAll();
  // 8 s is longer than one spell and rest together, so an ordinary rest can't pass for having
  // stopped.
  EXPECT_FALSE(Fires(8));
  Mover->ShootTo(Player->Self());
  Mover->ShootTo(nullptr);
  EXPECT_FALSE(Fires(1));
  EXPECT_FALSE(Mover->IsTargeting);
}

TEST_F(Flight, OnlyAHeavyBlastBringsItDownSpinningAndNotAlongItsPath) {
  int deaths = 0;
  GameEvents::ActorDead.Add(nullptr, [&](DamageData) { ++deaths; });
  Hear(Hull->DeadEvent, "dead");
  Hear(Hull->EndBurningEvent, "burnt");
  Hear(Hull->ConditionEvent, "complete");
  FlyTo("/A/Near");
  Mover->ShootTo(Player->Self());
  RunFor(0.5f);
  // The blow must be an explosion and worth more than 100: exactly 100 is refused, as are 5000
  // from a rifle.
  EXPECT_EQ(Strike(100), DamageResult::Rejected);
  EXPECT_EQ(Strike(5000, DamageTypes::RifleHard), DamageResult::Rejected);
  EXPECT_TRUE(Hull->RotorSpeedView->Enabled() && !Hull->RotorView->Enabled());
  EXPECT_EQ(Strike(101), DamageResult::Applied);
  EXPECT_EQ(Strike(101), DamageResult::Rejected);

  RunFor(0.4f);
  EXPECT_EQ(Told, "dead ");
  EXPECT_FALSE(Mover->IsTargeting || Hull->IsComplete());
  EXPECT_TRUE(!Hull->RotorSpeedView->Enabled() && Hull->RotorView->Enabled());
  EXPECT_EQ(Hull->Renderers[0]->Block(0).GetTexture("_MainTex"), Hull->DestroyedTexture.Get());
  EXPECT_LT(Hull->Get<Rigidbody>()->AngularVelocity().y, -4);
  const Object* crash = Hull->Get<HelicopterSmoke>()->Smoke->Self();
  // The smoke isn't there while the wreck falls; it has to appear at the ground, and upright.
  EXPECT_FALSE(crash->Active());
  ASSERT_TRUE(Comes([&] { return crash->Active(); }, 2));
  EXPECT_NEAR(crash->Position().y, 0, 0.3f);
  EXPECT_GT(crash->Up().y, 0.999f);  // however it lies
  RunFor(3);
  // Death is told at once, but the condition is complete only after the burning ends.
  EXPECT_EQ(Told, "dead burnt complete ");
  EXPECT_EQ(deaths, 1);
  // It was hit soon after leaving z 50 for z 20. In the time since then the flight would have
  // taken it well past 42, so the wreck has left its path.
  EXPECT_GT(Hull->Self()->Position().z, 42);
  EXPECT_GT(Distance(Hull->Tail->Self()->Position(), Hull->Self()->Position()), 3.5f);

  Mover->ShootTo(Player->Self());
  EXPECT_FALSE(Fires(3)) << "an order that comes late doesn't make the wreck shoot";
}

}  // namespace
