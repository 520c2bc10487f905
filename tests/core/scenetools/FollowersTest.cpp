/*
 * Checks things that move objects from frame to frame: shots taken after the late movements, a
 * follower's ways of reaching its target, a controller's sum, a wheel that winds back to zero, and
 * the search for an object by name. The scene tests open a small scene from JSON, let the
 * simulated clock run for a set time and compare poses with values worked out by hand. Pose and
 * progress carry over between the steps of a test, so their order matters.
 */
#include <gtest/gtest.h>

#include "core/control/SimplePID.h"
#include "core/events/AfterIK.h"
#include "core/scenetools/Spinning.h"
#include "core/scenetools/TransformExtensions.h"
#include "core/scenetools/TransformFollowSwitcher.h"
#include "engine/physics/Physics.h"
#include "tests/World.h"

namespace {

// Moves a target late in the frame, as animation does.
class Mover : public Component {
 public:
  static void Describe(Type<Mover>& type) { type.LateOrder(engine::Order::Hands); }

 protected:
  // Alternates between 5 and 6, so a shot at the pose of the frame before would be off by 1.
  void OnLateFrame() override { Self()->SetPosition({0, 0, 5 + float(Clock::Frame() % 2)}); }
};

TEST(AfterIK, ShotsSeeThePosesOfThisFrame) {
  Types::Add<Mover>();
  Scenes::Open(R"({ "objects": [ { "name": "AfterIK", "components": [ { "type": "AfterIKCallerGlobal" } ] },
    { "name": "Target", "components": [ { "type": "BoxCollider" }, { "type": "Mover" } ] } ] })");
  Object* target = Scenes::FindObject("/Target");
  std::vector<float> off;
  int shot = AfterIKCallerGlobal::LateUpdateEvent.Add(nullptr, [&] {
    RayHit hit;
    ASSERT_TRUE(Physics::Raycast({}, Vec3::Forward, hit));
    // The near face of the box lies half a unit before its centre.
    off.push_back(hit.Point.z - (target->Position().z - 0.5f));
  });
  Frame::Run(5);
  // Removed before the next frame, which then must add no sixth shot; the listener also refers to
  // locals of this test.
  AfterIKCallerGlobal::LateUpdateEvent.Remove(shot);
  Frame::Run();
  ASSERT_EQ(off.size(), 5u);
  for (float each : off) EXPECT_NEAR(each, 0, 1e-4f);
}

class Following : public testing::Test {
 protected:
  using Change = TransformFollowSwitcher::ChangeType;
  void SetUp() override {
    Scenes::Open(
        R"({ "objects": [ { "name": "Camera", "components": [ { "type": "TransformFollowSwitcher" } ] }, { "name": "Aim", "at": [10, 0, 0], "turn": [0, 90, 0] } ] })");
    Follower = Scenes::FindFirst<TransformFollowSwitcher>();
    Aim = Scenes::FindObject("/Aim");
    Frame::Run();
  }
  float X() { return Follower->Self()->Position().x; }
  float Yaw() { return Follower->Self()->Angles().y; }
  TransformFollowSwitcher* Follower = nullptr;
  Object* Aim = nullptr;
};

TEST_F(Following, GetsThereInEachWay) {
  struct Case {
    Change Type;
    // What Factor means depends on the way: Seconds is the duration, so 1 of 2 seconds gives half
    // of the 10 units. Speed is a share of the way per second, so 2 seconds at 0.25 give half as
    // well. The damped ways have no simple halfway point, hence their wide bounds.
    float Factor, HalfWay, Least, Most;
  };
  for (Case each : {Case{Change::Immediately, 0, 0.02f, 10, 10},
                    {Change::Seconds, 2, 1, 4.95f, 5.05f},
                    {Change::Speed, 0.25f, 2, 4.95f, 5.05f},
                    {Change::SecondsDamp, 0.5f, 0.5f, 4, 8},
                    {Change::SmoothDamp, 0.5f, 0.5f, 4, 8}}) {
    Follower->Self()->SetPose({}, {});
    Follower->SetTarget(Aim, each.Type, each.Factor, true);
    RunFor(each.HalfWay);
    EXPECT_GE(X(), each.Least) << int(each.Type);
    EXPECT_LE(X(), each.Most) << int(each.Type);
    // Outlasts the slowest of them, Speed, which needs 1 / 0.25 = 4 seconds in all.
    RunFor(6);
    EXPECT_NEAR(X(), 10, 0.01f) << int(each.Type);
    EXPECT_NEAR(Yaw(), 90, 0.5f) << int(each.Type);
  }
}

