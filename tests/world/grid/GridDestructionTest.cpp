/*
 * Breaks structures made of linked blocks and checks what falls with them and how much health is
 * left. Column stacks blocks on an anchored lowest one and links neighbours both ways, so whatever
 * stands above a broken block loses its hold. A frame must run after building, since blocks refuse
 * damage until the structure has started. Health is the share of counted blocks still standing,
 * measured down to the destruction threshold. Fire comes in as a second way to lose blocks,
 * through an IgnitionHandler given to the structure.
 */
#include <gtest/gtest.h>

#include "characters/damage/CollisionDamage.h"
#include "enemies/burning/IgnitionHandler.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "world/grid/GridDestructionBlock.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

// By default a kind and tier that break a plain block in one blow.
DamageData Blow(const DamageType& type = DamageTypes::Heavy, int tier = 2) {
  DamageData damage;
  damage.Type = type;
  damage.DestructionTier = tier;
  return damage;
}

// A column of blocks on an anchored one. It starts with the next frame.
struct Column {
  GridDestructionObject* Whole = Object::Create("Column")->Add<GridDestructionObject>();

  explicit Column(size_t height) {
    for (size_t i = 0; i < height; ++i) {
      Object* object = Object::Create("Block", Whole->Self());
      object->SetPosition({0, float(i), 0});
      object->Add<MeshRenderer>();
      auto* block = object->Add<GridDestructionBlock>();
      // Keeps a broken block from dropping as a body of its own, unless a test asks for it.
      block->DropAsRigidbodyChance = 0;
      block->IsAnchored = i == 0;
      Whole->_blocks.push_back(block);
      if (i == 0) continue;
      // Both links are needed: support is followed from block to block, down to the anchor.
      block->Neighbors.push_back(Whole->_blocks[i - 1]);
      Whole->_blocks[i - 1]->Neighbors.push_back(block);
    }
  }
  GridDestructionBlock& operator[](size_t i) const { return *Whole->_blocks[i]; }
};

struct GridDestruction : testing::Test {
  void SetUp() override { Scenes::Open(R"({ "objects": [] })"); }
};

TEST_F(GridDestruction, FilterAndTierDecideWhatBreaksABlock) {
  using enum GridDestructionObject::DamageFilterTypes;
  // Under Include, Heavy needs tier 2, Explosion breaks even at tier 0, and RifleLight is refused
  // even at 9. Exclude turns the list round: Explosion is refused at 9 and RifleLight passes at 2.
  const struct {
    GridDestructionObject::DamageFilterTypes Filter;
    DamageType Kind;
    int Tier;
    bool Breaks;
  } cases[] = {{Include, DamageTypes::Heavy, 2, true},      {Include, DamageTypes::Heavy, 1, false},
               {Include, DamageTypes::Explosion, 0, true},  {Include, DamageTypes::RifleLight, 9, false},
               {Exclude, DamageTypes::Explosion, 9, false}, {Exclude, DamageTypes::RifleLight, 2, true}};
  for (const auto& each : cases) {
    Column column(1);
    column.Whole->DamageFilterType = each.Filter;
    Frame::Run();
    EXPECT_EQ(column[0].OnDamage(Blow(each.Kind, each.Tier)).IsApplied, each.Breaks) << each.Kind.Key;
    EXPECT_EQ(column[0].Get<MeshRenderer>()->Enabled(), !each.Breaks);
  }
  LogCatcher log;
  // No frame has run since this column was built, so the blow is refused and logged.
  EXPECT_EQ(Column(1)[0].OnDamage(Blow()), DamageResult::Rejected);
  EXPECT_TRUE(log.Has("Block not inited"));
}

TEST_F(GridDestruction, PartsGoFromTheLastButAllAtOnceInABlast) {
  Column column(2);
  std::vector<Ref<Object>> parts;
  // i / 2 gives parts 0 and 1 to the lower block and 2 and 3 to the upper one.
  for (size_t i = 0; i < 4; ++i) column[i / 2].Parts.push_back(parts.emplace_back(Object::Create("Part")));
  column[1].BreakEffect = engine::Assets::Load<Object>("fx/burst-plank");
  column[0].DropAsRigidbodyChance = 1;
  Frame::Run();
  column[1].OnDamage(Blow());
  Frame::Run();
  EXPECT_TRUE(parts[2] && !parts[3] && Scenes::FindObject("burst-plank(Clone)"));
  // This blow takes the upper block's remaining part. Not until the third, with no parts left,
  // does the block itself break.
  column[1].OnDamage(Blow());
  EXPECT_FALSE(column[1].IsDestroyed());
  column[1].OnDamage(Blow());
  EXPECT_EQ(column[1].OnDamage(Blow()), DamageResult::Rejected);

  // A single explosion takes both parts and the block together.
  column[0].OnDamage(Blow(DamageTypes::Explosion));
  EXPECT_NEAR(column[0].Get<Rigidbody>()->Velocity().Length(), 6, 0.01f);
  Frame::Run();
  EXPECT_FALSE(parts[0] || parts[1] || column.Whole->_blocks[0]);
}

