/*
 * Runs a timer and a camera sequence in small scenes and counts or reads what they do after a
 * given time. The sequence's scene is opened three times, because what it remembers from one
 * opening to the next is part of the test.
 */
#include <gtest/gtest.h>

#include "engine/data/Preferences.h"
#include "missions/scripting/CinematicSequence.h"
#include "missions/scripting/SimpleTimer.h"
#include "player/cameras/MainCameraSM.h"
#include "tests/World.h"

namespace {

TEST(SimpleTimer, FiresOnceOrEveryFrameFromThenOn) {
  for (bool once : {true, false}) {
    Scenes::Open("{}");
    auto* timer = Object::Create("Timer")->Add<SimpleTimer>();
    timer->TriggerValue = 0.19f;
    timer->Once = once;
    int fired = 0;
    timer->Event.Add(nullptr, [&] { ++fired; });
    // Five firings in 14 frames mean that the first comes in the tenth and one more in each frame
    // after it.
    Frame::Run(14);
    EXPECT_EQ(fired, once ? 1 : 5);
  }
}

TEST(CinematicSequence, ShowsItsShotsInTurnAndOnlyUntilItWasSeenToItsEnd) {
  auto open = [] {
    Scenes::Open(R"({ "objects": [
      { "name": "Camera", "components": [ { "type": "Camera" }, { "type": "CameraBrain" }, { "type": "MainCameraSM", "Brain": "." } ] },
      { "name": "Swaying", "turn": [0, 90, 0], "components": [ { "type": "VirtualCamera" },
        { "type": "CinematicCameraTarget", "Duration": 1, "Damping": 1000, "Shake": [0, 10, 0] } ] },
      { "name": "Still", "components": [ { "type": "VirtualCamera" }, { "type": "CinematicCameraTarget", "Duration": 1, "Shake": [9, 9, 9] } ] },
      { "name": "Done", "active": false },
      { "components": [ { "type": "CinematicSequence", "CinematicTargets": ["/Swaying", "/Still"], "_ppKey": "Intro",
        "OnComplete": [ { "target": "/Done", "call": "SetActive", "value": true } ] } ] } ] })");
  };
  auto shot = [] { return MainCameraSM::Instance->GetActiveLayerCamera()->Self(); };
  // The unfinished showing must come first: the second then proves that breaking off was not
  // remembered.
  for (bool toTheEnd : {false, true}) {
    open();
    RunFor(0.5f);
    EXPECT_EQ(shot()->Name, "Swaying");
    // The sway runs between 80 and 100 degrees. At a clock of 0.5 the inner value is 1.075, which
    // gives 90.75.
    EXPECT_NEAR(shot()->Angles().y, 90 + 10 * (PingPong(1.15f * float(Clock::Game()) + 0.5f, 2) - 1), 0.1f);
    RunFor(1);
    EXPECT_EQ(shot()->Name, "Still");
    // This shot has a shake but sets no Damping, and it is expected not to turn.
    EXPECT_LT(Angle(shot()->Rotation(), Quat()), 0.01f);
    // Makes 2.1 s in all, just past the two shots of 1 s.
    if (toTheEnd) RunFor(0.6f);
    EXPECT_EQ(Scenes::FindObject("/Done")->Active(), toTheEnd);
  }
  open();
  Frame::Run();
  // After a full showing one frame is enough: OnComplete is raised at once and no shot takes the
  // camera.
  EXPECT_TRUE(Scenes::FindObject("/Done")->Active());
  EXPECT_FALSE(MainCameraSM::Instance->GetActiveLayerCamera());
}

}  // namespace
