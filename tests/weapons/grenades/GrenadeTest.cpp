/*
 * Checks how a grenade flies, bounces, rests and goes off, and how a soldier aims, throws or calls
 * off a throw. The flight tests step the simulator directly or through Predict, on simple scenes
 * built from boxes. The soldier tests share Thrower, which brings him into cover with a grenade in
 * slot 0 and collects the places of explosions in Blasts. There a throw takes a Hold, which leaves
 * the trigger pressed, and then a LetGo. The last two tests cover a thrown body without a thrower
 * and the flight time of a lobbed one.
 */
#include "core/events/GameEvents.h"
#include "engine/physics/Physics.h"
#include "engine/render/renderers/LineRenderer.h"
#include "tests/characters/Soldiers.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/GrenadeProjectile.h"
#include "weapons/grenades/RigidbodyProjectile.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
#include "weapons/grenades/Weapon_Grenade.h"

namespace {

using Simulator = GrenadeTrajectorySimulator;
using enum Simulator::Status;

// --- the flight ---
struct GrenadeFlight : testing::Test {
  // The tests below work with these numbers: a body rests 0.08 and a little more above the ground,
  // its fuse is 0.1 seconds, and a bounce keeps 0.3 of the speed into the ground and 0.65 of the
  // speed along it.
  Simulator::Settings Settings{{0, -9.81f, 0}, LayerMask::Default, 0.08f, 0.1f, 50, 0.3f, 0.65f};
  std::vector<Vec3> Points;

  // Runs the flight in steps of 0.02 seconds and gives its last state; the path replaces what
  // Points held before.
  Simulator::State Predict(Vec3 from, Vec3 velocity) {
    return GrenadeTrajectoryPrediction::Calculate(from, velocity, 0.02f, Settings, Points);
  }
  // Opens a new scene whose ground has its top at height 0 and is turned about the x axis through
  // the origin. It reaches 1000 to each side, while a free fall of ten seconds covers 490, so
  // nothing slides off its edge.
  static Object* Slab(float tilt) {
    Scenes::Open(R"({ "objects": [ { "name": "Slab", "components": [
      { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [2000, 1, 2000] } ] } ] })");
    Object* slab = Scenes::FindObject("Slab");
    slab->SetAngles({tilt, 0, 0});
    return slab;
  }
};

TEST_F(GrenadeFlight, BouncesOnceRestsAndOnlyThenBurnsItsFuse) {
  Slab(0);
  Simulator::State state = Simulator::CreateState({0, 0.1f, 0}, {0, -10, 4});
  // A step of no time must not move the body.
  EXPECT_EQ(Simulator::SimulateStep(state, 0, Settings).Position, state.Position);
  state = Simulator::SimulateStep(state, 0.02f, Settings);
  // The expected speed counts half of the step's gravity, 9.81 * 0.02 / 2 or about 0.1, before the
  // bounce and half after it: 10.1 * 0.3 - 0.1 = 2.93 upwards.
  EXPECT_NEAR(state.Velocity.y, 10.1f * 0.3f - 0.1f, 0.01f);
  EXPECT_FLOAT_EQ(state.Velocity.z, 4 * 0.65f);
  while (state.Status == Flying) state = Simulator::SimulateStep(state, 0.02f, Settings);
  EXPECT_NEAR(state.Position.y, 0.082f, 1e-4f);
  // Both steps start from the same resting state, whose fuse has not begun to burn although the
  // flight took longer than 0.1 seconds. So 0.09 falls short of the fuse and 0.1 reaches it.
  EXPECT_EQ(Simulator::SimulateStep(state, 0.09f, Settings).Status, Grounded);
  EXPECT_EQ(Simulator::SimulateStep(state, 0.1f, Settings).Status, Exploded);
}

