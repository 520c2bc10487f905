/*
 * Draws a small scene off screen and compares the brightness of chosen points with and without the
 * occlusion and the sky effects. The fixture opens the window, then the scene, and hands a
 * hand-made mesh to its renderer. Bright reads the picture last drawn, so a frame has to run
 * between a change and the reading.
 */
#include <gtest/gtest.h>

#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/Window.h"
#include "engine/render/lighting/Environment.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "world/post/DepthSkyBleedFeature.h"
#include "world/post/MobileAOLiteFeature.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

// A floor, a wall across it ten metres off, and a post halfway that stands before the wall in the picture.
struct EffectsPicture : testing::Test {
  void SetUp() override {
    // If no window can be opened, this ends SetUp and the test's body is skipped.
    ASSERT_TRUE(Window::Open({.Size = {200, 200}, .Offscreen = true}));
    Scenes::Open(R"({ "objects": [
      { "name": "Sun", "turn": [20, 0, 0], "components": [ { "type": "Light", "Intensity": 0.2, "Shadows": false } ] },
      { "name": "Air", "components": [ { "type": "Environment" } ] },
      { "name": "Eye", "at": [0, 2, 0], "turn": [8, 0, 0], "components": [ { "type": "Camera", "Fov": 40 } ] },
      { "name": "Things", "components": [ { "type": "MeshRenderer", "Materials": ["materials/plain"] } ] } ] })");
    // Three quads with four corners and two triangles each. The edge where floor and wall meet is
    // listed twice, so the two share no vertices.
    Things = Mesh::Create({{-20, 0, -5},
                           {-20, 0, 10},
                           {20, 0, 10},
                           {20, 0, -5},
                           {-20, 0, 10},
                           {-20, 3, 10},
                           {20, 3, 10},
                           {20, 0, 10},
                           {0, 0, 5},
                           {0, 3, 5},
                           {0.4f, 3, 5},
                           {0.4f, 0, 5}},
                          {0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7, 8, 9, 10, 8, 10, 11});
    Scenes::FindObject("/Things")->Get<MeshRenderer>()->Mesh = Things.get();
    Air = Scenes::FindObject("/Air")->Get<Environment>();
  }
  void TearDown() override { Window::Close(); }

  static float Bright(Vec3 point) {
    std::vector<uint8_t> pixels(200 * 200 * 4);
    Gpu::ReadPixels({200, 200}, pixels.data());
    const Vec3 at = Camera::Main()->WorldToScreen(point);
    // Four bytes a pixel, and the 1 picks green: pixel (100, 50) is read at (50 * 200 + 100) * 4 +
    // 1 = 40401. The point has to lie within the picture.
    return float(pixels[size_t((int(at.y) * 200 + int(at.x)) * 4 + 1)]) / 255;
  }

  // The renderer gets a bare pointer to this mesh, so the fixture has to keep it for as long as
  // frames are drawn.
  std::unique_ptr<Mesh> Things;
  Ref<Environment> Air;
};

TEST_F(EffectsPicture, CornersDarkenButNeitherOpenGroundNorWhatLiesBehindAnOutline) {
  // The line from the eye to besidePost passes the post 5 cm left of its edge: at half the way x
  // is -0.05. Occlusion spilling over the outline would darken it.
  const Vec3 corner{-2, 0.08f, 10}, open{-1, 0, 6}, besidePost{-0.1f, 1.6f, 10};
  Frame::Run();
  const float before[] = {Bright(corner), Bright(open), Bright(besidePost)};
  auto* occlusion = Assets::Load<MobileAOLiteFeature>("features/occlusion");
  Air->Features = {occlusion};
  for (bool temporal : {false, true}) {
    MobileAOLiteFeature::AOSettings& tuning = occlusion->Tuning();
    tuning.UseTemporalThreeTap = temporal;
    // The blur and the cheaper normals are on just when the temporal way is off, so the two rounds
    // cover both ways.
    tuning.KawaseBlurEnabled = tuning.UseTwoTapNormal = !temporal;
    RunFor(0.2f);
    EXPECT_LT(Bright(corner), before[0] - 0.025f) << temporal;
    EXPECT_NEAR(Bright(open), before[1], 0.01f) << temporal;
    EXPECT_NEAR(Bright(besidePost), before[2], 0.01f) << temporal;
  }
}

TEST_F(EffectsPicture, TurningToTheSunBringsRaysAndCompilesNothing) {
  auto* air = Assets::Load<DepthSkyBleedFeature>("features/yard-air");
  Air->Features = {air};
  RunFor(0.04f);
  const int draws = Graphics::LastFrame().Draws;
  // The light now shines towards the eye. The rays add four draws, and their shaders must have
  // been ready before, as nothing may be compiled in the frame that first shows them.
  Scenes::FindObject("/Sun")->SetAngles({12, 180, 0});
  Frame::Run();
  EXPECT_EQ(Graphics::LastFrame().Draws, draws + 4);
  EXPECT_EQ(Graphics::LastFrame().Compiled, 0);
  const float inRays = Bright({-1, 2.8f, 10});
  // View and point stay the same, so the difference in brightness comes from the rays alone.
  air->Tuning().SunRaysEnabled = false;
  Frame::Run();
  EXPECT_GT(inRays, Bright({-1, 2.8f, 10}) + 0.01f);
}

}  // namespace
