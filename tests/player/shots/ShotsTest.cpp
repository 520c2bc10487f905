/*
 * Checks the cameras of scripted scenes. MainCameraAction blends from the player's camera to a
 * shot and back, CameraTarget rides along with an object at an offset that can change, and
 * MainCamera flies through a queue of targets. The tests let game time run and compare positions,
 * directions and the order of events, so the durations given in the scenes and calls are what the
 * expected numbers follow from.
 */
#include "player/cameras/CameraOffsetContainer.h"
#include "player/shots/CameraTarget.h"
#include "player/shots/MainCamera.h"
#include "player/shots/MainCameraAction.h"
#include "tests/player/Hero.h"

namespace {

struct ScriptedShot : Hero {
  ScriptedShot() {
    Enter("", R"({ "name": "Tower", "at": [20, 2.3, -4] },
      { "name": "Shot", "at": [10, 5, 0], "active": false, "components": [ { "type": "VirtualCamera" } ] },
      { "name": "Action", "components": [ { "type": "MainCameraAction", "StayTime": 2, "LookAtTarget": "/Tower" } ] })");
    Action = At<MainCameraAction>("/Action");
    Shot = Scenes::FindObject("/Shot");
  }
  // Counts the shot as shown only within a hundredth of a unit, so a blend that is still under way
  // doesn't pass.
  bool Shown() const { return Distance(Eye->Self()->Position(), Shot->Position()) < 0.01f; }

  Ref<MainCameraAction> Action;
  Ref<Object> Shot;
};

TEST_F(ScriptedShot, IsBlendedInHeldAndHandedBack) {
  Hear(Action->SetEvent, "set");
  Hear(Action->ClearEvent, "cleared");
  Hear(Action->ReturnEvent, "back");
  Action->SetTargetAndReturn(Shot.Get());
  // Wait returns the seconds it took: 1 to blend in, 2 of StayTime, then 1 more until the player's
  // camera is back.
  EXPECT_NEAR(Wait([&] { return Shown(); }), 1, 0.05f);
  EXPECT_NEAR(Wait([&] { return !Shown(); }), 2, 0.05f);
  EXPECT_NEAR(Wait([&] { return Heard.size() == 3; }), 1, 0.05f);
  EXPECT_EQ(Heard, (Lines{"set", "cleared", "back"}));
}

TEST_F(ScriptedShot, WithTrackingTurnsHisCameraFirstAndStaysUntilItIsCleared) {
  Action->SetTargetAndReturn(Scenes::FindObject("/Tower"));  // is given up, and clears nothing later
  Action->SetTargetWithTracking(Shot.Get());
  // Just before half a second his own camera has turned to the Tower, which is far along x, while
  // the base group is still the active one. The shot takes over after that.
  RunFor(0.48f);
  EXPECT_GT(Eye->Self()->Forward().x, 0.99f);
  EXPECT_EQ(Switcher->GetActiveGroup(), MainCameraSM::CameraGroups::Base);
  // Far longer than the StayTime of 2, which has no say when the shot is set with tracking.
  RunFor(5);
  EXPECT_TRUE(Shown());
  Action->ClearLayer();
  Action->ClearTracking();
  RunFor(2);
  EXPECT_GT(Eye->Self()->Forward().z, 0.99f);

  // Without a level there is nothing to track with; the call must report that in the log and
  // return.
  Object::DestroyNow(Scenes::FindObject("/Level"));
  Action->SetTargetWithTracking(Shot.Get());
  EXPECT_TRUE(Logged.Has("Level runtime is null"));
}

TEST(CameraTarget, RidesAlongAndGlidesToAnotherOffset) {
  Scenes::Open(R"({ "objects": [ { "name": "Car", "at": [0, 0, 50] },
    { "name": "Left", "components": [ { "type": "CameraOffsetContainer", "DefaultOffset": "Seat", "ShootOffset": "Seat" } ],
      "objects": [ { "name": "Seat", "at": [-2, 0, 0] } ] },
    { "name": "Right", "components": [ { "type": "CameraOffsetContainer", "Target": "/Rider", "DefaultOffset": "Seat", "ShootOffset": "Aim" } ],
      "objects": [ { "name": "Seat", "at": [2, 0, 0], "turn": [0, -90, 0] }, { "name": "Aim" } ] },
    { "name": "Rider", "components": [ { "type": "CameraTarget", "Target": "/Car", "CurrentOffset": "/Left" },
      { "type": "CameraOffsets", "Target": ".", "ChangeDuration": 1, "Offsets": [ { "Name": "Above", "Position": [0, 8, 0] } ] } ] } ] })");
  Object& rider = *Scenes::FindObject("/Rider");
  Frame::Run();
  // The offset is added to the car's place: -2, 0, 0 and 0, 0, 50 make -2, 0, 50.
  EXPECT_EQ(rider.Position(), (Vec3{-2, 0, 50}));
  // The container hands itself to its own Target, the rider. Halfway from -2 to 2 he passes x 0,
  // and before half a second is over he has arrived.
  Scenes::FindObject("/Right")->Get<CameraOffsetContainer>()->SetThisOffset();
  RunFor(0.2f);
  EXPECT_NEAR(rider.Position().x, 0, 0.3f);
  RunFor(0.26f);
  EXPECT_EQ(rider.Position(), (Vec3{2, 0, 50}));
  // The seat is turned by -90 degrees, and the rider takes over its direction as well as its
  // place.
  EXPECT_NEAR(rider.Forward().x, -1, 0.001f);
  rider.Get<CameraOffsets>()->SetOffset("Above");
  RunFor(1.02f);
  EXPECT_EQ(rider.Position(), (Vec3{0, 8, 50}));

  // Switched off during a glide, or before it, it doesn't stay on the way.
  for (auto [name, place] : {std::pair{"/Left", Vec3{-2, 0, 50}}, {"/Right", {0, 8, 50}}}) {
    // The sign of x picks the case: for Left he is on and the glide has begun, for Right he is
    // already off when the offset is set.
    rider.SetActive(place.x < 0);
    rider.Get<CameraTarget>()->SetOffset(Scenes::FindObject(name)->Get<CameraOffsetContainer>());
    rider.SetActive(false);
    rider.SetActive(true);
    RunFor(0.5f);
    EXPECT_EQ(rider.Position(), place);
  }
}

