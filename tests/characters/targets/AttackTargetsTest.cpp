/*
 * Checks how a target is chosen among those in the scene, how it tells of threats, and how
 * factions regard each other. The searches are static and take no list: they find what Place has
 * added, so the tests that use it open an empty scene first. Threats are kept by the target itself
 * and reach listeners and the selection ring as changes of state.
 */
#include <gtest/gtest.h>

#include "characters/targets/AttackTargets.h"
#include "characters/targets/FactionData.h"
#include "tests/World.h"

namespace {

AttackTarget* Place(float x, int priority = 0, int tag = 0) {
  Object* object = Object::Create("Target");
  object->SetPosition({x, 0, 0});
  auto* target = object->Add<SelectableAttackTarget>();
  target->Priority = priority;
  target->Tag = tag;
  return target;
}

TEST(AttackTargets, ChooseByDistanceAndPriority) {
  Scenes::Open("{}");
  Ref<AttackTarget> found;
  EXPECT_FALSE(AttackTargets::TryGetNearest({}, found));
  AttackTarget* left = Place(-5, 1);
  AttackTarget* right = Place(5, 1, 3);
  AttackTarget* boss = Place(50, 2);
  AttackTarget* dead = Place(1, 9, 7);
  // The nearest to most searches and the highest in priority, yet passed over by them once
  // disabled.
  dead->DisableTarget();

  EXPECT_TRUE(AttackTargets::TryGetNearest({}, found));
  EXPECT_EQ(found, left);  // the earlier one of two
  AttackTargets::TryGetNearest({}, found, left);
  EXPECT_EQ(found, right);
  // Only targets with tag 3 count here, so the left one loses although it stands on the very spot.
  AttackTargets::TryGetNearest({-5, 0, 0}, found, nullptr, 3);
  EXPECT_EQ(found, right);
  AttackTargets::TryGetPriorityTarget({}, found);
  EXPECT_EQ(found, boss);
  // Without the boss two of priority 1 remain, and distance decides: 4 to the right one, 6 to the
  // left.
  AttackTargets::TryGetPriorityTarget({1, 0, 0}, found, boss);
  EXPECT_EQ(found, right);
  // Equal and huge scores still give a result, and the earlier target wins the tie.
  AttackTargets::TryGetNearestBy(found, nullptr, nullptr, [](AttackTarget*) { return 1e30f; });
  EXPECT_EQ(found, left);
  AttackTargets::TryGetFirst(found, nullptr, [&](AttackTarget* target) { return target != left; });
  EXPECT_EQ(found, right);
  EXPECT_FALSE(AttackTargets::TryGetFirst(found, nullptr, [](AttackTarget*) { return false; }));
  // A search that fails also clears the result of the one before.
  EXPECT_FALSE(found);

  // Bots look for the player by his faction, dead or alive.
  EXPECT_EQ(AttackTargets::GetFirst(7), dead);
  dead->SetEnabled(false);
  EXPECT_EQ(AttackTargets::GetFirst(7), nullptr);
  right->SetAimTransform(boss->Self());
  AttackTargets::TryGetNearest({49, 0, 0}, found, boss);
  EXPECT_EQ(found, right);
  Scenes::Open("{}");
  EXPECT_FALSE(AttackTargets::TryGetFirst(found));
}

TEST(AttackTarget, TellsWhenItIsThreatened) {
  Scenes::Open("{}");
  AttackTarget* target = Place(0);
  Object *grenade = Object::Create("Grenade"), *rocket = Object::Create("Rocket");
  std::string told;
  target->PotentialDamageStateChanged.Add(target, [&](bool threatened) { told += threatened ? "+" : "-"; });
  target->AddPotentialDamageSource(nullptr);
  target->AddPotentialDamageSource(grenade);
  target->AddPotentialDamageSource(grenade);
  target->AddPotentialDamageSource(rocket);
  // Null is ignored and the grenade counts once, however often it is added.
  EXPECT_EQ(target->PotentialDamageSourcesCount(), 2);
  target->RemovePotentialDamageSource(grenade);
  target->RemovePotentialDamageSource(grenade);
  // Told only when the first source comes and, below, when the last one goes; clearing an empty
  // set is silent.
  EXPECT_EQ(told, "+");
  target->RemovePotentialDamageSource(rocket);
  EXPECT_EQ(told, "+-");
  target->ClearPotentialDamageSources();
  target->AddPotentialDamageSource(rocket);
  target->ClearPotentialDamageSources();
  EXPECT_EQ(told, "+-+-");
  target->AddPotentialDamageSource(rocket);
  Object::DestroyNow(rocket);
  // A destroyed source no longer counts, though nobody removed it.
  EXPECT_FALSE(target->PotentialDamageExists());
}

TEST(SelectableAttackTarget, ShowsSelectionAndThreat) {
  Scenes::Open(R"({ "objects": [ { "name": "Guard", "components": [
      { "type": "SelectableAttackTarget", "enabled": false },
      { "type": "AttackTargetHighlight", "Target": ".", "Selection": "Ring" } ],
    "objects": [ { "name": "Ring" } ] } ] })");
  auto* target = Scenes::FindFirst<SelectableAttackTarget>();
  Object* ring = Scenes::FindObject("/Guard/Ring");
  target->AddPotentialDamageSource(ring);
  Frame::Run();
  EXPECT_FALSE(ring->ActiveSelf());
  EXPECT_FALSE(target->IsMarked);
  target->SetEnabled(true);
  // The threat came while the target was disabled, and is shown as soon as it is enabled.
  EXPECT_TRUE(target->IsMarked);
  target->ClearPotentialDamageSources();
  EXPECT_FALSE(target->IsMarked);
  target->SelectTarget();
  EXPECT_TRUE(ring->ActiveSelf());
  target->SetEnabled(false);
  EXPECT_FALSE(ring->ActiveSelf());
  target->AddPotentialDamageSource(ring);
  EXPECT_FALSE(target->IsMarked);  // it no longer listens
}

TEST(FactionData, EnemiesNeedNotAnswer) {
  FactionData player{"Player", 0, {1}}, bots{"Bots", 1, {}};
  EXPECT_TRUE(player.IsEnemy(bots));
  EXPECT_FALSE(bots.IsEnemy(player));
  EXPECT_FALSE(player.IsEnemy(0));
}

}  // namespace
