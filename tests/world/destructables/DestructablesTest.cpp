/*
 * Strikes breakable objects with made-up blows and checks when they give way and what they set
 * off. Blow builds the damage with value and impulse apart, because some kinds wear by the one and
 * some by the other. The tests then look at views, active flags, spawned roots or event counts,
 * and often strike again to show that a broken thing does not break twice.
 */
#include <gtest/gtest.h>

#include "world/destructables/DestructableObject.h"
// Last, for the short names that it brings.
#include "tests/characters/Targets.h"
#include "world/destructables/DestructablePartial.h"

namespace {

// The direction is +z and the surface normal +x, so a test can tell which of them an effect
// follows.
DamageData Blow(float value, float impulse) {
  return {DamageTypes::RifleLight, value, {0, 0, 1}, {0, 0, 1}, {1, 0, 0}, impulse, 0, nullptr, nullptr};
}

TEST(Destructables, BreaksBelowOneHealthAndRejectsWhatFollows) {
  Scenes::Open(
      R"({ "objects": [ { "components": [ { "type": "DestructableObject", "NormalView": "Whole", "DestroyView": "Broken" } ],
    "objects": [ { "name": "Whole" }, { "name": "Broken", "active": false } ] } ] })");
  auto* crate = Scenes::FindFirst<DestructableObject>();
  // From a health of 100 this leaves 1, which still stands; the next 0.5 leaves 0.5, which is
  // below one and breaks it.
  crate->OnDamage(Blow(99, 500));
  EXPECT_FALSE(crate->IsDestroyed());
  EXPECT_EQ(crate->OnDamage(Blow(0.5f, 0)), DamageResult::Applied);
  EXPECT_TRUE(crate->DestroyView->Active() && !crate->NormalView->Active());
  EXPECT_EQ(crate->OnDamage(Blow(1, 0)), DamageResult::Rejected);
}

TEST(Destructables, TheKindThatGoesByPushBurstsOnceWhereItWasHit) {
  Scenes::Open(R"({ "objects": [ { "components": [
    { "type": "DestructableImpulseObjectParticle", "IsNormalView": true, "DestructParticle": "fx/burst-plank" } ] } ] })");
  Frame::Run();
  auto* lamp = Scenes::FindFirst<DestructableObject>();
  // A value of 500 without any push does nothing to this kind.
  lamp->OnDamage(Blow(500, 0));
  EXPECT_TRUE(lamp->Self()->Active());
  lamp->OnDamage(Blow(0, 100));
  lamp->OnDamage(Blow(0, 100));
  EXPECT_FALSE(lamp->Self()->Active());
  // The lamp and one burst: the second push found it already gone and spawned nothing.
  ASSERT_EQ(Scenes::Active()->Roots().size(), 2u);
  // The burst faces along the normal, not along the shot.
  EXPECT_NEAR(Scenes::Active()->Roots()[1]->Forward().x, 1, 1e-4f);
}

TEST(Destructables, AStandInWakesItsPiecesOnlyForAHitThatGoesOn) {
  Scenes::Open(
      R"({ "objects": [ { "components": [ { "type": "DestructableObjectOptimizer" } ], "objects": [ { "name": "Piece" } ] } ] })");
  auto* standIn = Scenes::FindFirst<DestructableObjectOptimizer>();
  standIn->OnDamage(Blow(7, 0));
  EXPECT_FALSE(standIn->Self()->Child(0)->Active());
  Dummy* behind = PlaceDummy("Behind", {0, 0, 9});
  behind->WhenHit = [&] { standIn->OnDamage(Blow(7, 0)); };
  standIn->OnDamage(Blow(7, 0));
  EXPECT_TRUE(standIn->Self()->Child(0)->Active());
  EXPECT_EQ(behind->Total(), 7);
}

TEST(Destructables, APieceIsWornByPushOrByDamageThatPushesEnough) {
  struct {
    bool ByImpulse;
    float Value, Impulse;
    // With ImpulseAsDamage the push alone counts, so 99 without impulse does nothing. Otherwise
    // the push is a gate at 5: an impulse of 4 blocks even 99, while 5 lets a value of 1 through.
    bool Breaks;
  } cases[] = {{true, 0, 1, true}, {true, 99, 0, false}, {false, 99, 4, false}, {false, 1, 5, true}};
  for (const auto& each : cases) {
    auto* piece = Object::Create("Piece")->Add<DestructablePartialDoorPart>();
    piece->ImpulseAsDamage = each.ByImpulse;
    piece->ImpulseDamageBarrier = 5;
    int told = 0;
    piece->ConditionEvent.Add(nullptr, [&](ICondition*) { ++told; });
    piece->OnDamage(Blow(each.Value, each.Impulse));
    piece->OnDamage(Blow(each.Value, each.Impulse));
    // The same blow lands twice, yet the event may come once at most; the bool compares as 0 or 1.
    EXPECT_EQ(told, each.Breaks);
  }
}

}  // namespace
