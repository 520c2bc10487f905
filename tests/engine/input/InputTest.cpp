/*
 * Feeds Input the events a device would send and checks what the game sees in the frames after
 * them. Presses, moves, releases and keys wait until Frame::Run takes them in, so the tests send
 * events, run a frame and then read the fingers, keys, pinch or twist of that frame. Claims work
 * differently: they hide things at once, with no frame between. A finger's number ties its press
 * to its later moves and its release.
 */
#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/base/Pictures.h"
#include "engine/input/Gestures.h"
#include "tests/World.h"

TEST(Input, FingerLivesFromItsPressToTheFrameOfItsRelease) {
  Input::Press(3, {100, 200});
  EXPECT_TRUE(Input::Fingers().empty()) << "events wait for the frame";
  Frame::Run();
  ASSERT_EQ(Input::Fingers().size(), 1u);
  EXPECT_TRUE(Input::Find(3)->WentDown);

  Input::MoveTo(3, {110, 200});
  Input::MoveTo(3, {110, 230});
  Frame::Run();
  EXPECT_FALSE(Input::Find(3)->WentDown);
  // Both moves fall into one frame and add up: from (100, 200) by way of (110, 200) to (110, 230)
  // makes (10, 30).
  EXPECT_EQ(Input::Find(3)->Move, (Vec2{10, 30}));
  EXPECT_EQ(Input::Find(3)->Start, (Vec2{100, 200}));

  Input::Release(3);
  Frame::Run();
  EXPECT_TRUE(Input::Find(3)->WentUp);
  EXPECT_EQ(Input::Find(3)->Move, Vec2());
  Frame::Run();
  EXPECT_EQ(Input::Find(3), nullptr);
  // The pointer outlives the finger: it stays where the last one was lifted.
  EXPECT_EQ(Input::Pointer(), (Vec2{110, 230}));
}