TEST_F(GrenadeFlight, NeverRestsOnASteepSlopeAndThePredictionGivesUp) {
  Slab(45);
  // The steepest slope on which a grenade rests lies between 45 and 55 degrees. A prediction ends
  // with Grounded and does not wait for the fuse.
  EXPECT_EQ(Predict({0, 1, 0}, {}).Status, Grounded);
  Slab(55);
  EXPECT_EQ(Predict({0, 1, 0}, {}).Status, Flying);
  // The start and 500 steps of 0.02 seconds, so a flight that never rests is cut off after ten
  // seconds.
  EXPECT_NEAR(float(Points.size()), 501, 1);
  EXPECT_EQ(Points.front(), (Vec3{0, 1, 0}));
}

TEST_F(GrenadeFlight, IsNotPushedIntoTheGroundByAWallThatLeansOver) {
  Scenes::Open(R"({ "objects": [
    { "name": "Ground", "components": [ { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [20, 1, 20] } ] },
    { "name": "Wall", "at": [0, 0, 1], "turn": [-10, 0, 0],
      "components": [ { "type": "BoxCollider", "Center": [0, 0, 0.5], "Size": [4, 4, 1] } ] } ] })");
  // The body starts almost on the ground and flies into a wall whose face looks slightly
  // downwards. Being moved straight away from that face would take it through the floor, to a
  // height below 0.
  const Simulator::State end = Predict({0, 0.006f, 0.9f}, {0, 0, 10});
  EXPECT_EQ(end.Status, Grounded);
  EXPECT_GT(end.Position.y, 0);
}

TEST_F(GrenadeFlight, ReachesTheDeckOfTheCanyonsFootbridge) {
  Scenes::Open(R"({ "objects": [ { "name": "Bridge", "template": "props/canyon/bridge" } ] })");
  // The deck is 3 high, and the body rests 0.08 above it.
  EXPECT_NEAR(Predict({0, 8, 0}, {}).Position.y, 3.08f, 0.02f);
}

// The box is 1 high. A grenade that goes off ends at the point of contact, at 1, and one that
// rests ends at 1.082. A trigger does not stop it at all, so it falls through to the ground and
// ends at 0.082.
TEST_F(GrenadeFlight, GoesOffOnlyAtAnActorThatTakesDamage) {
  struct {
    const char* Layer;
    bool TakesDamage, Trigger;
    Simulator::Status End;
    float Height;
  } cases[] = {{"Actors", true, false, Exploded, 1},
               {"Actors", false, false, Grounded, 1.082f},
               {"Default", true, false, Grounded, 1.082f},
               {"Actors", true, true, Grounded, 0.082f}};
  for (const auto& each : cases) {
    Slab(0);
    Dummy* dummy = PlaceDummy("Box", {0, 0.5f, 0});
    dummy->Self()->Layer = Layers::Find(each.Layer);
    dummy->Get<Collider>()->Trigger = each.Trigger;
    // Takes away only the component that receives damage. The box itself stays, since the grenade
    // still comes to rest on top of it.
    if (!each.TakesDamage) Object::Destroy(dummy);
    Frame::Run();
    Simulator::State end = Predict({0, 3, 0}, {});
    EXPECT_EQ(end.Status, each.End);
    EXPECT_NEAR(end.Position.y, each.Height, 1e-3f);
  }
}

// --- in a soldier's hand ---
template <class Kind>
struct Thrower : Drill {
  Ref<Kind> Grenade;
  std::vector<Vec3> Blasts;

  // He has to reach his cover before a test starts, because the tests check when a throw makes him
  // look out of it.
  explicit Thrower(const char* name) {
    Grenade = Object::Instantiate(Assets::Load<Object>(name))->template Get<Kind>();
    He->Inventory->SetToSlot(0, Grenade.Get(), true);
    He->GoTo(CoverAt({0, 0, -8}));
    WaitForArrival();
    IK->LookAtPoint->SetPosition({1, 0, 4});
    GameEvents::Explosion.Add(nullptr, [this](Vec3 at) { Blasts.push_back(at); });
    Hear(Grenade->ThrowCompleted, "completed");
  }
  void Hold(float seconds) {
    He->Input->SetShooting(true);
    RunFor(seconds);
  }
  // The frame is needed for the soldier to notice that the trigger was released.
  void LetGo() {
    He->Input->SetShooting(false);
    Frame::Run();
  }
};

