/*
 * Drives the isometric camera with simulated touches and a mouse wheel and checks where it ends up
 * looking. The rig stands 50 m up and 50 m back, pitched by 45 degrees, so its look point starts
 * at the origin. Panning, following and clamping are measured as the distance of that point from
 * an expected one.
 */
#include "player/cameras/IsoCameraMover.h"

#include <gtest/gtest.h>

#include "engine/device/Screen.h"
#include "engine/render/cameras/Camera.h"
#include "tests/World.h"

namespace {

class IsoCameraMoverTest : public testing::Test {
 protected:
  // It looks at the origin from 50 m up.
  void SetUp() override {
    Screen::SetSize(500, 1000);
    Scenes::Open(R"({ "objects": [
      { "name": "Rig", "at": [0, 50, -50], "components": [
          { "type": "IsoCameraMover", "Root": ".", "CameraPivot": "Eye", "Bounds": "/Bounds", "MovePlaneMask": ["Ground"] },
          { "type": "PopulationRaySelector", "CameraMover": ".", "CastMask": ["Actors"] } ],
        "objects": [ { "name": "Eye", "turn": [45, 0, 0], "components": [ { "type": "Camera" } ] } ] },
      { "name": "Bounds", "layer": "Ground", "at": [0, -0.5, 0], "components": [ { "type": "BoxCollider", "Size": [120, 1, 120] } ] },
      { "name": "Man", "layer": "Actors", "at": [5, 0, 5], "components": [ { "type": "SphereCollider" } ] } ] })");
    Mover = Scenes::FindFirst<IsoCameraMover>();
    Frame::Run();
  }
  // Press and move each get a frame of their own, so that the mover sees a start and then a shift;
  // with equal points this is a tap.
  void Drag(Vec2 from, Vec2 to) {
    Input::Press(1, from);
    Frame::Run();
    Input::MoveTo(1, to);
    Frame::Run();
    Input::Release(1);
    RunFor(0.1f);
  }
  static Vec2 OnScreen(Vec3 point) {
    const Vec3 pixel = Camera::Main()->WorldToScreen(point);
    return {pixel.x, pixel.y};
  }
  float Off(Vec3 point) const { return Distance(Mover->GetLookPointPosition(), point); }

  IsoCameraMover* Mover;
};

TEST_F(IsoCameraMoverTest, ZoomsWithinItsLimitsAboutTheLookPoint) {
  Mover->SetZoom(200);
  EXPECT_FLOAT_EQ(Mover->GetZoom(), 90);
  Mover->SetZoomSmooth(80, 5);
  // This replaces the zoom to 80 that has just begun, and 0 is raised to the lower limit of 30.
  Mover->SetZoomSmooth(0, 1);
  RunFor(0.4f);
  EXPECT_TRUE(Mover->GetZoom() > 30 && Mover->GetZoom() < 80);
  RunFor(2);
  EXPECT_FLOAT_EQ(Mover->GetZoom(), 30);
  Input::TurnWheel(-3);
  Frame::Run();
  EXPECT_GT(Mover->GetZoom(), 31);
  EXPECT_LT(Off({}), 0.01f);
}

TEST_F(IsoCameraMoverTest, PansByTheScreensWidthOrWithTheGroundAndStaysInBounds) {
  Mover->UseCastForMove = true;
  Drag(OnScreen({-8, 0, 20}), {300, 200});
  EXPECT_LT((OnScreen({-8, 0, 20}) - Vec2{300, 200}).Length(), 1);

  Mover->UseCastForMove = false;
  Mover->MoveToPoint(Vec3{});
  // The whole width of 500 pixels stands for 50 m, which gives (-50, 0, 50); the next drag would
  // reach x -100 but stops at the edge, -60.
  Drag({0, 600}, {500, 100});
  EXPECT_LT(Off({-50, 0, 50}), 0.01f);
  Drag({0, 600}, {500, 600});
  EXPECT_LT(Off({-60, 0, 50}), 0.01f);
  Mover->MoveToPointSmooth({500, 0, -500});
  RunFor(1.1f);
  EXPECT_LT(Off({60, 0, -60}), 0.01f);
  EXPECT_FALSE(Mover->IsMoveToTarget());
  EXPECT_NEAR(Mover->GetTransitionTime({}, {1, 9, 0}), 0.9f / 1.9f, 1e-5f);
}

TEST_F(IsoCameraMoverTest, TheFingerThatAPinchLeavesNeitherPansNorPicks) {
  Input::Press(1, OnScreen({5, 0, 5}));
  Frame::Run();
  Input::Press(2, OnScreen({5, 0, 5}) + Vec2{0, 100});
  Frame::Run();
  Input::MoveTo(2, OnScreen({5, 0, 5}) + Vec2{0, 200});
  Frame::Run();
  EXPECT_NEAR(Mover->GetZoom(), 47.5f, 0.01f);
  Input::Release(2);
  RunFor(0.1f);
  // Finger 1 went down on the man, so both a pan and a pick could follow; the second of waiting
  // gives a pick time to show.
  Input::MoveTo(1, {0, 0});
  Frame::Run();
  Input::Release(1);
  RunFor(1);
  EXPECT_LT(Off({}), 0.01f);
}

TEST_F(IsoCameraMoverTest, FollowsWhoIsTappedUntilNobodyIs) {
  Drag(OnScreen({5, 0, 5}), OnScreen({5, 0, 5}));
  RunFor(1);
  // He is followed to here before the drag lets go, so his later jump to the origin must change
  // nothing.
  Scenes::FindObject("Man")->SetPosition({9, 0, 2});
  Drag({10, 10}, {200, 10});  // doesn't pan, and lets him go
  Scenes::FindObject("Man")->SetPosition({});
  RunFor(1);
  EXPECT_LT(Off({9, 0, 2}), 0.01f);
}

}  // namespace
