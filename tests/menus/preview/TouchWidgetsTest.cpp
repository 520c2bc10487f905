/*
 * Checks three touch widgets on a pad: one that counts taps in a series, and two that turn a model
 * by dragging, the first with a spin after release, the second with a limited tilt. OpenWith()
 * puts the wanted component on the pad, touches are played on it, and the result is read from the
 * model's angles or the tap event.
 */
#include "menus/preview/TouchWidgets.h"
#include "tests/engine/ui/UiTest.h"

namespace {

struct TouchWidgetsTest : UiTest {
  // It stands on the left half of the screen.
  void OpenWith(const std::string& component) {
    Scenes::Open(R"({"objects": [{"name": "Model"}, {"name": "Canvas", "components": [{"type": "Canvas"}], "objects": [
      {"name": "Pad", "components": [{"type": "RectTransform", "Anchors": [0, 0, 0.5, 1]}, {"type": "Image"}, )" +
                 component + "]}]}]}");
    Frame::Run();
  }
  // Brings an angle into the range from -180 up to 180: 270 becomes 450, then 90, then -90.
  static float Signed(float degrees) { return Repeat(degrees + 180, 360) - 180; }
  static float Yaw() { return Signed(At("Model")->Angles().y); }
  static float Pitch() { return Signed(At("Model")->Angles().x); }
};

TEST_F(TouchWidgetsTest, TapsThatFollowQuicklyAreOneSeries) {
  OpenWith(R"({"type": "TapDetector"})");
  std::string series;
  Part<TapDetector>("Pad").TapEvent.Add(nullptr, [&](int taps) { series += std::to_string(taps); });
  // A series is told once no tap follows for a while. Taps one to three give 3, the fourth gives
  // 1, and the fifth is still waiting after 0.2 seconds.
  for (float pause : {0.16f, 0.16f, 0.5f, 0.5f, 0.2f}) Tap("Pad"), RunFor(pause);
  EXPECT_EQ(series, "31");
  Part<TapDetector>("Pad").SetEnabled(false);  // forgets the last tap
  Part<TapDetector>("Pad").SetEnabled(true);
  RunFor(0.5f);
  Tap("Pad"), RunFor(0.5f);
  EXPECT_EQ(series, "311");
}

TEST_F(TouchWidgetsTest, AFlickSpinsTheModelUntilItSlowsOrIsTouched) {
  OpenWith(R"({"type": "TouchObjectRotator2", "Target": "/Model"})");
  Press({100, 900}), Move({460, 900});
  EXPECT_NEAR(Yaw(), -90, 0.01);
  Release(), Press({100, 900});
  const float caught = Yaw();
  // The drag gave -90 and one frame of spin another -90. The sign is dropped because rounding may
  // put the angle on either side of the half turn.
  EXPECT_NEAR(std::abs(caught), 180, 0.01);
  Release(), RunFor(0.2f);
  EXPECT_EQ(Yaw(), caught);

  Press({100, 900}), Move({140, 900}), Release(), RunFor(3);  // 10 degrees in a frame, and a tenth less in each next
  // The drag gives 10, the spin 10 + 9 + 8.1 and so on, which nears 100: together 110.
  EXPECT_NEAR(Signed(Yaw() - caught), -110, 0.1);
}

TEST_F(TouchWidgetsTest, ADragWhileTimeStandsLeavesNoSpin) {
  OpenWith(R"({"type": "TouchObjectRotator2", "Target": "/Model"})");
  Clock::SetScale(0);
  Press({100, 900}), Move({460, 900}), Release();
  Clock::SetScale(1);
  RunFor(0.5f);
  EXPECT_NEAR(Yaw(), -90, 0.01);
}

TEST_F(TouchWidgetsTest, TheTiltStaysWithinItsLimitsAndGoesOnFromWhereItWas) {
  OpenWith(R"({"type": "TouchObjectRotator", "Target": "/Model", "CheckPointerOnUI": true})");
  // Begins off the pad and ends on it: where the finger went down decides.
  Press({900, 900}), Move({300, 300}), Release();
  EXPECT_EQ(At("Model")->Angles(), Vec3());
  for (float wanted : {-10.f, -20.f}) {
    Press({300, 900}), Move({420, 780}), Release(), Frame::Run();
    EXPECT_NEAR(Pitch(), wanted, 0.01);
    EXPECT_NEAR(Yaw(), wanted, 0.01);
  }
  // 120 pixels gave 10 degrees, so 1800 give 150. From -20 that would be 130, and the limit holds
  // it at 80.
  Press({300, 100}), Move({300, 1900});
  EXPECT_NEAR(Pitch(), 80, 0.01);
}

}  // namespace
