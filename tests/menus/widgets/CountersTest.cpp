/*
 * Checks the widgets that show a number, a greeting, a timer's run or a bar. Each test opens one
 * small scene, drives the component through its calls or the clock, and reads the label's text,
 * the bar's rectangle or a string of heard events. The balance test stops game time, since that
 * count must run on real time. The greeting tests set up stored preferences or the clock before
 * opening the scene, because the component chooses its text as it starts.
 */
#include "menus/widgets/Counters.h"

#include "engine/data/Preferences.h"
#include "engine/ui/Text.h"
#include "menus/widgets/Greetings.h"
#include "menus/widgets/ProgressBars.h"
#include "menus/widgets/TrueSimpleTimer.h"
#include "tests/engine/ui/UiTest.h"

namespace {

struct CountersTest : UiTest {
  static std::string Shown() { return Part<Text>("Label").Value; }
};

TEST_F(CountersTest, ABalanceCountsOnRealTimeAndAlwaysArrives) {
  Open(R"({"name": "Label", "components": [{"type": "Text"},
           {"type": "ValueCounterView", "View": ".", "AnimationTime": 0.2}]})");
  auto& counter = Part<ValueCounterView>("Label");
  Clock::SetScale(0);
  counter.SetValue(1005, true);
  // The first step is taken within the call: 0.02 s of 0.2 s is a tenth, and 100.5 is cut to 100.
  EXPECT_EQ(Shown(), "100");
  EXPECT_EQ(counter.Value(), 0);
  counter.SetValue(0, true);  // down from where the first count was going
  // A tenth of the way from 1005 down to 0 is 904.5, cut to 904.
  EXPECT_EQ(Shown(), "904");
  Frame::Run(12);
  EXPECT_EQ(Shown(), "0");

  // A float cannot hold this number exactly, so the last value shown must come from the integer
  // itself.
  counter.SetValue(INT32_MAX, true);
  At("Label")->SetActive(false);
  EXPECT_EQ(Shown(), "2147483647");
  // On an inactive object even an animated change arrives at once.
  counter.SetValue(7, true);
  EXPECT_EQ(Shown(), "7");
  EXPECT_EQ(counter.Value(), 7);
}

TEST_F(CountersTest, ACountFollowsItsCurve) {
  Open(R"({"name": "Pay", "active": false, "objects": [{"name": "Label", "components": [{"type": "Text"}]}],
           "components": [{"type": "TextCounter", "TextView": "Label", "EndValue": 12500, "CountOnEnable": true,
                           "FillCurve": [[0, 0], [0.5, 0, 0, 2], [1, 1, 2, 2]]}]})");
  auto& counter = Part<TextCounter>("Pay");
  At("Pay")->SetActive(true);
  RunFor(0.4f);
  // The curve is flat over its first half, so the label still shows 0 where an even count would
  // have moved.
  EXPECT_EQ(Shown(), "0");
  RunFor(0.7f);
  EXPECT_EQ(Shown(), "12 500");

  counter.SetEnabled(false);
  EXPECT_FALSE(At("Label")->Active());
  // With no counting time the end value must be there after a single frame.
  counter.CountingTime = 0;
  counter.EndValue = -3;
  counter.SetEnabled(true);
  Frame::Run();
  EXPECT_TRUE(At("Label")->Active());
  EXPECT_EQ(Shown(), "-3");
}

TEST_F(CountersTest, GreetingsGoOnWhereTheyStopped) {
  // The stored number is the greeting to show next: 5 shows the last one and stores 0. Both 6 and
  // -1 are out of range and start again at 0, storing 1.
  for (auto [stored, first, second] : {std::tuple{5, "Hallo", "Hello"}, {6, "Hello", "Hola"}, {-1, "Hello", "Hola"}}) {
    Preferences::SetInt("LastGreetingIndex", stored);
    Open(R"({"name": "Label", "components": [{"type": "Text"}, {"type": "GreetingRotator"}]})");
    EXPECT_EQ(Shown(), first);
    EXPECT_EQ(Preferences::GetInt("LastGreetingIndex"), stored == 5 ? 0 : 1);
    RunFor(2.1f);
    EXPECT_EQ(Shown(), second);
  }
}

TEST_F(CountersTest, AGreetingFitsTheHour) {
  // In POSIX notation UTC-2 means two hours ahead of UTC, hence the hour - 2 below.
  setenv("TZ", "UTC-2", 1);
  tzset();
  // Start belongs to the span and End does not: 5 is Morning, while 12 fits nothing and leaves the
  // label's own text. Night runs over midnight, so both 22 and 4 fall into it.
  for (auto [hour, wanted] : {std::pair{4, "Night"}, {5, "Morning"}, {12, "Hello"}, {22, "Night"}}) {
    Clock::SetUtc(86400 + (hour - 2) * 3600);
    Open(
        R"({"name": "Label", "components": [{"type": "Text", "Text": "Hello"}, {"type": "Greeting", "GreetingLabel": ".",
      "Greetings": [{"GreetingText": "Morning", "Start": 5, "End": 12}, {"GreetingText": "Night", "Start": 22, "End": 5}]}]})");
    EXPECT_EQ(Shown(), wanted) << hour;
  }
}

TEST_F(CountersTest, EachRunOfATimerEndsOnce) {
  Open(R"({"name": "Timer", "components": [{"type": "TrueSimpleTimer"}]})");
  auto& timer = Part<TrueSimpleTimer>("Timer");
  std::string heard;
  timer.RunEvent.Add(nullptr, [&] { heard += "run "; });
  timer.StopEvent.Add(nullptr, [&] { heard += "stop ", timer.Run(5); });
  timer.CancelEvent.Add(nullptr, [&] { heard += "cancel "; });
  timer.Run(0.1f);
  // Ignored while the first run is going: it adds no event and does not put off the end.
  timer.Run(9);
  RunFor(0.2f);
  timer.SetEnabled(false);
  // Disabling has already cancelled the run, so this adds no second cancel.
  timer.Cancel();
  EXPECT_EQ(heard, "run stop run cancel ");
}

TEST_F(CountersTest, BarsShowTheirPart) {
  Open(R"({"name": "Track", "components": [{"type": "RectTransform", "Left": 0, "Width": 400},
             {"type": "ProgressView", "Content": ".", "Bar": "Bar", "LeftSideOffset": 10, "RightSideOffset": 10}],
           "objects": [{"name": "Bar", "components": [{"type": "RectTransform", "Anchors": "left"}]}]},
          {"name": "Label", "components": [{"type": "Text"}, {"type": "LoadbarUI", "PercentsView": "."}]})");
  auto& bar = Part<ProgressView>("Track");
  struct {
    float Max, Left, Right, X, Width;
  } cases[] = {{1, 0.25f, 0.75f, 105, 190}, {10, -4, 30, 10, 380}, {0, 0, 5, 10, 0}};
  for (auto c : cases) {
    bar.SetRange(0, c.Max);
    bar.SetLeftValue(c.Left);
    bar.SetValue(c.Right);
    Frame::Run();
    EXPECT_NEAR(Pixels("Bar").x, c.X, 0.01f);
    EXPECT_NEAR(Pixels("Bar").width, c.Width, 0.01f);
  }
  Part<LoadbarUI>("Label").SetValue(0.281f);
  // 28.1 is rounded up.
  EXPECT_EQ(Shown(), "29%");
}

}  // namespace