TEST_F(Following, GoesOnUnlessItIsForced) {
  Follower->SetTarget(Aim, Change::Seconds, 2, false);
  RunFor(1);
  // The same target without force: the movement isn't begun anew, so after 1.5 of 2 seconds it
  // stands at 7.5.
  Follower->SetTarget(Aim, Change::Seconds, 2, false);
  RunFor(0.5f);
  EXPECT_NEAR(X(), 7.5f, 0.1f);
  // Forced, it starts again from 7.5 with the full 2 seconds: half of the remaining 2.5 leads to
  // 8.75.
  Follower->SetTarget(Aim, Change::Seconds, 2, true);
  RunFor(1);
  EXPECT_NEAR(X(), 8.75f, 0.1f);
  Follower->Cancel();
  RunFor(1);
  EXPECT_NEAR(X(), 8.75f, 0.1f);

  Follower->SetTarget(Aim, Change::Manual, 0, false);
  Follower->SetValue(0.5f);
  // From here on frames move nothing; the value of 0.5 takes effect in ManualUpdate, between the
  // start at 8.75 and where the target is by then.
  Follower->AutoUpdate = false;
  Frame::Run();
  EXPECT_NEAR(X(), 8.75f, 0.1f);
  Aim->SetPosition({20, 0, 0});
  Follower->ManualUpdate();
  EXPECT_NEAR(X(), (8.75f + 20) / 2, 0.1f);
  Follower->ApplyCurrentTargetTransformForce();
  EXPECT_EQ(X(), 20);
}

TEST(SimplePID, AddsItsThreeParts) {
  SimplePID pid;
  EXPECT_FLOAT_EQ(pid.Update(1, 0.1f), 3);
  EXPECT_FLOAT_EQ(pid.Update(1, 0.1f), 1);
  SimplePID sum(0, 2, 0);
  sum.Update(1, 0.5f);
  // Only the summing part has a factor: 2 * (1 * 0.5 + 3 * 0.5) = 4.
  EXPECT_FLOAT_EQ(sum.Update(3, 0.5f), 4);
}

TEST(AxisRotator, WindsBackAndRests) {
  Clock::SetStep(0.05);
  Scenes::Open(
      R"({ "objects": [ { "name": "Wheel", "components": [ { "type": "AxisRotator", "Speeds": [0, 0, 90], "StopAtZero": true } ] } ] })");
  auto* wheel = Scenes::FindFirst<AxisRotator>();
  auto angle = [&] { return wheel->Self()->Angles().z; };
  Frame::Run();
  EXPECT_EQ(angle(), 0);
  wheel->Play();
  // 90 degrees a second at steps of 0.05 are 4.5 a frame, so 9 after two.
  Frame::Run(2);
  EXPECT_NEAR(angle(), 9, 0.01f);
  wheel->Self()->SetAngles({0, 0, 300});
  wheel->Stop();
  Frame::Run();
  // Going up, 60 degrees are left to the full turn, and one frame takes a fifth of them: 12.
  EXPECT_NEAR(angle(), 312, 0.05f);
  Frame::Run(60);
  for (int i = 0; i < 60; ++i, Frame::Run()) ASSERT_NEAR(DeltaAngle(angle(), 0), 0, 0.05f);  // and not round once more
  // With a negative speed it winds back downwards: a fifth of 100 is 20, which leaves 80.
  wheel->Speeds.z = -90;
  wheel->Self()->SetAngles({0, 0, 100});
  Frame::Run();
  EXPECT_NEAR(angle(), 80, 0.05f);
}

TEST(TransformExtensions, SearchDeepFirst) {
  Scenes::Open(
      R"({ "objects": [ { "name": "A", "objects": [ { "name": "B", "objects": [ { "name": "d" } ] }, { "name": "D" } ] } ] })");
  Object* a = Scenes::FindObject("/A");
  EXPECT_EQ(TransformExtensions::FindR(a, "D")->Path(), "/A/D");
  // With case ignored, the deeper "d" wins, as the branch of B is searched to its end before its
  // sibling D.
  EXPECT_EQ(TransformExtensions::FindR(a, "D", true)->Path(), "/A/B/d");
  // The object the search starts from isn't a match itself, and a missing one gives null.
  for (Object* none : {TransformExtensions::FindR(a, "A"), TransformExtensions::FindR(a, ""),
                       TransformExtensions::FindR(nullptr, "D")})
    EXPECT_EQ(none, nullptr);
}

}  // namespace