struct HandGrenade : Thrower<Weapon_Grenade> {
  std::shared_ptr<AmmoEntry> Supply = std::make_shared<AmmoEntry>();
  // The base class is built before these members, so Grenade is already set when they search below
  // it.
  Ref<LineRenderer> Line = Grenade->Self()->GetInChildren<LineRenderer>(true);
  Ref<Object> Marker = Grenade->Self()->FindDeep("Marker");

  HandGrenade() : Thrower("weapons/frag-grenade") {
    // The supply is filled and registered before he draws the grenade, since gripping one without
    // supply hides it.
    Supply->Set(2);
    Weapons->RegisterAmmoEntry(Grenade.Get(), Supply);
    Equip->ForceSelectWeapon(Grenade.Get());
    RunFor(0.5f);
  }
  // Holds after a finished throw and after one that was called off: nothing blocks a change of
  // weapon, the line is gone, and the marker is hidden and back below the grenade.
  void ExpectNothingStuck() {
    EXPECT_FALSE(Grenade->SwapLock() || Grenade->LookOutControlState() || Marker->Active());
    EXPECT_TRUE(Line->Points.empty() && Marker->IsBelow(Grenade->Self()));
  }
};

TEST_F(HandGrenade, LandsWhereItsLineEndedAndHitsAsItsUpgradesSay) {
  Grenade->BindWeaponData(Assets::Load<WeaponDataSO>("items/supplies/stick-grenade"));
  // Reads the item bound in the line before, so the two calls must keep this order.
  Grenade->ApplyWeaponUserData({});
  Grenade->DamageMultiplier = 2;
  Dummy *near = PlaceDummy("Near", {4.8f, 0.5f, 4.5f}), *far = PlaceDummy("Far", {-6, 0.5f, 4.5f});
  Hold(0.3f);
  EXPECT_TRUE(Grenade->IsActionPrepared() && Grenade->SwapLock() && Marker->Active());
  EXPECT_FALSE(Combat->LookOut->IsLookOut());
  // This is the width of the blast, not its radius. Near's closest face, at x = 4.3, is about 3.3
  // from the aim and within 3.8; Far's, at x = -5.5, is about 6.5 away and outside.
  EXPECT_FLOAT_EQ(Marker->WorldScale().x, 7.6f);
  Vec3 end = Line->Points.back();
  EXPECT_LT(Distance(end, {1, 0, 4}), 1);
  EXPECT_EQ(Line->Points.front(), Grenade->ShootPoint()->Position());

  LetGo();
  IK->LookAtPoint->SetPosition({-5, 0, 0});  // too late
  // The supply goes down when the grenade leaves the hand, not when the trigger is released.
  Wait([&] { return Supply->Reserve() == 1; });
  EXPECT_TRUE(Combat->LookOut->IsLookOut());
  EXPECT_FALSE(Grenade->Visual->Active());
  Grenade->ReleaseThrow();  // a second signal throws no second one
  RunFor(0.35f);
  EXPECT_TRUE(Combat->LookOut->IsLookOut());
  RunFor(3);
  ASSERT_EQ(Blasts.size(), 1u);
  // The real flight must end where the line shown at release ended, almost to the digit, although
  // the aim has moved since.
  EXPECT_LT(Distance(Blasts[0], end), 1e-4f);
  ASSERT_EQ(near->Hits.size(), 1u);
  EXPECT_EQ(near->Hits[0].Value, 480);
  EXPECT_TRUE(near->Hits[0].ByGrenade && near->Hits[0].SourceTag == "Player" && far->Hits.empty());
  EXPECT_EQ(Heard, Lines{"completed"});
  EXPECT_TRUE(Grenade->Visual->Active() && !Scenes::FindFirst<GrenadeProjectile>());
  EXPECT_GT(Scenes::FindObject("/Explosion")->Up().y, 0.999f);
  ExpectNothingStuck();
}

