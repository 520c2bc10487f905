/*
 * Checks how single hits are described, routed and reduced. Types and sets compare by key,
 * receivers filter by type, and retargets, hitboxes and shot-through boards pass a hit on and
 * decide which answer the shooter gets. Armour then lowers the value by type. Most tests feed a
 * bare hit to OnDamage and look at both the answer and what a Dummy has recorded.
 */
#include <gtest/gtest.h>

#include "characters/damage/ArmorDataSO.h"
#include "characters/damage/DamageReceiver.h"
#include "characters/damage/ShotThrough.h"
#include "characters/rig/HumanoidBodyPart.h"
#include "tests/characters/Targets.h"

namespace {

DamageData Hit(const DamageType& type, float value) {
  DamageData damage;
  damage.Type = type;
  damage.Value = value;
  return damage;
}

// Keys compare with their case, and a type made without a key is not the same as None.
TEST(DamageType, IsItsKey) {
  EXPECT_EQ(DamageType{"fire"}, DamageTypes::Fire);
  EXPECT_NE(DamageType{"Fire"}, DamageTypes::Fire);
  EXPECT_NE(DamageType{}, DamageTypes::None);
  EXPECT_EQ(std::hash<DamageType>()({}), 0u);
}

TEST(DamageTypeSet, KeepsWhatItHeldWhenItWasFirstAsked) {
  EXPECT_FALSE(DamageTypeSet().Contains(DamageTypes::Fire));
  DamageTypeSet set({DamageTypes::Fire, {"acid"}});
  EXPECT_TRUE(set.Contains(DamageTypes::Fire));
  EXPECT_FALSE(set.Contains(DamageTypes::Gas));
  // Contains has already been asked, so the set answers from what it gathered then. New types read
  // into the record no longer change it: acid stays and gas doesn't come in.
  ReadRecord(*KindOf<DamageTypeSet>()->Record(), &set, Value(Value::Members{{"_types", Value(Value::List{"gas"})}}),
             {});
  EXPECT_TRUE(set.Contains({"acid"}));
  EXPECT_FALSE(set.Contains(DamageTypes::Gas));
}

TEST(DamageData, ReadsWellInLogs) {
  // The fields are filled by position, so a change of their order in DamageData breaks this line.
  DamageData damage{DamageTypes::RifleHard, 12.5f, {0, 0, 1}, {1, 2, 3}, {0, 1, 0}, 100, 7, nullptr, nullptr};
  EXPECT_EQ(damage.ToString(),
            "type:rifle_hard\nvalue:12.5\ndirection:(0, 0, 1)\npoint:(1, 2, 3)\nnormal:(0, 1, 0)\nimpulse:100\n"
            "distance:7\nhittedObject:null");
  Scenes::Open("{}");
  // An object that was hit is written as its full path from the root, a missing one as null.
  damage.HitObject = Object::Create("Head", Object::Create("Guard"));
  EXPECT_TRUE(damage.ToString().ends_with("\nhittedObject:/Guard/Head"));
}

TEST(DamageReceiver, TakesItsKindAndTellsTheScene) {
  Scenes::Open(R"({ "objects": [
    { "name": "Alarm", "active": false },
    { "name": "Barrel", "components": [ { "type": "DamageReceiver", "DamageType": "fire",
      "DamageEvents": [ { "target": "/Alarm", "call": "SetActive", "value": true } ] } ] } ] })");
  auto* receiver = Scenes::FindFirst<DamageReceiver>();
  Object* alarm = Scenes::FindObject("/Alarm");
  EXPECT_EQ(receiver->OnDamage(Hit(DamageTypes::Explosion, 5)), DamageResult::Rejected);
  EXPECT_FALSE(alarm->ActiveSelf());
  EXPECT_EQ(receiver->OnDamage(Hit(DamageTypes::Fire, 5)), DamageResult::Applied);
  EXPECT_TRUE(alarm->ActiveSelf());
  // With None as its own type the receiver stops filtering and takes gas as well.
  receiver->DamageType = DamageTypes::None;
  EXPECT_EQ(receiver->OnDamage(Hit(DamageTypes::Gas, 5)), DamageResult::Applied);
}

TEST(DamageRetarget, HandsOnFirstAndTellsThen) {
  Scenes::Open("{}");
  Dummy* owner = PlaceDummy("Owner", {});
  auto* retarget = Object::Create("Part")->Add<DamageRetarget>();
  size_t told = 0;
  // Adds the hits the owner has at the moment of the event. It comes to 1 only if the hit was
  // delivered first; an event raised before that would add 0.
  retarget->RetargetEvent.Add(owner, [&](DamageData) { told += owner->Hits.size(); });
  EXPECT_EQ(retarget->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Rejected);
  retarget->SetTarget(Object::Create("Nobody"));
  EXPECT_EQ(retarget->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Rejected);
  retarget->SetTarget(owner->Self());
  retarget->IsActive = false;
  EXPECT_EQ(retarget->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Rejected);
  EXPECT_EQ(told, 0u);
  retarget->IsActive = true;
  // The target's own answer comes back unchanged, and the event is raised even when that answer is
  // Ignored.
  owner->Answer = DamageResult::Ignored;
  EXPECT_EQ(retarget->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Ignored);
  EXPECT_EQ(told, 1u);
  // Put before the receiver on one object, it must not find itself.
  Object* both = Object::Create("Both");
  auto* first = both->Add<DamageRetarget>();
  Dummy* second = both->Add<Dummy>();
  // If the search returned the retarget itself, OnDamage would call itself without end.
  first->SetTarget(both);
  EXPECT_EQ(first->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Applied);
  EXPECT_EQ(second->Hits.size(), 1u);
}