TEST(MainCamera, FliesThroughItsQueueAndBack) {
  Scenes::Open(
      R"({ "objects": [ { "name": "A", "at": [10, 0, 0] }, { "name": "B", "at": [20, 0, 0], "turn": [0, 90, 0] },
    { "name": "Flier", "components": [ { "type": "MainCamera" } ] } ] })");
  MainCamera& flier = *Scenes::FindFirst<MainCamera>();
  Object *a = Scenes::FindObject("A"), *b = Scenes::FindObject("B");
  auto placeAfter = [&](float seconds) {
    RunFor(seconds);
    return flier.Self()->Position().x;
  };
  LogCatcher log;
  // With nothing flown to yet there is no target to return to, so the call is reported and
  // dropped.
  flier.SetTargetNextAndReturn(b, 1, 0);
  EXPECT_TRUE(log.Has("last target is null"));

  flier.SetTargetNext(a, 1, 3);
  flier.SetTargetNextAndReturn(b, 1, 0);
  // An empty target must be refused without disturbing the flight to A that has begun.
  flier.SetTargetForce(nullptr, 0, 0);
  EXPECT_TRUE(log.Has("target in null"));
  // Half of the one second flight from 0 to 10 is 5.
  EXPECT_NEAR(placeAfter(0.5f), 5, 0.01f);
  EXPECT_EQ(placeAfter(2.48f), 10);  // locked for three seconds
  // A is left after 3 seconds and B is reached at 4, which this wait passes by a little.
  EXPECT_NEAR(placeAfter(1.04f), 20, 0.05f);
  EXPECT_NEAR(flier.Self()->Forward().x, 1, 0.01f);
  EXPECT_EQ(placeAfter(1.1f), 10);

  // A duration of 0 puts the camera at B within a frame. From 20 it then looks back at A at 10,
  // which is towards negative x.
  flier.SetTargetForce(b, 0, 0);
  flier.SetLookTarget(a, 0);
  EXPECT_EQ(placeAfter(0.02f), 20);
  EXPECT_NEAR(flier.Self()->Forward().x, -1, 0.001f);
}

}  // namespace
