/*
 * Lays out grass blades and counts which of them a camera would be given to draw. The fixture
 * fills one cell with a regular grid, and PagesFrom places the camera, collects the page sizes and
 * keeps the blades' positions in Seen. Tests compare these counts and positions across distances,
 * edits, quality levels and materials. The last test stands apart: it sows blades on real
 * colliders and checks where they came down.
 */
#include <gtest/gtest.h>

#include "engine/render/Graphics.h"
#include "engine/render/resources/Mesh.h"
#include "world/grass/GrassFieldPainter.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

// One cell of 12 m with 2,500 blades, and a camera south of it.
struct Grass : testing::Test {
  Grass() {
    Scenes::Open(R"({ "objects": [
      { "name": "Eye", "components": [ { "type": "Camera" } ] },
      { "name": "Meadow", "components": [ { "type": "GrassField" } ] } ] })");
    Eye = Camera::Main();
    Field = Scenes::FindFirst<GrassField>();
    // Within 10 m of the cell every blade shows; from there they thin out until none is left at 30
    // m.
    Field->SetSettings(
        {Assets::Load<Mesh>("depot/grass"), Assets::Load<Material>("materials/blade"), 30, 10, 0.5f, 0.1f});
    // 50 by 50 blades, 0.2 apart, from 1 to 10.8 on both axes, added row by row from the south.
    // That order matters: simply drawing the first ones would leave the far rows bare.
    for (int i = 0; i < 2500; ++i) Field->AddPoint({{float(i % 50) * 0.2f + 1, 0, float(i / 50) * 0.2f + 1}});
  }

  // Replaces Seen on each call, so a test that compares two views must copy the first.
  std::vector<size_t> PagesFrom(float z, float yaw = 0) {
    Eye->Self()->SetPose({6, 0, z}, Quat::Euler(0, yaw, 0));
    std::vector<size_t> pages;
    Seen.clear();
    Field->ForEachVisiblePage(*Eye, [&](std::span<const Mat4> page) {
      pages.push_back(page.size());
      for (const Mat4& place : page) Seen.push_back(place.Point({}));
    });
    return pages;
  }

  Ref<Camera> Eye;
  Ref<GrassField> Field;
  std::vector<Vec3> Seen;
};

TEST_F(Grass, ThinsOutWithDistanceAndIsLeftOutWhereNobodyLooks) {
  const struct {
    float Z, Yaw;
    std::vector<size_t> Pages;
  } cases[] = {{6, 0, {1023, 1023, 454}},
               {-10, 0, {1023, 1023, 454}},
               {-15, 0, {1023, 852}},
               {-20, 0, {1023, 227}},
               {-28.73f, 0, {128}},
               {-30.1f, 0, {}},
               {-5, 180, {}}};
  // A page holds at most 1,023 blades, so 2,500 make 1023 + 1023 + 454. From z = -15 the share is
  // (30 - 15) / (30 - 10) = 0.75, or 1,875 blades; from -20 it is half, 1,250.
  for (const auto& c : cases) EXPECT_EQ(PagesFrom(c.Z, c.Yaw), c.Pages) << c.Z;
  Eye->Kind = CameraKind::Preview;
  EXPECT_TRUE(PagesFrom(6).empty());
}

TEST_F(Grass, WhatShowsFromAfarStaysAsOneComesNearerAndIsSpreadEvenly) {
  PagesFrom(-25);
  const std::vector<Vec3> few = Seen;
  PagesFrom(-15);
  // The blades seen from afar must be the first of those seen nearer, in the same order, or grass
  // would flicker as one walks up.
  EXPECT_TRUE(std::equal(few.begin(), few.end(), Seen.begin()));
  // 25 of the 50 rows lie south of z = 6, so an even spread gives about half.
  const auto nearHalf = std::ranges::count_if(few, [](Vec3 at) { return at.z < 6; });
  EXPECT_NEAR(double(nearHalf) / double(few.size()), 0.5, 0.08);
}