TEST(Hitbox, FindsWhoTakesTheDamage) {
  Scenes::Open("{}");
  Dummy* body = PlaceDummy("Body", {});
  body->Answer = DamageResult::Destroyed;
  // The body is two levels up, so the search must climb past Shoulder, which has no receiver.
  auto* arm = Object::Create("Arm", Object::Create("Shoulder", body->Self()))->Add<HumanoidBodyPart>();
  arm->Self()->Add<Dummy>();  // what stands on the hitbox's own object doesn't count
  EXPECT_EQ(arm->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Destroyed);
  EXPECT_EQ(arm->GetDamagedObject(), body->Self());
  EXPECT_EQ(body->Hits.size(), 1u);

  Dummy* other = PlaceDummy("Other", {});
  other->Answer = DamageResult::Ignored;
  arm->SetDamageReceiver(other);
  EXPECT_EQ(arm->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Ignored);
  arm->SetDamageReceiver(other->Self());
  EXPECT_EQ(arm->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Ignored);
  // The cast picks the overload for a plain component. A collider takes no damage, so the hit is
  // rejected, and the arm doesn't go back to the body, which would have answered Destroyed.
  arm->SetDamageReceiver(static_cast<Component*>(other->Get<BoxCollider>()));
  EXPECT_EQ(arm->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Rejected);
  EXPECT_EQ(arm->GetDamagedObject(), arm->Self());
  EXPECT_EQ(other->Hits.size(), 2u);

  auto* alone = Object::Create("Alone")->Add<Hitbox>();
  EXPECT_EQ(alone->OnDamage(Hit(DamageTypes::Fire, 1)), DamageResult::Rejected);
  EXPECT_EQ(alone->GetDamagedObject(), alone->Self());
}

TEST(ShotThrough, HitsWhatStandsBehind) {
  Scenes::Open("{}");
  Object* board = Object::Create("Board");
  board->Add<BoxCollider>()->Size = {1, 1, 0.1f};
  auto* front = board->Add<ShotThrough>();
  front->DamagageReduceMultiplier = 0.5f;
  // The board reaches from z = -0.05 to 0.05. The shot enters at -0.05 and goes on 0.11 further,
  // at 0.06, just behind the back face; a smaller step than the board's depth would start it
  // inside.
  front->Thickness = 0.11f;
  DamageData shot = Hit(DamageTypes::RifleHard, 40);
  shot.Direction = {0, 0, 1};
  shot.Point = {0, 0, -0.05f};
  EXPECT_EQ(front->OnDamage(shot), DamageResult::Rejected);  // only air behind

  Dummy* dummy = PlaceDummy("Dummy", {0, 0, 5});
  dummy->Answer = DamageResult::Rejected;
  // The board answers Applied although the dummy rejects the hit. The value is 40 * 0.5 = 20, and
  // the point is the dummy's near face, 5 - 0.5.
  EXPECT_EQ(front->OnDamage(shot), DamageResult::Applied);
  ASSERT_EQ(dummy->Hits.size(), 1u);
  EXPECT_EQ(dummy->Hits[0].Value, 20);
  EXPECT_NEAR(dummy->Hits[0].Point.z, 4.5f, 1e-4f);
  EXPECT_EQ(dummy->Hits[0].HitObject, dummy->Self());

  // The new shot starts at -0.051, before the board, and meets it again. It must end there instead
  // of repeating for ever, so the dummy gets nothing more.
  front->Thickness = 0;  // its own shot comes back to it, and ends there
  shot.Point.z = -0.051f;
  front->OnDamage(shot);
  EXPECT_EQ(dummy->Hits.size(), 1u);
}

TEST(ArmorDataSO, AbsorbsByKind) {
  ArmorDataSO armor;
  ArmorAbsorptionTableSO table;
  // Fire leaves 40 * (1 - 0.25) = 30, and the first entry for a type wins, or the last one would
  // leave 0. Gas would fall to -20 and stops at 0, while -1 for Heavy raises the damage to 80.
  // Impact isn't listed and passes whole.
  table.Items = {{DamageTypes::Fire, 0.25f, 0},
                 {DamageTypes::Gas, 1.5f, 0},
                 {DamageTypes::Heavy, -1, 0},
                 {DamageTypes::Fire, 1, 0}};
  float left = 0;
  armor.Absorb(Hit(DamageTypes::Fire, 40), left);
  EXPECT_EQ(left, 40);
  armor.AbsorptionTable = &table;
  for (auto [type, expected] : {std::pair{DamageTypes::Fire, 30.f},
                                {DamageTypes::Gas, 0},
                                {DamageTypes::Heavy, 80},
                                {DamageTypes::Impact, 40}}) {
    armor.Absorb(Hit(type, 40), left);
    EXPECT_EQ(left, expected) << type.Key;
  }
}

}  // namespace
