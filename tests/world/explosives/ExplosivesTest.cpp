/*
 * Sets off barrels, charges, cylinders, hooks and burning bodies, and checks the order, the reach
 * and the timing of what follows. The fixture opens the objects over a flat floor, appends the
 * name of whatever explodes to Told, and strikes by name through Hit. Told therefore reads as a
 * history: its letters give both order and count. Most timings are bracketed by two runs, one
 * ending before the event and one after it. A test also fails if anything was logged at warning
 * level or above.
 */
#include <gtest/gtest.h>

#include "world/explosives/ExplodingObject.h"
#include "world/explosives/HitReceivers.h"
#include "world/explosives/PhysicsEffectors.h"
#include "world/explosives/SkinnedBodyFire.h"
// Last, for the short names that it brings.
#include "tests/characters/Targets.h"

namespace {

struct Explosives : testing::Test {
  LogCatcher Logged;
  std::string Told;

  // The text goes into the list of root objects, several of them parted by commas. The floor box
  // is centred at y = -0.5 and 1 thick, so its top lies at y = 0.
  void Open(std::string_view objects) {
    Scenes::Open(format(R"({{ "objects": [ {},
      {{ "components": [ {{ "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [90, 1, 90] }} ] }} ] }})",
                        objects));
    // Listeners are added after opening, so objects created later in a test are not recorded.
    for (auto* each : Scenes::FindAll<ExplodingObject>())
      each->ConditionEvent.Add(nullptr, [this](ICondition* it) { Told += it->GetConditionObject()->Name; });
    Frame::Run();
  }
  static DamageResult Hit(const char* name, DamageType type = DamageTypes::RifleLight) {
    Object* object = Scenes::FindObject(name);
    // The hit lands a little above the object's origin on its -z side and travels along +z, with
    // the normal facing back at the shooter.
    DamageData damage{type, 400, {0, 0, 1}, object->ToWorld({0, 0.2f, -0.1f}), {0, 0, -1}, 0, 0, object, object};
    return object->Get<IDamageable>()->OnDamage(damage);
  }
  // A test that expects warnings has to empty Logged.Messages before it ends.
  void TearDown() override {
    for (const LogMessage& message : Logged.Messages) EXPECT_LT(message.Level, LogLevel::Warning) << message.Text;
  }
};

TEST_F(Explosives, AChainGoesUpWithinOneHitEachOnce) {
  Open(
      R"({ "name": "A", "components": [ { "type": "BoxCollider" }, { "type": "ExplodingObject", "DetachableObject": "Lid" } ],
            "objects": [ { "name": "Lid" } ] },
          { "name": "B", "at": [2, 0, 0], "components": [ { "type": "BoxCollider" }, { "type": "ExplodingObject" } ] },
          { "name": "Charge", "at": [1, 0, 0], "components": [ { "type": "BoxCollider" },
            { "type": "ExplodingObject", "CanReceiveDamage": false } ] })");
  Dummy* dummy = PlaceDummy("Dummy", {1, 0, 1});
  EXPECT_EQ(Hit("Charge"), DamageResult::Rejected);
  EXPECT_EQ(Hit("A"), DamageResult::Applied);
  // B is set off from within A's explosion and reports first; A reports when its own is done.
  // Charge, which can't receive damage, is missing although it stands between them.
  EXPECT_EQ(Told, "BA");
  // The dummy is equally far from A and B, so each blast gives 100.
  EXPECT_EQ(dummy->Total(), 200);
  Frame::Run();
  // Lid was moved out to the scene root before A was destroyed, or it would have gone with it.
  EXPECT_TRUE(!Scenes::FindObject("A") && Scenes::FindObject("/Lid"));
}

TEST_F(Explosives, ABarrelLeavesItsSootOnTheGround) {
  Open(R"({ "name": "A", "template": "props/barrel-explosive" })");
  Hit("A");
  RunFor(0.3f);
  Object* soot = Scenes::FindObject("A")->FindDeep("Soot");
  EXPECT_TRUE(soot->Active());
  // Just above the floor's top at y = 0, wherever the barrel itself was hit.
  EXPECT_NEAR(soot->Position().y, 0.03f, 1e-3f);
}

TEST_F(Explosives, AShotHookDropsItsLoadOnceOnWhoeverIsBelowWhenItLands) {
  Open(R"({ "name": "Jib", "template": "props/harbour/jib", "at": [10, 0, 0] })");
  Dummy *below = PlaceDummy("Below", {11, 0, 0}), *aside = PlaceDummy("Aside", {15, 0, 0});
  Hit("/Jib/Hook");
  RunFor(0.6f);
  Hit("/Jib/Hook");  // neither hastens it nor begins anew
  // At 0.6 s the load is still in the air, so nobody below has been hurt yet.
  EXPECT_NEAR(Scenes::FindObject("/Jib/Load")->Position().y, 1.2f, 0.2f);
  EXPECT_EQ(below->Total(), 0);
  RunFor(0.3f);
  EXPECT_EQ(Told, "Hook");
  RunFor(1);
  EXPECT_EQ(below->Total(), 300);
  // Aside stands 4 m further along than Below, out of the load's reach.
  EXPECT_EQ(aside->Total(), 0);
}

TEST_F(Explosives, ABlastLiftsASoldierOffHisFeet) {
  Open(
      R"({ "template": "fx/level-services" }, { "components": [ { "type": "Camera" } ] }, { "name": "A", "template": "props/barrel-explosive" },
          { "name": "Bot", "template": "bot", "at": [2, 0, 0] })");
  Object* hips = Scenes::FindObject("Bot")->FindDeep("hips");
  float before = hips->Position().y;
  Hit("A");
  RunFor(0.5f);
  EXPECT_GT(hips->Position().y, before + 0.7f);
  // Thrown away from the barrel at the origin, having stood at x = 2.
  EXPECT_GT(hips->Position().x, 2.4f);
  // TearDown would otherwise fail the test on these messages.
  Logged.Messages.clear();  // he has no ground to walk on
}

TEST_F(Explosives, APuncturedCylinderJetsAwayAndExplodesWhenThatEnds) {
  Open(
      R"({ "name": "A", "template": "props/gas-cylinder" }, { "name": "B", "template": "props/gas-cylinder", "at": [30, 0, 0] })");
  Ref<PhysicsThrustEffector> jet = Scenes::FindFirst<PhysicsThrustEffector>();
  // Gas doesn't puncture the cylinder; the rifle hit that follows does.
  Hit("A", DamageTypes::Gas);
  EXPECT_FALSE(jet->IsActive());
  Hit("A");
  // The jet points back out of the side that was hit, tilted from the normal by about 45 to 59
  // degrees.
  EXPECT_NEAR(Angle(jet->Self()->Forward(), {0, 0, -1}), 52, 7.1f);
  Hit("B");
  // An explosion sets off the already punctured B early, while A is still jetting after a second.
  Hit("B", DamageTypes::Explosion);
  RunFor(1);
  Hit("A");  // doesn't start it anew
  EXPECT_EQ(Told, "B");
  EXPECT_GT(Scenes::FindObject("A")->Position().Length(), 0.2f);
  RunFor(0.6f);
  // A's jet lasts between 1 and 1.6 s. Had the hit at 1 s begun it anew, it would still be running
  // here.
  EXPECT_EQ(Told, "BA");
}

TEST_F(Explosives, ATruckLeapsAndACanHops) {
  Open(
      R"({ "name": "Truck", "template": "props/truck-explosive" }, { "name": "Can", "template": "props/can", "at": [20, 0, 0] })");
  Hit("Truck");
  Hit("Can");
  RunFor(0.4f);
  EXPECT_EQ(Told, "Charge");
  EXPECT_GT(Scenes::FindObject("/Truck")->Position().y, 0.5f);
  // The can hops along the shot's +z.
  EXPECT_GT(Scenes::FindObject("Can")->Position().z, 0.4f);
  EXPECT_TRUE(Scenes::FindFirst<PhysicsShootTarget>()->IsComplete());
}

TEST_F(Explosives, ADetectorHandsOnWhatItMayDetect) {
  // The detector's own event switches it off during the first hit, which still counts as applied;
  // the second is turned away.
  Open(R"({ "name": "A", "components": [ { "type": "HitDamageDetector", "DamageMultiplier": 0.5,
            "HitEvent": [ { "target": ".", "call": "SetCanDetect", "value": false } ] } ] })");
  Scenes::FindFirst<HitDamageDetector>()->HitEvent.Add(nullptr,
                                                       [&](DamageData hit) { Told += format("{}", hit.Value); });
  EXPECT_EQ(Hit("A"), DamageResult::Applied);
  EXPECT_EQ(Hit("A"), DamageResult::Rejected);
  // 400 times the multiplier of 0.5, told a single time.
  EXPECT_EQ(Told, "200");
}

TEST_F(Explosives, ABodyBurnsForTheLongerTimeAndTicksTenTimesASecond) {
  Open(R"({ "components": [ { "type": "SkinnedBodyFire" } ] })");
  auto* fire = Scenes::FindFirst<SkinnedBodyFire>();
  int ticks = 0;
  fire->BurnEvent.Add(nullptr, [&] { Told += "("; });
  fire->EndEvent.Add(nullptr, [&] { Told += ")"; });
  fire->BurnTickEvent.Add(nullptr, [&] { ++ticks; });
  // A burn of no length still gives both its start and its end, at once.
  fire->BurnStart(0);
  EXPECT_EQ(Told, "()");
  fire->BurnStart(1);
  fire->BurnStart(2);
  fire->BurnStart(1);
  // Past the first call's 1 s, so the 2 s one governs and the later, shorter one didn't cut it
  // down. 1.64 lies between the 16th tick and the 17th at 1.7 s.
  RunFor(1.64f);
  EXPECT_EQ(ticks, 16);
  fire->BurnStart(5);  // it was nearly out
  fire->SetEnabled(false);
  RunFor(1);
  // The four calls after the first pair opened a burn twice, and switching the component off
  // closed it: 5 s could not have run out in one.
  EXPECT_EQ(Told, "()(()");
  EXPECT_EQ(ticks, 16);
}

}  // namespace
