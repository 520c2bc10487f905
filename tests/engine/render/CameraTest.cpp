/*
 * Pins down how places in the world become places on the screen, and how a camera gets its own
 * place from virtual cameras and shakes. Each test opens a small scene from JSON, changes it
 * through its objects, and reads the camera after the frames it has run; tests of plain geometry
 * need no frame. The scene, the screen's size and the main camera are global, so Scenes::Open
 * comes first and objects are looked up again after it.
 */
#include "engine/device/Screen.h"
#include "engine/render/cameras/PictureEdge.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "tests/World.h"

#include <gtest/gtest.h>

namespace {

// Compares by distance rather than by each number, and prints the first point when it fails, as
// that is the computed one.
void Near(Vec3 a, Vec3 b, float by = 1e-3f) { EXPECT_LT(Distance(a, b), by) << a.x << " " << a.y << " " << a.z; }

TEST(Camera, ScreenPointsAreRightUpAndAhead) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Eye", "at": [1, 2, 3], "turn": [0, 90, 0], "components": [ { "type": "Camera" } ] } ] })");
  Screen::SetSize(600, 1000);
  Camera* camera = Camera::Main();
  ASSERT_TRUE(camera);
  // The eye is at x = 1, so x = 11 lies 10 ahead: the middle of a 600 by 1000 screen, with the
  // distance as z.
  Near(camera->WorldToScreen({11, 2, 3}), {300, 500, 10});  // looks along x
  EXPECT_GT(camera->WorldToScreen({11, 3, 3}).y, 500);
  EXPECT_GT(camera->WorldToScreen({11, 2, 2}).x, 300);  // -z is on its right
  // Both points are one up and one to the right of the eye, 10 ahead and 10 behind. Dividing by a
  // negative depth mirrors x and y about the middle, so callers have to look at z before they use
  // such a point.
  Vec3 ahead = camera->WorldToScreen({11, 3, 2}), behind = camera->WorldToScreen({-9, 3, 2});
  EXPECT_FLOAT_EQ(behind.z, -10);
  Near(behind, {600 - ahead.x, 1000 - ahead.y, -10}, 0.01f);

  for (Vec2 pixel : {Vec2{10, 20}, Vec2{590, 700}, Vec2{300, 999}}) {
    ViewRay ray = camera->ScreenToRay(pixel);
    // Any distance along the ray must lead back to the same pixel; 25 is just one of them.
    Vec3 back = camera->WorldToScreen(ray.Origin + ray.Direction * 25);
    EXPECT_NEAR(back.x, pixel.x, 0.05f);
    EXPECT_NEAR(back.y, pixel.y, 0.05f);
  }
}

TEST(Camera, ASignStandsOnItsThingOrAtTheEdgeOnTheWayThere) {
  Scenes::Open(R"({ "objects": [ { "name": "Eye", "components": [ { "type": "Camera", "Fov": 90 } ] } ] })");
  // These are corner and size. The area beside the notch has its middle at x = 600 while the
  // picture's is at 500, hence the -100 for a thing straight ahead.
  const Rect upright{0, 0, 600, 1000}, wide{0, 0, 1000, 600}, besideNotch{200, 0, 800, 600};
  struct Case {
    const char* What;
    Vec3 Thing;
    Rect Area;
    Vec2 OffMiddle;
    bool AtEdge;
  };
  for (const Case& one : {
           // Depths just above, at and just below zero must give the same edge, so that a sign
           // doesn't jump as its thing passes the eye. Behind the eye the direction is kept: 1
           // left and 0.5 up becomes 300 left and 150 up.
           Case{"in the picture", {0.2f, 0.4f, 1}, upright, {100, 200}, false},
           Case{"just in it", {0, 0.99f, 1}, upright, {0, 495}, false},
           Case{"just out of it", {0, 1.01f, 1}, upright, {0, 500}, true},
           Case{"as wide as a screen can be", {1.5f, 0, 1}, wide, {450, 0}, false},
           Case{"in the middle of the picture, not of the area", {0, 0, 1}, besideNotch, {-100, 0}, false},
           Case{"under the notch", {-1.5f, 0, 1}, besideNotch, {-400, 0}, true},
           Case{"a little before the eye", {1, 0, 0.001f}, upright, {300, 0}, true},
           Case{"beside the eye", {1, 0, 0}, upright, {300, 0}, true},
           Case{"a little behind the eye", {1, 0, -0.001f}, upright, {300, 0}, true},
           Case{"straight behind", {0, 0, -5}, upright, {0, -500}, true},
           Case{"behind at the eye's height", {-1, 0, -1}, upright, {-300, 0}, true},
           Case{"behind on the left and higher", {-1, 0.5f, -1}, upright, {-300, 150}, true},
       }) {
    // The two wide areas belong to the same 1000 by 600 screen, so just the upright one needs
    // another size.
    Screen::SetSize(one.Area == upright ? 600 : 1000, one.Area == upright ? 1000 : 600);
    const SignPlace sign = PlaceSign(*Camera::Main(), one.Thing, one.Area);
    EXPECT_LT(Distance(sign.OffMiddle, one.OffMiddle), 1)
        << one.What << ": " << sign.OffMiddle.x << " " << sign.OffMiddle.y;
    EXPECT_EQ(sign.AtEdge, one.AtEdge) << one.What;
  }
}

