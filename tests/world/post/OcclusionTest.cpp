/*
 * Checks which passes the occlusion feature asks for and with what values, by running it against a
 * recorder instead of a renderer. The fixture keeps one feature throughout a test, so what one run
 * leaves behind is there for the next, and the history test rests on that.
 */
#include <gtest/gtest.h>

#include "world/post/MobileAOLiteFeature.h"
// Last, for the short names that it brings.
#include "tests/world/post/PassRecorder.h"

namespace {

using Passes = std::vector<int>;

struct Occlusion : testing::Test {
  Occlusion() { Feature.Create(); }
  MobileAOLiteFeature Feature;
  // This refers into Feature and so must be declared after it. A change takes effect at the next
  // run.
  MobileAOLiteFeature::AOSettings& Tuning = Feature.Tuning();
  PassRecorder Eye;
};

TEST_F(Occlusion, SettingsAreKeptWithinTheirBoundsAndPreviewsGoWithout) {
  EXPECT_EQ(Eye.Run(Feature), (Passes{0, 1}));
  EXPECT_EQ(Eye.Draws[0].Target->Size(), (Int2{540, 1200}));
  EXPECT_EQ(Eye.Draws[0]["_AODistanceParams"], (Vec4{25, 30, 1, 1}));

  // Both values are out of bounds: the scale is raised to a quarter, 1080 / 4 = 270, and the
  // distance to 0.1.
  Tuning.ResolutionScale = 0.1f;
  Tuning.MaxDistance = 0;
  Tuning.KawaseBlurEnabled = true;
  EXPECT_EQ(Eye.Run(Feature), (Passes{0, 2, 1}));
  EXPECT_EQ(Eye.Draws[0].Target->Size(), (Int2{270, 600}));
  EXPECT_EQ(Eye.Draws[0]["_AODistanceParams"], (Vec4{0, 0.1f, 1, 1}));
  // The blur's pass 2 comes in between, and the last pass has to read its result.
  EXPECT_EQ(Eye.Draws[2].Source, Eye.Draws[1].Target);

  Eye.Seen.Kind = CameraKind::Preview;
  EXPECT_EQ(Eye.Run(Feature), Passes{});
}

// History survives a move of 4 and a turn of 40 degrees, but not a move of 6 or a turn of 50. Run
// counts the frame up by itself, so one more in between leaves a gap.
TEST_F(Occlusion, EachFrameReadsWhatTheLastOneWroteUnlessTheCameraCut) {
  const struct {
    const char* Name;
    void (*Happen)(Occlusion&);
    bool Kept;
  } cases[] = {{"a step and a turn",
                [](Occlusion& t) {
                  t.Eye.Look({4, 0, 0}, 40);
                },
                true},
               {"a jump",
                [](Occlusion& t) {
                  t.Eye.Look({6, 0, 0}, 0);
                },
                false},
               {"a jerk", [](Occlusion& t) { t.Eye.Look({}, 50); }, false},
               {"a frame left out", [](Occlusion& t) { ++t.Eye.Seen.Frame; }, false},
               {"another size", [](Occlusion& t) { t.Eye.Seen.Size.x += 8; }, false},
               {"a mirror in between",
                [](Occlusion& t) {
                  PassRecorder mirror;
                  mirror.Seen.Kind = CameraKind::Reflection;
                  mirror.Run(t.Feature);
                },
                true}};
  Tuning.UseTemporalThreeTap = true;
  for (const auto& c : cases) {
    Eye.Look({}, 0);
    // The case before may have left a cut. The first run gets over it, the second writes a history
    // that is fit for use.
    Eye.Run(Feature), Eye.Run(Feature);
    const Texture* written = Eye.Draws[0].Target;
    const float phase = Eye.Draws[0]["_AOTemporalParams"].x;
    c.Happen(*this);
    Eye.Run(Feature);
    const PassRecorder::Drawn& drawn = Eye.Draws[0];
    // x changes between 0 and 1 from frame to frame and y says that there is history. After a
    // phase of 1, a kept frame has (0, 1), and a cut one has zeros.
    EXPECT_EQ(drawn["_AOTemporalParams"], (c.Kept ? Vec4{1 - phase, 1} : Vec4{})) << c.Name;
    EXPECT_NE(drawn.Source, drawn.Target) << c.Name;
    EXPECT_TRUE(!c.Kept || drawn.Source == written) << c.Name;
    EXPECT_TRUE(drawn.Look->IsKeywordEnabled("_AO_COMPOSITE_GREEN")) << c.Name;
  }
}

}  // namespace