TEST_F(HandGrenade, WhatCallsAThrowOffCostsNoGrenade) {
  // Aims at a point given from the hand that no throw can reach, one close and below, the other
  // straight above. With no distance along the ground a division could give points that are not
  // finite, so the line is checked too. The hand's position is read again after the frame, because
  // he may have moved with the aim.
  auto aimAt = [&](Vec3 fromHand) {
    IK->LookAtPoint->SetPosition(Grenade->ShootPoint()->Position() + fromHand);
    Frame::Run();
    Grenade->SetAimTarget(Grenade->ShootPoint()->Position() + fromHand);
    Grenade->ActionPress();
    EXPECT_FALSE(Grenade->IsActionPrepared());
    for (Vec3 point : Line->Points) ASSERT_TRUE(std::isfinite(point.Length()));
    Grenade->ActionEnd(false);
  };
  // Calls a prepared throw off in seven ways. Some act while he still aims; those that begin with
  // LetGo act 0.4 seconds after the release, while the grenade has not yet left his hand.
  std::function<void()> cases[] = {[&] {
                                     aimAt({0, -1, 1});
                                   },
                                   [&] {
                                     aimAt({0, 9, 0});
                                   },
                                   [&] { Weapons->CancelMainAction(); },
                                   [&] { Supply->Set(0), LetGo(), Supply->Set(2); },
                                   [&] { LetGo(), RunFor(0.4f), Equip->ForceSelectWeapon(1); },
                                   [&] { LetGo(), RunFor(0.4f), He->PrepareToCutscene(), He->RestoreFromCutscene(); },
                                   [&] { Root->SetActive(false), Root->SetActive(true); }};
  for (auto& callOff : cases) {
    SCOPED_TRACE(&callOff - cases);
    Equip->ForceSelectWeapon(Grenade.Get());
    IK->LookAtPoint->SetPosition({1, 0, 4});
    Hold(0.5f);
    ASSERT_TRUE(Grenade->IsActionPrepared());
    callOff();
    // Most cases leave the trigger pressed. Releasing it after the throw was called off must not
    // throw either.
    LetGo();
    RunFor(1.5f);
    EXPECT_EQ(Supply->Reserve(), 2);
    ExpectNothingStuck();
  }
  EXPECT_TRUE(Heard.empty() && Blasts.empty());
}

TEST_F(HandGrenade, NeedsASupplyAndAFrameOfAiming) {
  // Pressed and released with no frame between, so there was never an aim to throw at.
  Grenade->ActionStart();
  Grenade->ActionEnd(false);
  EXPECT_FALSE(Grenade->ThrowingAction());
  Supply->Set(0);
  // Gripping it again makes the weapon look at the supply, which is now empty.
  Grenade->Grip();
  Hold(0.2f);
  EXPECT_FALSE(Grenade->ThrowingAction() || Grenade->Visual->Active());
}

TEST_F(HandGrenade, ItsRingEndsWithIt) {
  Hold(0.2f);
  Object::Destroy(Grenade->Self());
  RunFor(0.1f);
  EXPECT_FALSE(Marker);
}

TEST_F(HandGrenade, ATargetOutOfReachCountsAsOneAtFullReachAndHandHeight) {
  Vec3 far =
      *Object::Create("Plain")->Add<Weapon_Grenade>()->CalculateThrowVelocity({0, 1, 0}, {0, 9, 30}, {0, -10, 0});
  // The reach is 18 and the speed along the ground 15, so the flight lasts 18 / 15 = 1.2 seconds.
  // To come back to the hand's height in that time it must rise with 0.5 * 10 * 1.2 = 6; the
  // target's own height of 9 does not count.
  EXPECT_LT(Distance(far, {0, 0.5f * 10 * 18 / 15, 15}), 1e-4f);
  Hold(0.2f);
  Scenes::Open(R"({ "objects": [] })");  // left while he aims
  EXPECT_FALSE(Marker);
}

