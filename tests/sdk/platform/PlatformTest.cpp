/*
 * Tests the services that watch the device (focus, connection, screen) and the timed routines
 * built on them. The fixture fixes the screen size and opens an empty scene before
 * Tessaro::Instance sets the services up, so each test starts from a known state. Tests then
 * change the simulated device, run frames and compare what the listeners heard. Two tests do
 * without the fixture because something has to be in place before the SDK exists.
 */
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppEventsDispatcher.h"
#include "sdk/platform/InternetReachabilityService.h"
#include "sdk/platform/ScreenOrientationService.h"
#include "tests/World.h"

namespace {

struct PlatformTest : testing::Test {
  void SetUp() override {
    Screen::SetSize(1080, 1920);
    Scenes::Open("{}");
    Tessaro::Instance();
  }
  template <class T>
  static T& Service() {
    return *Tessaro::ServiceLocator().Resolve<T>();
  }
};

TEST(AppEventsDispatcher, BeginsWithTheFocusAsItIs) {
  Scenes::Open("{}");
  // Focus is lost before the dispatcher is made, so no event can reach it; it has to read the
  // current state itself.
  Frame::FocusApp(false);
  Tessaro::Instance();
  EXPECT_TRUE(Tessaro::ServiceLocator().Resolve<IAppEventsDispatcher>()->IsInBackground());
}

TEST_F(PlatformTest, TheFirstFrameTellsScreenAndConnection) {
  auto& screen = Service<IScreenOrientationService>();
  std::vector<std::string> heard;
  screen.OnOrientationChanged.Add(nullptr, [&](ScreenOrientation to) { heard.push_back(format("held {}", int(to))); });
  screen.OnScreenSizeChanged.Add(nullptr, [&](Vec2 size) { heard.push_back(format("{}x{}", size.x, size.y)); });
  screen.AspectChanged.Add(nullptr, [&](float aspect) { heard.push_back(format("{}", aspect)); });
  Service<IInternetReachabilityService>().InternetReachabilityChanged.Add(
      nullptr, [&](NetworkReach reach) { heard.push_back(format("reach {}", int(reach))); });
  Frame::Run(3);
  // Three frames bring each message once, so only changes are told after the first look. The
  // aspect is width by height: 1080 / 1920 = 0.5625.
  EXPECT_EQ(heard, (std::vector<std::string>{"reach 2", "held 1", "1080x1920", "0.5625"}));
  heard.clear();
  Screen::SetSize(500, 500);
  Device::SetReach(NetworkReach::None);
  Frame::Run(2);
  EXPECT_EQ(heard, (std::vector<std::string>{"reach 0", "held 3", "500x500", "1"}));
}

TEST_F(PlatformTest, OnlyTimeInFrontOfThePlayerCounts) {
  float counted = 0;
  double begin = Clock::Live();
  RoutineHandle wait = Service<IRoutineRunner>().Run(
      RoutineUtility::WaitWithoutBackgroundTime(10, [&](float step) { counted += step; }));
  RunFor(4);
  Frame::PauseApp(true);
  RunFor(30);
  Frame::PauseApp(false);
  // 4 + 5.5 = 9.5 seconds in front so far, so the wait goes on; one more second passes the 10. The
  // 30 paused seconds show only on the live clock, which reads 40.5 in all.
  RunFor(5.5f);
  EXPECT_TRUE(wait.Running());
  RunFor(1);
  EXPECT_FALSE(wait.Running());
  EXPECT_NEAR(counted, 10, 0.05f);
  EXPECT_NEAR(Clock::Live() - begin, 40.5, 0.1);
}

TEST_F(PlatformTest, WaitsEndWithTheirConditionOrTheirTime) {
  auto& runner = Service<IRoutineRunner>();
  int frame = 0, done = 0;
  auto finish = [&] { ++done; };
  // Despite its name, WaitWhile ends as soon as its condition turns true, or when its time is up,
  // and calls finish either way.
  runner.Run(RoutineUtility::WaitWhile(
      5, [] { return true; }, finish));
  EXPECT_EQ(done, 1) << "costs no frame";
  // The condition is asked once right away and then each frame, so the third call falls in the
  // second frame.
  runner.Run(RoutineUtility::WaitWhile(
      5, [&] { return ++frame == 3; }, finish));
  Frame::Run(2);
  EXPECT_EQ(done, 2);
  runner.Run(RoutineUtility::WaitWhile(
      1, [] { return false; }, finish));
  runner.Run(1, finish);
  runner.Stop(runner.Run(1, finish));
  runner.Stop({});
  RunFor(0.9f);
  EXPECT_EQ(done, 2);
  RunFor(0.2f);
  // Two more calls arrive after one second: the wait that ran out of time and the plain delayed
  // one. The stopped routine adds nothing, and stopping an empty handle does no harm.
  EXPECT_EQ(done, 4);

  RealtimeWait wait(1);
  EXPECT_FALSE(wait.Done());
  RunFor(1.1f);
  EXPECT_TRUE(wait.Done());
  // Having returned true, the wait starts over, so asking twice in a row gives different answers.
  EXPECT_FALSE(wait.Done()) << "it counts anew";
  RoutineUtility::Skip(wait);
  EXPECT_TRUE(wait.Done());
}

TEST(CanvasSafeArea, KeepsClearOfNotches) {
  Screen::SetSize(1080, 1920);
  Screen::SetSafeArea({0, 0, 1080, 1840});
  Scenes::Open(
      R"({ "objects": [ { "name": "Canvas", "components": [ { "type": "Canvas", "Scaling": "ConstantPixelSize", "PixelsPerUnit": 2 },
      { "type": "CanvasSafeAreaApplier", "_safeAreaTransforms": ["Page"] } ],
    "objects": [ { "name": "Page", "components": [ { "type": "RectTransform", "Anchors": "stretch" } ] } ] } ] })");
  Frame::Run();
  auto* page = Scenes::FindObject("Page")->Get<RectTransform>();
  EXPECT_EQ(page->SizeDelta(), Vec2(0, 0));
  Tessaro::Instance();  // the canvas was there first
  // 80 of the 1920 pixels are cut off at the top. At 2 pixels per unit the page loses 40 units and
  // its middle moves down by 20.
  EXPECT_EQ(page->SizeDelta(), Vec2(0, -40));
  EXPECT_EQ(page->AnchoredPosition(), Vec2(0, -20));
  Frame::Run();
  Screen::SetSize(1920, 1080);
  Screen::SetSafeArea({100, 0, 1800, 1080});
  Frame::Run(2);
  // The cut is 100 pixels on the left and 20 on the right: 120 / 2 = 60 units narrower, and the
  // middle shifts right by (100 - 20) / 2 pixels, which is 20 units.
  EXPECT_EQ(page->SizeDelta(), Vec2(-60, 0));
  EXPECT_EQ(page->AnchoredPosition(), Vec2(20, 0));
}

}  // namespace
