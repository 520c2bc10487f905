/*
 * Breaks glass and checks how the damage spreads: piece by piece through linked neighbours, across
 * a whole screen, and as a burst of shards from a window. The fixture builds six linked pieces in
 * a row and draws them as a string, so a cascade can be read as a picture at each moment. Pieces
 * break through their own OnDamage or through the pane's StartCascadeFrom, and time is moved on in
 * small runs to catch the waves apart. The window tests work on templates instead.
 */
#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "world/glass/DamagableGlass.h"
#include "world/glass/GlassCascade.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

// A pane of pieces in a row.
struct GlassCascade : testing::Test {
  GlassCascadeController* Pane = nullptr;
  std::vector<Ref<GlassCascadeBlock>> Pieces;

  void SetUp() override {
    Scenes::Open(
        R"({ "objects": [ { "components": [ { "type": "MeshRenderer" }, { "type": "GlassCascadeController" } ] } ] })");
    Pane = Scenes::FindFirst<GlassCascadeController>();
    for (size_t i = 0; i < 6; ++i) {
      Object* piece = Object::Create("Piece", Pane->Self());
      piece->Add<MeshRenderer>();
      Pieces.push_back(piece->Add<GlassCascadeBlock>());
      // The first piece has nothing before it. Each later one is linked both ways, so a wave can
      // run in either direction.
      if (i == 0) continue;
      Pieces[i]->neighbors.push_back(Pieces[i - 1]);
      Pieces[i - 1]->neighbors.push_back(Pieces[i]);
    }
    Frame::Run();
  }
  // One sign per piece, from first to last: '#' while it is intact, '.' once it is broken or its
  // object is gone.
  std::string Standing() const {
    std::string picture;
    for (const auto& piece : Pieces) picture += piece && piece->IsIntact() ? '#' : '.';
    return picture;
  }
};

TEST_F(GlassCascade, SpreadsInWavesThatASecondHitDoesNotFeed) {
  auto* last = Pieces[5]->Get<MeshRenderer>();
  // Until the first hit the whole pane is drawn and the pieces are not; the hit swaps them.
  EXPECT_FALSE(last->Enabled());
  EXPECT_EQ(Pieces[0]->OnDamage({}), DamageResult::Applied);
  EXPECT_EQ(Pieces[0]->OnDamage({}), DamageResult::Rejected);
  EXPECT_TRUE(last->Enabled() && !Pane->wholeGlassRenderer->Enabled());
  // The struck piece and its neighbour go at once, as the first wave.
  EXPECT_EQ(Standing(), "..####");
  Pieces[4]->OnDamage({});
  RunFor(0.06f);
  // Piece 4 breaks by itself: its neighbours 3 and 5 stay, since a cascade is already running.
  EXPECT_EQ(Standing(), "..##.#");
  RunFor(0.08f);
  EXPECT_EQ(Standing(), "...#.#");
  RunFor(3.5f);
  // The wave took 2 and then 3, and ended at the gap left by 4, so 5 is never reached.
  EXPECT_EQ(Standing(), ".....#");
  // The five broken pieces are still there as falling debris; a second later they are removed and
  // the one intact piece is left.
  EXPECT_EQ(Pane->Self()->GetAllInChildren<Rigidbody>().size(), 5u);
  RunFor(1);
  EXPECT_EQ(Pane->Self()->Children().size(), 1u);
}

TEST_F(GlassCascade, AnAnchorThatHoldsStopsItButFallsToAHit) {
  Pieces[1]->isAnchor = Pieces[2]->isAnchor = true;
  // A survival chance of 0 makes the first anchor give way, while 1 makes the second hold, even
  // when a cascade is started from it.
  Pieces[1]->anchorSurvivalChance = 0;
  Pieces[2]->anchorSurvivalChance = 1;
  Pane->StartCascadeFrom(Pieces[0].Get());
  RunFor(1);
  Pane->StartCascadeFrom(Pieces[2].Get());
  EXPECT_EQ(Standing(), "..####");
  Pieces[2]->OnDamage({});
  // A direct hit ignores the anchor, and the wave from it takes piece 3 along.
  EXPECT_EQ(Standing(), "....##");
}