TEST_F(GridDestruction, WhatLosesItsHoldFallsAsOneAndTheThresholdEndsIt) {
  Column column(10);
  column.Whole->_destructionThreshold = 0.5f;
  column.Whole->EnableDebrisDamage = true;
  int met = 0;
  column.Whole->ConditionEvent.Add(nullptr, [&](ICondition*) { ++met; });
  Frame::Run();
  EXPECT_EQ(column.Whole->Health(), 1);
  column[6].OnDamage(Blow());
  // Block 6 breaks and 7, 8 and 9 fall, so 6 of 10 stand. Measured against the threshold that is
  // (0.6 - 0.5) / (1 - 0.5) = 0.2.
  EXPECT_NEAR(column.Whole->Health(), 0.2f, 1e-5f);
  Object* group = Scenes::FindObject("CollapsedGroup");
  ASSERT_TRUE(group);
  // One unit of mass for each of the three fallen blocks; the group's origin is at their middle, y
  // = 8.
  EXPECT_EQ(group->Get<Rigidbody>()->Mass, 3);
  EXPECT_EQ(group->Get<CollisionDamage>()->BaseDamage, 1000);
  EXPECT_EQ(group->Position().y, 8);
  RunFor(0.5f);
  EXPECT_LT(column[9].Self()->Position().y, 8.5f);
  EXPECT_EQ(met, 0);
  column[5].OnDamage(Blow());
  // Five of ten are left, which is the threshold itself, so health is zero. Breaking more must not
  // raise the event again.
  EXPECT_TRUE(column.Whole->IsComplete());
  column[1].OnDamage(Blow());
  EXPECT_EQ(met, 1);
}

TEST_F(GridDestruction, AnIndestructibleBlockThatFallsCostsNoHealth) {
  Column column(3);
  column[2].IsIndestructible = true;
  Frame::Run();
  EXPECT_EQ(column[2].OnDamage(Blow(DamageTypes::Explosion)), DamageResult::Rejected);
  column[1].OnDamage(Blow());
  EXPECT_TRUE(column[2].IsDestroyed());
  // The indestructible block isn't counted, so one of two is lost, not two of three.
  EXPECT_EQ(column.Whole->Health(), 0.5f);
}

TEST_F(GridDestruction, TheNextBreakBringsDownWhatLostItsHoldWithoutOne) {
  Column column(8);
  Frame::Run();
  column[7].OnDamage(Blow());
  // Called like this, it breaks the block without bringing down what stood on it, so 4 to 6 hang
  // without an anchor until the next hit.
  column[3].DestroyBlock(true, false);
  EXPECT_FALSE(column[4].IsDestroyed());
  column[2].OnDamage(Blow());
  EXPECT_TRUE(column[4].IsDestroyed() && column[6].IsDestroyed());
  EXPECT_FALSE(column[1].IsDestroyed());
}

TEST_F(GridDestruction, AListenerMayBreakTheNextBlockDuringACollapse) {
  Column column(8);
  // Block 2 is struck while 5 is falling, in the middle of the collapse that 4 began. Blocks 0 and
  // 1 remain, 2 of 8, so nothing was counted twice.
  column[5].DestroyedEvent.Add(nullptr, [&] { column[2].OnDamage(Blow()); });
  Frame::Run();
  column[4].OnDamage(Blow());
  EXPECT_EQ(column.Whole->Health(), 0.25f);
}

TEST_F(GridDestruction, FlamesLightItAndEveryEleventhTickTakesABlock) {
  Column column(2);
  auto* fire = column.Whole->Self()->Add<IgnitionHandler>();
  fire->TimeToIgnite = 0.1f;
  column.Whole->Ignition = fire;
  column.Whole->DamageFilter = DamageTypeSet({DamageTypes::Fire});
  // The touch of a flame is refused as damage but still lights the structure.
  column.Whole->DamageOfFireContact = false;
  column[0].CanIgnition = column[1].CanIgnition = true;
  Frame::Run();
  int ticks = 0, goneAt = 0;
  fire->BurnTick.Add(nullptr, [&] { ++ticks; });
  // The block goes during a tick that the counter above hasn't counted yet, hence the 1 added.
  column[1].DestroyedEvent.Add(nullptr, [&] { goneAt = ticks + 1; });
  DamageData flame = Blow(DamageTypes::Fire);
  flame.Phase = DamageData::DamagePhase::Contact;
  EXPECT_EQ(column[1].OnDamage(flame), DamageResult::Rejected);
  RunFor(4);
  EXPECT_EQ(goneAt, 11);
  EXPECT_TRUE(fire->IsBurning() && !fire->CanIgnition);
  RunFor(0.5f);
  // The fire goes out between 4 and 4.5 s and has not taken the anchored block.
  EXPECT_FALSE(fire->IsBurning() || column[0].IsDestroyed());
}

TEST_F(GridDestruction, TheBarricadeBurnsDownFromItsCan) {
  Scenes::Open(R"({ "objects": [ { "template": "props/barricade" } ] })");
  Frame::Run();
  auto* barricade = Scenes::FindFirst<GridDestructionObject>();
  DamageData shot = Blow(DamageTypes::RifleLight, 1);
  shot.Value = 10;
  Scenes::FindObject("B3")->Get<IDamageable>()->OnDamage(shot);
  // One of 21 counted blocks is gone and nothing rested on it alone.
  EXPECT_NEAR(barricade->Health(), 20 / 21.f, 1e-4f);  // that board alone
  // The same weak shot on the can starts the fire, which then has 22 s to bring the barricade to
  // its end and go out.
  Scenes::FindObject("Can")->Get<IDamageable>()->OnDamage(shot);
  RunFor(22);
  EXPECT_TRUE(barricade->IsComplete() && !barricade->Ignition->IsBurning());
}

}  // namespace