struct BotGrenade : Thrower<Weapon_BotGrenade> {
  BotGrenade() : Thrower("weapons/bot-grenade") { Equip->ForceSelectWeapon(Grenade.Get()); }
};

TEST_F(BotGrenade, OneThrowForEachGripWhichGoesOffNearItsAimWhenTheFuseEnds) {
  Dummy* victim = PlaceDummy("Victim", {2.5f, 0.5f, 4});
  Grenade->DamageMultiplier = 2;
  Hold(1);
  // A signal to release counts only after the trigger was let go.
  Grenade->ReleaseThrow();  // he still holds it
  EXPECT_TRUE(Combat->LookOut->IsLookOut() && Grenade->CanThrow);
  LetGo();
  Wait([&] { return Grenade->HasThrown; });
  // Pulling again after the throw does nothing, since CanThrow comes back only with a new grip, as
  // the end of this test shows.
  Hold(0.2f);
  EXPECT_FALSE(Grenade->ThrowingAction() || Grenade->Visual->Active());
  LetGo();
  // The wait starts after the 0.2 seconds of the second pull, so the fuse ends about 2.2 seconds
  // after the throw.
  EXPECT_NEAR(Wait([&] { return !Blasts.empty(); }), 2, 0.1f);
  EXPECT_LT(Distance(Blasts.at(0), {1, 0, 4}), 3);
  EXPECT_EQ(victim->Total(), 50);
  EXPECT_TRUE(Scenes::FindObject("/Explosion"));

  Equip->ForceSelectWeapon(1);
  Equip->ForceSelectWeapon(Grenade.Get());
  EXPECT_TRUE(Grenade->CanThrow && Grenade->Visual->Active());
}

TEST(ThrownGrenade, ThatFallsOffTheWorldEnds) {
  Scenes::Open("{}");
  Ref<Object> grenade = Object::Instantiate(Assets::Load<Object>("weapons/thrown/frag-grenade"));
  GrenadeTrajectorySimulator::Settings settings;
  settings.Gravity = {0, -9.81f, 0};
  // The scene is empty and the start speed is zero, so it falls without ever touching anything and
  // has to remove itself.
  grenade->Get<GrenadeProjectile>()->Launch({}, {}, settings, "Player");
  RunFor(30);
  EXPECT_FALSE(grenade);
}

TEST(LobbedBody, FliesAsLongAsItMayWithoutCrawlingOrClimbing) {
  Scenes::Open(R"({ "objects": [ { "components": [ { "type": "RigidbodyProjectile" } ] },
                                 { "components": [ { "type": "RigidbodyProjectile", "_maximumArcHeight": 1.226 } ] } ] })");
  auto all = Scenes::FindAll<RigidbodyProjectile>();
  // The body flies at 4 along the ground but for 2 seconds at most: 8 / 4 = 2, 10 / 4 = 2.5 is cut
  // to 2, and 4 / 4 = 1. No distance at all gets the full 2 seconds.
  for (auto [distance, time] : {std::pair{8.f, 2.f}, {10, 2}, {4, 1}, {0, 2}})
    EXPECT_FLOAT_EQ(all[0]->CalculateFlightTime({0, 0, distance}), time);
  // An arc of height 1.226 takes 2 * sqrt(2 * 1.226 / 9.81) = 1 second, which is shorter than the
  // 2 seconds and so decides.
  EXPECT_NEAR(all[1]->CalculateFlightTime({0, 0, 10}), 1, 1e-3f);
  // The distance along the ground is cut to 18, while the target's height stays as it was.
  EXPECT_EQ(all[0]->ClampEndPoint({0, 1, 0}, {30, 4, 0}), (Vec3{18, 4, 0}));
}

}  // namespace
