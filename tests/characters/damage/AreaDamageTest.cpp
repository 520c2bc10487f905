/*
 * Exercises damage that reaches more than one target or comes from contact: blasts, the ray
 * sphere, timed areas and collisions. Dummies record the hits they take, and the tests compare
 * count, value and direction with what the geometry or the clock demands. Timed cases move the
 * game clock themselves, so the results don't depend on real time.
 */
#include <gtest/gtest.h>

#include "characters/damage/CollisionDamage.h"
#include "characters/damage/DamageArea.h"
#include "characters/damage/ExplosionUtil.h"
#include "characters/damage/Hitbox.h"
#include "engine/physics/Rigidbody.h"
#include "tests/characters/Targets.h"

namespace {

TEST(Explosion, HitsEveryObjectOnce) {
  Scenes::Open("{}");
  Dummy* body = PlaceDummy("Body", {2, 0, 0});
  // The arm brings a second collider whose Hitbox leads to the same body, so the blast meets the
  // body twice but may hurt it only once.
  Object* arm = Object::Create("Arm", body->Self());
  arm->SetPosition({1, 0, 0});
  arm->Add<BoxCollider>();
  arm->Add<Hitbox>();
  Dummy* far = PlaceDummy("Far", {9, 0, 0});
  Dummy* thrower = PlaceDummy("Thrower", {0, 0, 2});
  Dummy* hand = PlaceDummy("Hand", {0, 0, 2}, thrower->Self());

  // SourceTag and ByGrenade carry over to the hit, but Fire gives way to Explosion, and value and
  // impulse come from the arguments, 80 and 300.
  DamageData more;
  more.Type = DamageTypes::Fire;
  more.SourceTag = "Player";
  more.ByGrenade = true;
  ExplosionUtil::Explosion({}, 4, 80, 300, false, thrower->Self(), &more);
  ASSERT_EQ(body->Hits.size(), 1u);
  const DamageData& hit = body->Hits[0];
  EXPECT_EQ(hit.Type, DamageTypes::Explosion);
  EXPECT_EQ(hit.Value, 80);
  EXPECT_EQ(hit.Impulse, 300);
  EXPECT_EQ(hit.Direction, Vec3(1, 0, 0));
  EXPECT_EQ(hit.DamagedObject, body->Self());
  EXPECT_EQ(hit.SourceTag, "Player");
  EXPECT_TRUE(hit.ByGrenade);
  EXPECT_TRUE(far->Hits.empty());
  EXPECT_TRUE(thrower->Hits.empty());
  EXPECT_EQ(hand->Hits.size(), 1u);  // only the very object is left out
}

TEST(Explosion, MayNeedToSeeItsTargets) {
  Scenes::Open("{}");
  Dummy* hidden = PlaceDummy("Hidden", {4, 0, 0});
  Dummy* open = PlaceDummy("Open", {0, 0, 4});
  Object* wall = Object::Create("Wall");
  wall->SetPosition({2, 0, 0});
  // The wall spans x from 1.9 to 2.1, right across the line from the blast to Hidden at x = 4.
  // Open lies along z, where nothing is in the way, and is struck on its near face: 4 - 0.5 = 3.5.
  wall->Add<BoxCollider>()->Size = {0.2f, 5, 5};
  ExplosionUtil::Explosion({}, 6, 10, 0, true, nullptr);
  EXPECT_TRUE(hidden->Hits.empty());
  ASSERT_EQ(open->Hits.size(), 1u);
  EXPECT_NEAR(open->Hits[0].Point.z, 3.5f, 1e-4f);

  // One that holds the blast's middle is reached, though no ray meets it.
  Dummy* inside = PlaceDummy("Inside", {0, 0.1f, 20});
  ExplosionUtil::Explosion({0, 0, 20}, 1, 10, 0, true, nullptr);
  ASSERT_EQ(inside->Hits.size(), 1u);
  EXPECT_EQ(inside->Hits[0].Point, inside->Self()->Position());

  // So is one that a rocket has struck, whatever stands behind it.
  PlaceDummy("Wall", {0, 0, 43});
  // The near face is at z = 39.5, so the blast starts a hair before it, on it and a hair inside
  // it. Each struck dummy is destroyed at once, or the next one would stand in the same place.
  for (float depth : {-1e-4f, 0.f, 1e-4f}) {
    Dummy* struck = PlaceDummy("Struck", {0, 0, 40});
    ExplosionUtil::Explosion({0, 0, 39.5f + depth}, 1, 10, 0, true, nullptr);
    EXPECT_EQ(struck->Hits.size(), 1u) << depth;
    Object::DestroyNow(struck->Self());
  }
}

TEST(Explosion, GoesOnWhenItsTargetsEndEachOther) {
  Scenes::Open("{}");
  std::vector<Dummy*> barrels;
  for (int i = 0; i < 4; ++i) barrels.push_back(PlaceDummy("Barrel", {float(i), 0, 0}));
  // Barrel 0 is hit by both blasts, so its handler runs twice. It asks the Ref each time, as a
  // plain pointer would dangle after the first run.
  Ref<Object> last = barrels[3]->Self();
  barrels[0]->WhenHit = [&] { Object::DestroyNow(last.Get()); };
  // The flag is set before the inner blast starts; that blast hits barrel 1 again and would
  // otherwise set off another without end. Barrel 2 gets one hit from each blast, two in all.
  barrels[1]->WhenHit = [&, once = false]() mutable {
    if (!std::exchange(once, true)) ExplosionUtil::Explosion({}, 5, 1, 0, false, nullptr);
  };
  ExplosionUtil::Explosion({}, 5, 1, 0, false, nullptr);
  EXPECT_EQ(barrels[2]->Hits.size(), 2u);
}

TEST(SphereRayCast, MeetsEachColliderOnce) {
  Scenes::Open("{}");
  PlaceDummy("Ahead", {0, 0, 3});
  PlaceDummy("Aside", {3, 0, 0})->Get<BoxCollider>()->Trigger = true;
  PlaceDummy("Behind", {0, 0, -3})->Self()->Layer = 4;
  // Aside is a trigger and doesn't count, which leaves Ahead and Behind; the mask with bit 4 drops
  // Behind. Steps of 360, 0 and -5 must give an empty result, not an endless loop.
  for (auto [step, ignored, count] : {std::tuple{5, 0u, 2}, {5, 1u << 4, 1}, {360, 0u, 0}, {0, 0u, 0}, {-5, 0u, 0}})
    EXPECT_EQ(int(SphereRayCast::Cast({}, Vec3::Forward, 5, step, LayerMask{ignored}).size()), count) << step;
  // The near face of Ahead is at z = 2.5, out of reach for a length of 2.
  EXPECT_TRUE(SphereRayCast::Cast({}, Vec3::Forward, 2, 5, {}).empty());
}

TEST(DamageArea, HurtsOnceASecond) {
  Scenes::Open(R"({ "objects": [ { "name": "Gas", "components": [ { "type": "DamageArea" } ] } ] })");
  Dummy* near = PlaceDummy("Near", {1, 0, 0});
  Dummy* far = PlaceDummy("Far", {5, 0, 0});
  // Nothing is due before the first full second. By 0.98 + 2.06 = 3.04 s three ticks have passed,
  // at 10 each.
  RunFor(0.98f);
  EXPECT_TRUE(near->Hits.empty());
  RunFor(2.06f);
  EXPECT_EQ(near->Hits.size(), 3u);
  EXPECT_EQ(near->Total(), 30);
  EXPECT_EQ(near->Hits[0].Type, DamageTypes::Gas);
  EXPECT_TRUE(far->Hits.empty());
}

// Holds an area that doesn't start by itself and counts its start, tick and end events, so that a
// test decides when time begins to run.
class DamageAreaTime : public testing::Test {
 protected:
  void SetUp() override {
    Scenes::Open(
        R"({ "objects": [ { "name": "Fire", "components": [ { "type": "DamageArea", "ActiveOnEnable": false } ] } ] })");
    Area = Scenes::FindFirst<DamageArea>();
    Area->StartEvent.Add(Area, [this] { ++Starts; });
    Area->TickEvent.Add(Area, [this] { ++Ticks; });
    Area->EndEvent.Add(Area, [this] { ++Ends; });
    Frame::Run();
  }
  // Runs frames until the area ends and returns the game time that took. It gives up after 100 s,
  // so an area that never ends fails the test instead of hanging it.
  float TimeLeft() {
    double begin = Clock::Game();
    while (Area->IsActive() && Clock::Game() < begin + 100) Frame::Run();
    return float(Clock::Game() - begin);
  }
  DamageArea* Area = nullptr;
  int Starts = 0, Ticks = 0, Ends = 0;
};

TEST_F(DamageAreaTime, ALongerTimeOnlyPutsOffTheEnd) {
  struct Case {
    float Left, Next, Then;
    int Starts;
  };
  // A second call can lengthen the time (8, then 10) but not shorten it (8, then 3 stays 8). With
  // 0.3 s left it counts as a new start, and a time of 0 ends the area right away. Even with two
  // starts EndEvent comes once.
  for (Case each : {Case{8, 10, 10, 1}, {8, 3, 8, 1}, {0.3f, 10, 10, 2}, {8, 0, 0, 2}}) {
    Starts = Ends = 0;
    Area->Activate(each.Left);
    Area->Activate(each.Next);
    EXPECT_NEAR(TimeLeft(), each.Then, 0.03f);
    EXPECT_EQ(Starts, each.Starts);
    EXPECT_EQ(Ends, 1);
  }
}

TEST_F(DamageAreaTime, HurtsAsOftenAtEveryFrameRate) {
  for (int rate : {10, 24, 30, 50, 60, 72, 90, 120, 144}) {
    // Most of these steps have no exact binary form, so their sums may land just beside a whole
    // second. The tick due at the very end must be neither lost nor doubled.
    Clock::SetStep(1. / rate);
    for (int seconds : {1, 3, 10}) {
      Ticks = 0;
      Area->Activate(float(seconds));
      TimeLeft();
      EXPECT_EQ(Ticks, seconds) << rate << " frames a second";
    }
  }
}

TEST_F(DamageAreaTime, EndsWhenItIsSwitchedOff) {
  Area->Activate(1.5f);
  RunFor(0.5f);
  Area->SetEnabled(false);
  EXPECT_FALSE(Area->IsActive());
  // Switching it on again doesn't resume the second that was left, so no tick comes.
  Area->SetEnabled(true);
  RunFor(5);
  EXPECT_EQ(Ticks, 0);
  // Neither the switching off nor a Deactive on an area that is already off raises EndEvent.
  Area->Deactive();
  EXPECT_EQ(Ends, 0);
  Area->ActivateInfinity();
  Area->DamageTickDelay = 0;  // once a frame, and no more
  Frame::Run(10);
  EXPECT_EQ(Ticks, 10);
  // The handler calls Deactive from inside the event. The area must be off by then, or the event
  // would raise itself again and again.
  Area->EndEvent.Add(Area, &DamageArea::Deactive);
  Area->Deactive();
  EXPECT_EQ(Ends, 1);
}

TEST(CollisionDamage, GrowsWithTheSpeed) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Beam", "components": [ { "type": "CollisionDamage", "DamageMask": ["Actors"] } ] } ] })");
  Dummy* soldier = PlaceDummy("Soldier", {});
  Object* leg = Object::Create("Leg", soldier->Self());
  auto* collider = leg->Add<BoxCollider>();
  leg->Layer = Layers::Find("Actors");
  auto* beam = Scenes::FindFirst<CollisionDamage>();
  // Plays one contact on the leg and returns the damage it caused. The hits are counted before and
  // after, so 0 means that no new hit came, not that an old value was read again.
  auto meet = [&](float speed) {
    Contact contact{{1, 2, 3}, {0, 1, 0}, {0, 3, 4}, nullptr, collider};
    size_t before = soldier->Hits.size();
    Hooks::Call(beam->Self(), Hook::CollisionEnter, Hooks::CollisionEnter,
                Collision{collider, leg, {0, -speed, 0}, std::span(&contact, 1)});
    return soldier->Hits.size() > before ? soldier->Hits.back().Value : 0;
  };
  // Below 3 there is no damage; from there it grows from 50 to 200, and 3.5 gives 125, the middle
  // of the two. The pause before each contact lets the next one count.
  for (auto [speed, damage] : {std::pair{2.9f, 0.f}, {3, 50}, {3.5f, 125}, {10, 200}}) {
    RunFor(0.22f);
    EXPECT_EQ(meet(speed), damage) << speed;
  }
  EXPECT_EQ(meet(10), 0);  // too soon
  // The contact's impulse is (0, 3, 4), whose length is 5.
  EXPECT_EQ(soldier->Hits.back().Impulse, 5);
  EXPECT_EQ(soldier->Hits.back().Direction, Vec3(0, -1, 0));
  RunFor(0.22f);
  // With both speeds at 5 there is no range to grow over, and the result stays at the lower 7. The
  // last 0 takes away the pause, so the two calls can follow each other directly.
  beam->SetSettings(5, 5, 7, 9, 0);
  EXPECT_EQ(meet(5), 7);
  EXPECT_EQ(meet(50), 7);
  leg->Layer = 0;
  EXPECT_EQ(meet(50), 0);
}

TEST(CollisionDamage, HurtsWhatACrateFallsOn) {
  Scenes::Open(R"({ "objects": [ { "name": "Crate", "at": [0, 4, 0], "components": [
    { "type": "BoxCollider" }, { "type": "Rigidbody" }, { "type": "CollisionDamage", "DamageMask": ["Default"] } ] } ] })");
  Dummy* below = PlaceDummy("Below", {});
  RunFor(2);
  ASSERT_EQ(below->Hits.size(), 1u);
  EXPECT_EQ(below->Hits[0].Value, 200);
  EXPECT_EQ(below->Hits[0].Type, DamageTypes::Impact);
  EXPECT_LT(below->Hits[0].Direction.y, -0.9f);
}

}  // namespace
