/*
 * Pins down the conventions of the engine's math and random numbers, on which other code relies
 * without saying so: the sense and order of rotations, rounding, and what happens at zero, at
 * infinity and at the ends of a range. Vectors are compared by distance with some tolerance. Exact
 * equality is asked where a result has to land on its target or be repeatable.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "tests/World.h"

namespace {

void ExpectNear(Vec3 value, Vec3 wanted) {
  EXPECT_LT(Distance(value, wanted), 1e-3f) << value.x << ", " << value.y << ", " << value.z;
}

TEST(Math, YawTurnsRightPitchLooksDownAndRollComesFirst) {
  ExpectNear(Quat::Euler(0, 90, 0).Forward(), Vec3::Right);
  ExpectNear(Quat::Euler(90, 0, 0).Forward(), -Vec3::Up);
  // Tells the order apart: rolling first lifts right to up, and the yaw about up leaves it there.
  // With the yaw first it would end at backward.
  ExpectNear(Quat::Euler(0, 90, 90).Right(), Vec3::Up);
  // Angles come back from 0 to 360, so -20 reads as 340 and -100 as 260.
  ExpectNear(Quat::Euler(-20, -100, 30).EulerAngles(), {340, 260, 30});
  EXPECT_EQ(Angle(Quat::Euler(Quat::Euler(90, 40, 10).EulerAngles()), Quat::Euler(90, 40, 10)), 0);
  EXPECT_NEAR(SignedAngle(Vec3::Forward, -Vec3::Right, Vec3::Up), -90, 1e-3);
  EXPECT_EQ(DeltaAngle(10, -170), 180);
}

TEST(Math, LookingAlongAnyDirectionGivesARotation) {
  // Straight up, straight down and nearly up leave no clear sideways direction, and the opposite
  // of up leaves no clear axis to turn about.
  for (Vec3 way : {Vec3::Up, -Vec3::Up, -Vec3::Forward, Vec3{1, 2, -3}, Vec3{-5, 0.1f, -0.1f}, Vec3{1e-7f, 1, 0}}) {
    ExpectNear(Quat::Look(way).Forward(), way.Normalized());
    ExpectNear(Quat::FromTo(Vec3::Up, way).Up(), way.Normalized());
  }
  EXPECT_EQ(Quat::Look({}), Quat::Identity);
  EXPECT_EQ((Vec3{0.00001f, 0, 0}.Normalized()), Vec3::Zero);
}

TEST(Math, HalvesRoundToEvenAndWhatIsOutOfRangeSaturates) {
  for (auto [value, rounded] :
       {std::pair(12.5f, 12), {13.5f, 14}, {-0.5f, 0}, {1e20f, INT32_MAX}, {-INFINITY, INT32_MIN}, {NAN, 0}})
    EXPECT_EQ(RoundToInt(value), rounded) << value;
}

TEST(Math, MovingAndSmoothingLandWithoutPassingAndStandStillInAPause) {
  EXPECT_EQ(MoveTowards(0.1f, 0.3f, 5), 0.3f);
  EXPECT_EQ(MoveTowards(Vec3{1, 1, 1}, {0.3f, 0.7f, 0.1f}, 5), (Vec3{0.3f, 0.7f, 0.1f}));
  EXPECT_NEAR(Angle(RotateTowards({}, Quat::Euler(0, 90, 0), 30), Quat()), 30, 0.01);
  EXPECT_EQ(Advance(0, 0, 0), 1);

  float value = 0, speed = 50;  // fast enough to shoot past
  EXPECT_EQ(SmoothDamp(value, 1, speed, 0, 0), 0);
  // At speed 50 one frame of 0.02 s would cover the whole way of 1, so the target has to hold the
  // value back in each frame.
  for (int frame = 0; frame < 100; ++frame) ASSERT_LE(value = SmoothDamp(value, 1, speed, 0.2f, 0.02f), 1);
  EXPECT_NEAR(value, 1, 1e-4);
}

TEST(Random, WholeNumbersLeaveOutTheUpperEndAndASeedRepeatsThem) {
  auto draw = [] {
    Random::Seed(5);
    std::vector<int> drawn(200);
    for (int& each : drawn) each = Random::Range(-1, 2);
    return drawn;
  };
  const std::vector<int> drawn = draw();
  EXPECT_EQ(draw(), drawn);
  EXPECT_EQ(std::ranges::min(drawn), -1);
  EXPECT_EQ(std::ranges::max(drawn), 1);
  // An empty range gives its lower end.
  EXPECT_EQ(Random::Range(3, 3), 3);
}

}  // namespace