// A slow device tells of a drag once for several frames; each gets its part, and the release comes behind it. So does
// that of a tap.
TEST(Input, ADragAndATapAreSpreadOverTheFramesOfAPicture) {
  Input::Press(0, {100, 200});
  Clock::SetStep(0);
  for (int i = 0; i < 2; ++i) {
    Frame::Run();
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  Input::MoveTo(0, {110, 200});
  Input::MoveTo(0, {130, 200});
  Input::Release(0);
  Input::Press(1, {900, 900}), Input::Release(1);
  // The drag covers 30 from x = 100 to 130, and 10 is expected in each frame, so the count begins
  // at 3. Both releases may show only in the last frame, when left is 1.
  for (int left = Pictures::BeginNext(); left > 0; --left) {
    Frame::Run();
    EXPECT_NEAR(Input::Find(0)->Move.x, 10, 0.001f);
    for (int finger : {0, 1}) EXPECT_EQ(Input::Find(finger)->WentUp, left == 1) << finger;
  }
  EXPECT_EQ(Input::Find(0)->Position, (Vec2{130, 200}));
}

// Two quick taps within one slow frame: the game sees both, one after the other.
TEST(Input, TapsFasterThanFramesAreAllSeen) {
  for (Vec2 at : {Vec2{10, 10}, Vec2{50, 50}}) {
    Input::Press(0, at);
    Input::Release(0);
  }
  Input::Press(1, {900, 900});
  for (Vec2 at : {Vec2{10, 10}, Vec2{50, 50}}) {
    Frame::Run();
    const Finger* finger = Input::Find(0);
    ASSERT_TRUE(finger);
    EXPECT_TRUE(finger->WentDown && finger->WentUp);
    EXPECT_EQ(finger->Position, at);
    EXPECT_TRUE(Input::Find(1)) << "other fingers don't wait";
  }
  Input::Release(1);
  // The first frame shows finger 1 with WentUp, the second drops it from the list.
  Frame::Run(2);
  EXPECT_TRUE(Input::Fingers().empty());
}

TEST(Input, PinchAndTwistOfTwoFingers) {
  Input::Press(0, {400, 500});
  Input::Press(1, {600, 500});
  Frame::Run();
  EXPECT_FLOAT_EQ(Input::Pinch(), 1) << "fingers that come down don't pinch";

  Input::MoveTo(0, {300, 500});
  Input::MoveTo(1, {700, 500});
  Frame::Run();
  // The fingers were 200 apart and are now 400 apart, and 200 / 400 gives 0.5: spreading them
  // makes the pinch smaller than 1.
  EXPECT_FLOAT_EQ(Input::Pinch(), 0.5f);
  EXPECT_FLOAT_EQ(Gestures::Twist(Input::Fingers()), 0);

  Input::MoveTo(0, {500, 300});
  Input::MoveTo(1, {500, 700});
  Frame::Run();
  // The line from finger 0 to finger 1 turns from (400, 0) to (0, 400). Its length stays 400, so
  // the twist is 90 degrees and the pinch stays 1.
  EXPECT_NEAR(Gestures::Twist(Input::Fingers()), 90, 0.01);
  EXPECT_NEAR(Input::Pinch(), 1, 1e-5);

  Input::Release(0);
  Input::Release(1);
  Frame::Run(2);
  Input::TurnWheel(1);
  Frame::Run();
  EXPECT_LT(Input::Pinch(), 1);
  // A turn of the wheel counts as a pinch for one frame and is then used up.
  Frame::Run();
  EXPECT_FLOAT_EQ(Input::Pinch(), 1);
}

TEST(Input, KeysGoDownOnceAndAreHeldUntilReleased) {
  Input::PressKey("H", true);
  Input::PressKey("H", true);
  Input::PressKey("Left", true);
  Input::PressKey("Left", false);
  Frame::Run();
  EXPECT_TRUE(Input::KeyDown("H") && Input::KeyHeld("H"));
  EXPECT_TRUE(Input::KeyDown("Left")) << "a short press is seen";
  EXPECT_FALSE(Input::KeyHeld("Left") || Input::KeyDown("D"));
  Frame::Run();
  EXPECT_FALSE(Input::KeyDown("H"));
  EXPECT_TRUE(Input::KeyHeld("H"));
  Frame::PauseApp(true);
  Frame::Run();
  EXPECT_FALSE(Input::KeyHeld("H")) << "its release would be missed in the background";
}

TEST(Input, ClaimedThingsAreHiddenFromTheGame) {
  Input::Press(0, {5, 5});
  Input::Press(1, {500, 500});
  Input::PressKey("D", true);
  Frame::Run();
  Input::Claim(0);
  Input::ClaimKeys();
  EXPECT_EQ(Input::Fingers().size(), 1u);
  EXPECT_FALSE(Input::KeyDown("D") || Input::KeyHeld("D"));
  Input::MoveTo(0, {6, 6});
  Frame::Run();
  EXPECT_EQ(Input::Find(0), nullptr);
  ASSERT_EQ(Input::Claimed().size(), 1u);
  EXPECT_EQ(Input::Claimed()[0].Position, (Vec2{6, 6}));
  Input::ReleaseAll();
  Frame::Run(2);
  EXPECT_TRUE(Input::Claimed().empty() && Input::Fingers().empty());
}

TEST(FingerFilter, ChoosesByPlaceNumberAndLift) {
  Scenes::Open(R"({ "objects": [ { "name": "Map", "objects": [ { "name": "Pin" } ] }, { "name": "Button" } ] })");
  Input::Press(0, {1, 1});
  Input::Press(1, {2, 2});
  Input::Press(2, {3, 3});
  Frame::Run();
  Input::MarkOverUi(1, Scenes::FindObject("/Map/Pin"));
  Input::MarkOverUi(2, Scenes::FindObject("/Button"));

  auto ids = [](const FingerFilter& filter) {
    std::string text;
    for (const Finger& finger : filter.Fingers()) text += std::to_string(finger.Id);
    return text;
  };
  FingerFilter all, free, map, two;
  all.IgnoreOverUi = false;
  map.Own = Scenes::FindObject("/Map");
  two.Exactly = 2;
  // Finger 0 is over no object, 1 is over the pin inside the map and 2 is over the button. By
  // default fingers over UI are left out, Own lets those over its own subtree back in, and Exactly
  // = 2 gives nothing because just one finger is free.
  EXPECT_EQ(ids(all), "012");
  EXPECT_EQ(ids(free), "0");
  EXPECT_EQ(ids(map), "01");
  EXPECT_EQ(ids(two), "");

  Input::Release(0);
  Frame::Run();
  FingerFilter held;
  held.WithLifted = false;
  // A lifted finger is still listed in the frame of its release, and a filter takes it unless
  // WithLifted is off.
  EXPECT_EQ(ids(free), "0");
  EXPECT_EQ(ids(held), "");
}