TEST(Camera, FrustumTouchesWhatIsSeen) {
  Scenes::Open(R"({ "objects": [ { "name": "Eye", "components": [ { "type": "Camera", "Far": 50 } ] } ] })");
  Camera* camera = Camera::Main();
  Frustum frustum = Frustum::Of(camera->Projection() * camera->View());
  EXPECT_TRUE(frustum.Touches({{0, 0, 10}, {1, 1, 1}}));
  // A box is its middle and half its size: this one spans 49.5 to 51.5 and so crosses the far
  // plane at 50, while the one at 52 begins at 51.
  EXPECT_TRUE(frustum.Touches({{0, 0, 50.5f}, {1, 1, 1}}));
  EXPECT_FALSE(frustum.Touches({{0, 0, -2}, {1, 1, 1}}));
  EXPECT_FALSE(frustum.Touches({{0, 0, 52}, {1, 1, 1}}));
  EXPECT_FALSE(frustum.Touches({{0, 12, 10}, {1, 1, 1}}));
}

// A wins at first with 5 against 1. Their places, turns and Fovs all differ, so that a blend shows
// in each of them.
constexpr auto Two = R"({ "objects": [
  { "name": "Eye", "at": [9, 9, 9], "components": [ { "type": "Camera" }, { "type": "CameraBrain", "DefaultBlend": 1 } ] },
  { "name": "A", "components": [ { "type": "VirtualCamera", "Priority": 5, "Fov": 40 } ] },
  { "name": "B", "at": [10, 0, 0], "turn": [0, 90, 0], "components": [ { "type": "VirtualCamera", "Priority": 1, "Fov": 60 } ] } ] })";

TEST(VirtualCamera, HighestPriorityIsShownAndBlendedTo) {
  Scenes::Open(Two);
  Object* eye = Scenes::FindObject("/Eye");
  auto *a = Scenes::FindObject("/A")->Get<VirtualCamera>(), *b = Scenes::FindObject("/B")->Get<VirtualCamera>();
  Frame::Run();
  Near(eye->Position(), {});  // the first one at once
  EXPECT_FLOAT_EQ(eye->Get<Camera>()->Fov, 40);

  b->Priority = 7;
  // Half of a blend of one second: x between 0 and 10, the turn between 0 and 90 and the Fov
  // between 40 and 60 are all in their middle.
  RunFor(0.5f);
  Near(eye->Position(), {5, 0, 0});
  EXPECT_NEAR(eye->Angles().y, 45, 0.01f);
  EXPECT_NEAR(eye->Get<Camera>()->Fov, 50, 0.01f);
  // Live is already the camera that is blended to, not the one being left.
  EXPECT_EQ(eye->Get<CameraBrain>()->Live(), b);

  // Back in the middle of the way: from where it is, without a jump.
  a->Priority = 8;
  Vec3 before = eye->Position();
  Frame::Run();
  EXPECT_LT(Distance(eye->Position(), before), 0.1f);
  // A full second after the frame above, so the new blend of one second has surely ended.
  RunFor(1);
  Near(eye->Position(), {});
  EXPECT_FALSE(eye->Get<CameraBrain>()->Blending());

  // Of two changes in one frame only the last counts; a blend of 0 cuts.
  eye->Get<CameraBrain>()->DefaultBlend = 0;
  // B's priority of 7 is the highest left once A is off.
  a->SetEnabled(false);
  Frame::Run();
  Near(eye->Position(), {10, 0, 0});
}

TEST(VirtualCamera, FollowsAndAims) {
  Scenes::Open(R"({ "objects": [
    { "name": "Eye", "components": [ { "type": "Camera" }, { "type": "CameraBrain" } ] },
    { "name": "Runner", "at": [0, 0, 5], "turn": [0, 180, 0] },
    { "name": "Aimed", "at": [20, 2, 5] },
    { "name": "V", "components": [ { "type": "VirtualCamera", "Follow": "/Runner", "FollowOffset": [0, 2, -3], "LookAt": "/Aimed" } ] } ] })");
  Frame::Run();
  Object *eye = Scenes::FindObject("/Eye"), *aimed = Scenes::FindObject("/Aimed");
  // The offset turns with the runner: he looks along -z, so 3 behind him is z = 5 + 3.
  Near(eye->Position(), {0, 2, 8});  // behind him
  float wanted = Quat::Look(aimed->Position() - eye->Position()).EulerAngles().y;
  EXPECT_NEAR(eye->Angles().y, wanted, 0.1f);
  aimed->SetPosition({20, 2, 40});
  // The runner stands still and so does the eye, which is why the wanted angle can be worked out
  // before the frame. It goes from about 98 degrees to 32.
  wanted = Quat::Look(aimed->Position() - eye->Position()).EulerAngles().y;
  Frame::Run();
  EXPECT_GT(std::abs(DeltaAngle(eye->Angles().y, wanted)), 10);  // damped
  RunFor(4);
  EXPECT_NEAR(DeltaAngle(eye->Angles().y, wanted), 0, 0.5f);
}

// Shake is asked for at a place, so no camera is needed. It is weaker at 8 than at 1, and exactly
// zero beyond the range of 10 or after the duration.
TEST(Impulse, ShakesNearCamerasForItsTime) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Blast", "components": [ { "type": "ImpulseSource", "Duration": 0.2, "Range": 10 } ] } ] })");
  Scenes::FindObject("/Blast")->Get<ImpulseSource>()->GenerateImpulse(2);
  Frame::Run();
  Frame::Run();
  EXPECT_GT(ImpulseSource::Shake({1, 0, 0}).Length(), ImpulseSource::Shake({8, 0, 0}).Length());
  EXPECT_GT(ImpulseSource::Shake({8, 0, 0}).Length(), 0);
  EXPECT_EQ(ImpulseSource::Shake({11, 0, 0}), Vec3());
  RunFor(0.2f);
  EXPECT_EQ(ImpulseSource::Shake({1, 0, 0}), Vec3());
}

}  // namespace
