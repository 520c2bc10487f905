/*
 * Checks the angles and distances by which a fighter is placed and turned, all of them measured on
 * the ground, whatever heights the inputs have. The first four tests hand poses and points
 * straight to the static functions and compare with numbers that can be worked out by hand. The
 * last two fill a PVPNavigationResult and look at the poses it derives from its target and
 * tolerances.
 */
#include "teammatch/fighter/PVPWaypointNavigation.h"

#include "teammatch/fighter/PVPNavigationResult.h"
#include "tests/World.h"

// Directions on the ground, and how a fighter is turned at its point.
using Way = PVPWaypointNavigation;

TEST(MatchDirections, AreMeasuredFromAheadToTheRight) {
  struct Case {
    Vec3 Turn, Target;
    float Angle;
  };
  for (const Case& each : {Case{{}, {0, 0, 5}, 0},
                           {{}, {5, -7, 5}, 45},
                           {{}, {-5, 3, 0}, -90},
                           {{0, 90, 0}, {0, 0, 5}, -90},
                           {{0, 170, 0}, {-1.7632698f, 0, -10}, 20},  // across the seam behind
                           {{}, {0.007f, 9, -0.007f}, 0},             // right above
                           {{80, 30, 0}, {0, 0, 5}, -30}}) {          // looks almost straight down
    // 99 is no expected angle, so a call that succeeds without writing its result fails even in
    // the rows that expect 0.
    float angle = 99;
    EXPECT_TRUE(Way::TryGetFacingAngle({{}, Quat::Euler(each.Turn)}, each.Target, angle));
    EXPECT_NEAR(angle, each.Angle, 1e-3f) << each.Turn.y << ' ' << each.Target.x << ' ' << each.Target.z;
  }
  // Looking straight down leaves no heading on the ground: there is no angle to give, even a
  // window of 180 isn't met, and the correction is 0.
  const engine::Pose down{{}, Quat::Euler({90, 0, 0})};
  float angle;
  EXPECT_FALSE(Way::TryGetFacingAngle(down, {0, 0, 5}, angle));
  EXPECT_FALSE(Way::IsFacingTarget(down, {0, 0, 5}, 180));
  EXPECT_EQ(Way::GetClampedFacingCorrection(down, {5, 0, 0}, 180), 0);
}

TEST(MatchDirections, AWindowIsInclusive) {
  struct Case {
    float Left, Right, Angle;
    bool Inside;
    float Correction;
  };
  // The window reaches from -Left to Right, and the correction is the angle clamped into it: with
  // 10 and 30, -11 lies outside and gives -10. A negative side becomes 0.
  for (const Case& each : {Case{10, 30, 30, true, 30},
                           {10, 30, 30.01f, false, 30},
                           {10, 30, -10, true, -10},
                           {10, 30, -11, false, -10},
                           {-5, -5, 0, true, 0},  // counts as none
                           {-5, -5, 0.001f, false, 0},
                           {500, 0, -179, true, -179},
                           {500, 0, 1, false, 0}}) {
    const Vec3 target = Quat::Euler({0, each.Angle, 0}) * Vec3{0, 0, 10};
    EXPECT_EQ(Way::IsFacingTarget({}, target, each.Left, each.Right), each.Inside) << each.Angle;
    EXPECT_NEAR(Way::GetClampedFacingCorrection({}, target, each.Left, each.Right), each.Correction, 1e-3f)
        << each.Angle;
  }
}

TEST(MatchDirections, AStepGoesAlongItsAxis) {
  struct Case {
    float HalfAngle, Angle;
    bool Inside;
  };
  // Both vectors also have a height, 3 and -8, which mustn't count. Going against the axis, at
  // 180, is outside as well.
  for (const Case& each : {Case{30, 29.9f, true},
                           {30, -30.1f, false},
                           {30, 180, false},
                           {60, 43.9f, true},  // 44 is the most
                           {60, 45, false},
                           {0, 0.9f, true},  // and 1 the least
                           {0, 1.1f, false}})
    EXPECT_EQ(Way::IsInsideHorizontalMovementSector({0, 3, 2}, Quat::Euler({0, each.Angle, 0}) * Vec3{0, -8, 7},
                                                    each.HalfAngle),
              each.Inside)
        << each.HalfAngle << ' ' << each.Angle;
  EXPECT_FALSE(Way::IsInsideHorizontalMovementSector({0, 1, 0}, {0, 0, 1}, 44));
  EXPECT_FALSE(Way::IsInsideHorizontalMovementSector({0, 0, 1}, {}, 44));
}

TEST(MatchDirections, ASegmentEndsAtItsEnds) {
  for (const auto& [point, distance] :
       {std::pair{Vec3{3, 7, 5}, 9.f}, {{0, 0, -2}, 4.f}, {{1, 0, 12}, 5.f}, {{0, 4, 10}, 0.f}})
    EXPECT_NEAR(Way::GetHorizontalDistanceToSegmentSquared(point, {0, 1, 0}, {0, 9, 10}), distance, 1e-4f);
  // On the ground this segment is only 0.005 long and counts as its start: 3 * 3 + 4 * 4 = 25,
  // while its far end would give about 24.96, beyond the tolerance.
  EXPECT_NEAR(Way::GetHorizontalDistanceToSegmentSquared({3, 0, 4}, {}, {0, 50, 0.005f}), 25, 1e-4f);
}

TEST(MatchDirections, APointTurnsToItsTargetAsFarAsItMay) {
  struct Case {
    float Target, Wanted, Left, Right, Turn;  // degrees; the point itself looks to 20
  };
  // The turn is the angle from the point's 20 degrees to the target, less the wanted one, clamped
  // to the tolerances: 50 - 20 - 10 = 20 in the third row. In the last, -165 - 20 = -185 goes the
  // short way round as 175.
  for (const Case& each : {Case{50, 0, 45, 45, 30},
                           {80, 0, 45, 45, 45},  // 15 remain
                           {50, 10, 45, 45, 20},
                           {-20, 0, 15, 45, -15},
                           {-20, 0, -15, 45, 0},
                           {-165, 0, 180, 180, 175}}) {
    PVPNavigationResult point;
    point.PointPose = {{3, 0, 2}, Quat::Euler({0, 20, 0})};
    point.HasFacingTarget = true;
    point.FacingTargetPosition = point.PointPose.Position + Quat::Euler({0, each.Target, 0}) * Vec3{0, 1, 8};
    point.FacingTargetAngle = each.Wanted;
    point.LeftFacingTolerance = each.Left;
    point.RightFacingTolerance = each.Right;
    const engine::Pose pose = point.GetPlacementPose();
    EXPECT_EQ(pose.Position, point.PointPose.Position);
    EXPECT_NEAR(engine::DeltaAngle(20, pose.Rotation.EulerAngles().y), each.Turn, 0.01f) << each.Target;
  }
}

// The gun is beside the point: turning the point moves it, so that one turn isn't enough.
TEST(MatchDirections, AnOffsetAimStillMeetsItsTarget) {
  PVPNavigationResult point;
  point.HasFacingTarget = true;
  point.FacingTargetPosition = {3, 0, 4};
  point.FacingLocalOrigin = {0.7f, 0, 0.2f};
  // The gun also looks about 5.7 degrees to the right of the point, atan(0.1). With 180 to each
  // side, clamping can't be the reason for an angle left over.
  point.FacingLocalForward = {0.1f, 0, 1};
  point.LeftFacingTolerance = point.RightFacingTolerance = 180;
  EXPECT_TRUE(Way::IsFacingTarget(point.GetFacingPose(), point.FacingTargetPosition, 0.01f));
}