TEST_F(GlassCascade, AListenerCanStopIt) {
  // Stopping from inside the event keeps later waves from coming, but the first wave's pieces stay
  // broken.
  Pane->WaveEvent.Add(nullptr, [&] { Pane->StopCascade(); });
  Pieces[0]->OnDamage({});
  RunFor(1);
  EXPECT_EQ(Standing(), "..####");
}

TEST_F(GlassCascade, APieceWithoutAPaneGoesAlone) {
  Pieces[0]->controller = nullptr;
  // Without physics debris the object is gone by the next frame instead of falling.
  Pieces[0]->usePhysicsDebris = false;
  Pieces[0]->OnDamage({});
  Frame::Run();
  EXPECT_EQ(Standing(), ".#####");
  EXPECT_EQ(Pane->Self()->Children().size(), 5u);
}

TEST(Glass, TheScreenFallsFromWhereItIsShot) {
  Scenes::Open(R"({ "objects": [ { "template": "props/glass-screen" } ] })");
  Frame::Run();
  // Rays 0.13 apart sweep the screen to show that the pieces' colliders leave no hole between
  // them.
  for (float x = -0.75f; x < 0.8f; x += 0.13f)
    for (float y = 0.65f; y < 2.2f; y += 0.13f) {
      RayHit hit;
      ASSERT_TRUE(Physics::Raycast({x, y, 5}, {0, 0, -1}, hit)) << "a gap at " << x << ", " << y;
    }
  RayHit hit;
  Physics::Raycast({0.03f, 1.4f, 5}, {0, 0, -1}, hit);
  hit.Self()->Get<IDamageable>()->OnDamage({});
  RunFor(5);
  const size_t left = Scenes::FindAll<GlassCascadeBlock>().size();
  EXPECT_TRUE(left > 0 && left < 16) << left;
}

TEST(Glass, AWindowBurstsWhereItStandsNowAndCanBeMended) {
  Scenes::Open(R"({ "objects": [ { "template": "props/window" } ] })");
  Frame::Run();
  auto* glass = Scenes::FindFirst<DamagableGlass>();
  const ParticleEffect& shards = *glass->_particlesSystem;
  EXPECT_FALSE(glass->PartsRoot);
  EXPECT_EQ(shards.Meshes.size(), 1u);
  // Moved after the first frame, so shards placed from the window's starting position would appear
  // in the wrong spot.
  glass->Self()->Parent()->SetPosition({20, 0, 0});
  auto stopsShots = [] {
    RayHit hit;
    return Physics::Raycast({20, 0.7f, -5}, {0, 0, 1}, hit);
  };
  int broke = 0;
  glass->BrokeEvent.Add(nullptr, [&] { ++broke; });

  DamageData shot;
  // 0.6 to the left of the window's middle at x = 20, so the shards should drift towards greater
  // x.
  shot.Point = {19.4f, 0.74f, 0};
  shot.Direction = {0, 0, 1};
  EXPECT_EQ(glass->OnDamage(shot), DamageResult::Applied);
  EXPECT_TRUE(broke == 1 && !stopsShots() && !glass->NormalView->Active());
  RunFor(0.4f);
  ASSERT_EQ(shards.Particles().size(), 48u);
  Vec3 middle;
  for (const auto& shard : shards.Particles()) middle += shard.Position / 48;
  EXPECT_NEAR(middle.x, 20.35f, 0.2f);  // away from the hit
  EXPECT_NEAR(middle.z, 0.5f, 0.25f);   // along the shot

  // Mending brings back the collider and the view and also clears shards still in flight.
  glass->Recover();
  EXPECT_TRUE(stopsShots() && glass->NormalView->Active() && shards.Particles().empty());
}

}  // namespace