TEST_F(Grass, FollowsItsObjectAndItsEdits) {
  PagesFrom(6);
  const Vec3 first = Seen[0];
  Field->Self()->SetPosition({0, 0, 3});
  PagesFrom(6);
  EXPECT_LT(Distance(Seen[0], first + Vec3{0, 0, 3}), 1e-4);

  Field->ChunkSize = 6;
  Field->RebuildChunks();
  // Cells of 6 m cut the grid after its 25th row and column, giving four chunks of 625 blades.
  EXPECT_EQ(Field->ChunkCount(), 4);
  Field->RemoveChunk({0, 0});
  Field->AddPoint({{7, 2, 7}});  // into a chunk that has moved up in the list
  GrassChunk* chunk = nullptr;
  ASSERT_TRUE(Field->TryGetChunk({1, 1}, chunk));
  EXPECT_EQ(chunk->points.size(), 626);
  // The chunk's bounds must grow to hold the new blade, whose foot is at y = 2, or it could be
  // left out of view.
  EXPECT_GT(chunk->localBounds.Max().y, 2.3f);
  PagesFrom(-0.5f);
  EXPECT_EQ(Seen.size(), 3 * 625 + 1);
}

TEST_F(Grass, AQualityLevelWithoutSettingsHidesIt) {
  Graphics::SetLevel(1);
  auto* initializer = Field->Self()->Add<GrassFieldInitializer>();
  // Level 0 has an empty entry and level 2 lies past the end of the list; both hide the grass.
  initializer->SettingsByQuality = {{}, Assets::Load<GrassSettingsSO>("grass/high")};
  for (auto [level, shows] : {std::pair(0, false), std::pair(1, true), std::pair(2, false)}) {
    Graphics::SetLevel(level);
    EXPECT_EQ(!PagesFrom(6).empty(), shows) << level;
  }
}

TEST_F(Grass, AMaterialWithoutInstancingIsReportedOnceAndDrawnAllTheSame) {
  LogCatcher log;
  Field->Settings().GrassMaterial->Instancing = false;
  // Setting the same settings again makes the field look at the changed material.
  Field->SetSettings(Field->Settings());
  EXPECT_FALSE(PagesFrom(6).empty());
  EXPECT_EQ(log.Count("GPU instancing is disabled on grass material 'blade'."), 1);
}

TEST(GrassSower, SowsOnTheGroundAloneKeepsItsSpacingAndLeavesTheGamesChanceAlone) {
  Scenes::Open(R"({ "objects": [
    { "name": "Ground", "components": [ { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [40, 1, 40] } ] },
    { "name": "Crate", "at": [4, 0.5, 0], "components": [ { "type": "BoxCollider" } ] },
    { "name": "Grass", "template": "props/depot/grass", "at": [4, 0, 0], "turn": [0, 30, 0],
      "set": { ":GrassField": { "MinSpacing": 0.3 }, ":GrassSower": { "Patches": [[0, 0, 2]] } } } ] })");
  // Notes the number that comes next after this seed, then seeds again. If sowing drew from the
  // shared generator, the value after the frame would differ.
  Random::Seed(4);
  const uint64_t next = Random::Next();
  Random::Seed(4);
  Frame::Run();
  EXPECT_EQ(Random::Next(), next);

  const auto* field = Scenes::FindFirst<GrassField>();
  std::vector<Vec3> blades;
  for (const GrassChunk& chunk : field->Chunks())
    for (const GrassPoint& point : chunk.points) blades.push_back(field->Self()->ToWorld(point.localPosition));
  EXPECT_GT(blades.size(), 40);
  for (const Vec3& blade : blades) {
    EXPECT_NEAR(blade.y, 0, 1e-3);
    // The patch is centred on the crate, whose sides are 0.5 from its middle. No blade may stand
    // inside that square, and the height check above rules out its top.
    EXPECT_GT(std::max(std::abs(blade.x - 4), std::abs(blade.z)), 0.499f);
    // Each blade finds itself, so a count of 1 means that no other is nearer than the spacing of
    // 0.3, less a little for rounding.
    EXPECT_EQ(std::ranges::count_if(blades, [&](Vec3 other) { return Distance(blade, other) < 0.299f; }), 1);
  }
}

}  // namespace
