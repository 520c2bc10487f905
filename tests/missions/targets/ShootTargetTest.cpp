/*
 * Shoots at props with a ray and checks how they take damage, fall and report their completion.
 * Place opens a scene with a single prop at the origin, and Shoot sends one shot along z at a
 * given x and height, passing the damage to whatever the ray meets first.
 */
#include "missions/targets/ShootTarget.h"

#include <gtest/gtest.h>

#include "characters/targets/AttackTarget.h"
#include "core/events/GameEvents.h"
#include "engine/physics/Physics.h"
#include "engine/render/renderers/Renderer.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

Object* Place(std::string_view prop) {
  Scenes::Open(format(R"({{ "objects": [ {{ "name": "It", "template": "props/{}" }} ] }})", prop));
  // One frame lets the prop start before it is used.
  Frame::Run();
  return Scenes::FindObject("It");
}

DamageResult Shoot(float x, float y, float value) {
  RayHit hit;
  // Ignored also stands for a ray that met nothing, which the bottle's test relies on. Whatever is
  // hit must carry an IDamageable.
  if (!Physics::Raycast({x, y, -5}, Vec3::Forward, hit)) return DamageResult::Ignored;
  return hit.Self()->Get<IDamageable>()->OnDamage(
      {DamageTypes::RifleLight, value, Vec3::Forward, hit.Point, hit.Normal, 0, 0, nullptr, hit.Self()});
}

TEST(ShootTargets, RocksUnderHitsAndFallsWhenNoHealthIsLeft) {
  auto* target = Place("target")->Get<ShootTarget>();
  Object* plate = target->Self()->Find("Plate");
  int told = 0;
  target->ConditionEvent.Add(nullptr, [&](ICondition*) { ++told; });
  // 49.5 leaves the target standing and the next 0.5 fells it, so its health is used up at exactly
  // 50.
  Shoot(0, 1.15f, 49.5f);
  RunFor(0.12f);
  EXPECT_GT(plate->Up().z, 0.04f);
  RunFor(3);
  EXPECT_TRUE(plate->Up().y > 0.999f && target->IsAlive());
  EXPECT_EQ(Shoot(0, 1.15f, 0.5f), DamageResult::Applied);
  // The fallen target is still hit but takes no more, and its condition is not told twice.
  EXPECT_EQ(Shoot(0, 1.15f, 1), DamageResult::Rejected);
  RunFor(0.6f);
  EXPECT_GT(plate->Up().z, 0.95f);
  EXPECT_EQ(told, 1);
  EXPECT_FALSE(Scenes::FindFirst<AttackTarget>()->IsActive());
}

TEST(ShootTargets, AnyHitInTheHeadIsTheLast) {
  auto* target = Place("target")->Get<ShootTarget>();
  int headshots = 0;
  GameEvents::ActorHeadshotted.Add(nullptr, [&](DamageData hit) { headshots += hit.IsHeadshot; });
  // A damage of 1 is enough here, though 49.5 on the plate was not.
  Shoot(0, 1.62f, 1);
  EXPECT_TRUE(target->IsComplete());
  EXPECT_EQ(headshots, 1);
}

TEST(ShootTargets, ABurstBottleStopsNoShot) {
  Object* bottle = Place("bottle");
  Shoot(0, 0.2f, 5);
  EXPECT_TRUE(bottle->Get<ICondition>()->IsComplete());
  // The ray now finds nothing where the bottle stood.
  EXPECT_EQ(Shoot(0, 0.2f, 5), DamageResult::Ignored);
}

TEST(ShootTargets, ADoorShowsItsPiecesAtTheFirstHitAndAnUpperOneFallsWithTheOneBelow) {
  Object* door = Place("door-planks");
  auto drawn = [&] { return std::ranges::count_if(door->GetAllInChildren<Renderer>(), &Renderer::Enabled); };
  auto* target = door->Get<ShootTargetDestructible>();
  EXPECT_EQ(drawn(), 1);
  Shoot(0, 0.5f, 1);
  EXPECT_EQ(drawn(), 6);  // also the one that was hit and held
  auto height = [&](std::string_view piece) { return door->Find(piece)->Position().y; };
  Shoot(0, 0.5f, 30);
  RunFor(1.5f);
  // The middle column is down, two of six pieces, and 66.7 is four sixths of 100. Its neighbour
  // still stands at full height.
  EXPECT_NEAR(target->Health(), 66.7f, 0.1f);
  EXPECT_LT(height("Piece5"), 1);
  EXPECT_NEAR(height("Piece4"), 1.575f, 0.01f);
  // The two outer lower pieces go next and take the upper ones with them.
  for (float x : {-0.4f, 0.4f}) Shoot(x, 0.5f, 30);
  RunFor(1.5f);
  EXPECT_TRUE(target->IsComplete() && !target->IsAlive());
  EXPECT_TRUE(height("Piece4") < 1 && height("Piece6") < 1);
}

}  // namespace
