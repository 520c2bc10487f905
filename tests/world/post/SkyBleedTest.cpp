/*
 * Checks what the sky feature draws and which values it hands to its shaders for fog, glare, lens
 * ring and sun rays. The fixture sets the sun in the sky material, and tests turn the recorder's
 * camera towards it or away. The feature remembers the ring's place and its ray targets between
 * runs, so the order of runs matters.
 */
#include <gtest/gtest.h>

#include "engine/render/Graphics.h"
#include "engine/render/lighting/Environment.h"
#include "world/post/DepthSkyBleedFeature.h"
// Last, for the short names that it brings.
#include "tests/world/post/PassRecorder.h"

namespace {

using Settings = DepthSkyBleedFeature::Settings;
using Passes = std::vector<int>;

// The sun stands on the horizon, straight ahead.
struct SkyBleed : testing::Test {
  SkyBleed() {
    Sky.Set("_SunHeight", 0.f);
    Tuning.SunRaysEnabled = true;
    Feature.Create();
  }
  Material& Sky = *Environment::Current().SkyMaterial();
  DepthSkyBleedFeature Feature;
  Settings& Tuning = Feature.Tuning();
  PassRecorder Eye;
};

TEST_F(SkyBleed, DrawsOnlyWhatCameraSkyAndSettingsCallFor) {
  // The first 0 is the pass for fog, glare and ring. The other four are those of the rays, whose
  // numbers begin again at 0.
  const Passes all{0, 0, 1, 2, 3}, noRays{0};
  // The view is 90 degrees high and 1080 / 2400 = 0.45 as wide, so it reaches atan(0.45), about 24
  // degrees, to either side. A sun 35 degrees off is out of the picture but still sends rays into
  // it; at 60 it no longer does.
  const struct {
    const char* Name;
    void (*Change)(SkyBleed&);
    Passes Drawn;
    float FogOn;
  } cases[] = {
      {"all", [](SkyBleed&) {}, all, 1},
      {"overlay", [](SkyBleed& t) { t.Eye.Seen.Overlay = true; }, {}, 0},
      {"preview", [](SkyBleed& t) { t.Eye.Seen.Kind = CameraKind::Preview; }, {}, 0},
      {"orthographic", [](SkyBleed& t) { t.Eye.Seen.Orthographic = true; }, noRays, 1},
      {"sun behind", [](SkyBleed& t) { t.Eye.Look({}, 180); }, noRays, 1},
      {"sun just outside", [](SkyBleed& t) { t.Eye.Look({}, 35); }, all, 1},
      {"sun far outside", [](SkyBleed& t) { t.Eye.Look({}, 60); }, noRays, 1},
      {"no sun", [](SkyBleed& t) { t.Sky.Set("_SunEnabled", 0.f); }, noRays, 1},
      {"the fog's debug view", [](SkyBleed& t) { t.Tuning.Debug = DepthSkyBleedFeature::DebugMode::FogMask; }, {1}, 1},
      {"rays alone",
       [](SkyBleed& t) { t.Tuning.FogIntensity = t.Tuning.ScreenGlareIntensity = t.Tuning.LensRingIntensity = 0; },
       {0, 1, 2, 3},
       0}};
  const Settings tuning = Tuning;
  const CameraView view = Eye.Seen;
  for (const auto& c : cases) {
    Tuning = tuning, Eye.Seen = view;
    // The sun belongs to the sky material and not to the two copies, so it has to be put back by
    // itself.
    Sky.Set("_SunEnabled", 1.f);
    c.Change(*this);
    EXPECT_EQ(Eye.Run(Feature), c.Drawn) << c.Name;
    // The global is written even when nothing is drawn. Otherwise the fog of the camera before
    // would still be on for an overlay or a preview.
    EXPECT_EQ(Graphics::Globals().GetVector("_AtmosphereDistanceParams"), (Vec4{150, 200, c.FogOn, 0})) << c.Name;
  }
}

TEST_F(SkyBleed, WithoutASunOnlyTheFogIsLeft) {
  Eye.Run(Feature);
  EXPECT_NEAR(Eye.Draws[0]["_SkyBleedGlarePrecomputed"].z, 0.3f * 0.35f, 1e-6);
  EXPECT_GT(Eye.Draws[0]["_SkyBleedLensCenterAspect"].w, 0.1f);
  Sky.Set("_SunEnabled", 0.f);
  // This lies beyond the usual end of 200, which therefore has to move out as well.
  Tuning.StartDistance = 300;
  Eye.Run(Feature);
  EXPECT_EQ(Eye.Draws[0]["_SkyBleedGlarePrecomputed"].z, 0);
  EXPECT_EQ(Eye.Draws[0]["_SkyBleedLensCenterAspect"].w, 0);
  EXPECT_EQ(Eye.Draws[0]["_SkyBleedParams"].x, 1);
  EXPECT_GT(Graphics::Globals().GetVector("_AtmosphereDistanceParams").y, 300);  // never ends before it starts
}

TEST_F(SkyBleed, TheRingStartsOppositeTheSunThenTrailsAndSwellsInATurn) {
  Eye.Look({}, -10);  // the sun is to the right
  Eye.Run(Feature);
  // At 10 degrees the sun stands 0.196 of the width from the middle. Times 1.2 and 0.35 that is
  // 0.082, so the ring begins at about 0.418, on the other side.
  const float away = std::tan(10 * DegToRad) * 2400 / 1080 / 2 * 1.2f * 0.35f;
  EXPECT_NEAR(Eye.Draws[0]["_SkyBleedLensCenterAspect"].x, 0.5f - away, 1e-4);
  EXPECT_FLOAT_EQ(Eye.Draws[0]["_SkyBleedLensRadii"].y, 0.35f);

  Eye.Look({}, 10);
  Eye.Run(Feature);
  // The ring now belongs at 0.5 + away, but in a frame of 0.02 s it covers just 1 - exp(-0.02 /
  // 0.15), about an eighth, of the way there.
  EXPECT_NEAR(Eye.Draws[0]["_SkyBleedLensCenterAspect"].x, 0.5f - away + 2 * away * (1 - std::exp(-0.02f / 0.15f)),
              1e-4);
  // Five degrees back and forth in each 0.02 s is 250 degrees a second, enough to swell the ring
  // to 0.38. A second of standing still brings it back.
  for (int i = 0; i < 50; ++i) Eye.Look({}, float(i % 2) * 5), Eye.Run(Feature);
  EXPECT_NEAR(Eye.Draws[0]["_SkyBleedLensRadii"].y, 0.38f, 1e-4);
  for (int i = 0; i < 50; ++i) Eye.Run(Feature);
  EXPECT_NEAR(Eye.Draws[0]["_SkyBleedLensRadii"].y, 0.35f, 1e-4);
}

TEST_F(SkyBleed, RaysGoBackAndForthBetweenTwoSmallTargetsUntilSwitchedOff) {
  // This width does not divide by four: 270.5 is rounded up to 271.
  Eye.Seen.Size = {1082, 2400};
  Eye.Run(Feature);
  RenderTexture *mask = Eye.Draws[1].Target, *blurred = Eye.Draws[2].Target;
  EXPECT_EQ(mask->Size(), (Int2{271, 600}));
  EXPECT_EQ(Eye.Draws[2].Source, mask);
  EXPECT_EQ(Eye.Draws[3].Source, blurred);
  // The second blur writes back into the mask, so two targets are enough, and the last pass reads
  // the mask and draws into the picture.
  EXPECT_EQ(Eye.Draws[3].Target, mask);
  EXPECT_EQ(Eye.Draws[4].Source, mask);
  EXPECT_EQ(Eye.Draws[4].Target, nullptr);
  Tuning.SunRaysEnabled = false;
  Eye.Run(Feature);
  // The feature keeps the target object but gives up its texture, which leaves it without a size.
  EXPECT_EQ(mask->Size(), Int2{});
}

TEST_F(SkyBleed, TheRaysDebugViewCoversAllAndIsBlackWithoutThem) {
  Tuning.SunRaysDebug = DepthSkyBleedFeature::SunRaysDebugMode::RaysOnly;
  // Pass 4 takes the place of 3, the one that adds the rays to the picture.
  EXPECT_EQ(Eye.Run(Feature), (Passes{0, 0, 1, 2, 4}));
  EXPECT_EQ(Eye.Queue.Passes().back()->Place, PassPlace::AfterTransparent);
  Sky.Set("_SunEnabled", 0.f);
  // With no rays to show, the view is cleared instead, so that it does not show the ordinary
  // picture.
  EXPECT_EQ(Eye.Run(Feature), (Passes{0, -1}));
}

}  // namespace
