/*
 * Checks the predicted arc of a throw and the end of a straight ray against points worked out by
 * hand. GetArc fills a list of points up to the first solid thing or the end of the time, and
 * tells whether it met something.
 */
#include "weapons/visuals/TrajectoryDrawer.h"

#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "tests/World.h"

namespace {

// The ground's surface lies at 0; a wall of 4 m stands 6 m ahead, and a trigger before it.
TEST(TrajectoryDrawer, FollowsAThrowToWhatItMeets) {
  Scenes::Open(R"({ "objects": [
    { "name": "Ground", "at": [0, -1, 0], "components": [ { "type": "BoxCollider", "Size": [100, 2, 100] } ] },
    { "name": "Zone", "at": [0, 2, 3], "components": [ { "type": "BoxCollider", "Trigger": true, "Size": [4, 4, 1] } ] },
    { "name": "Wall", "at": [0, 2, 6.5], "components": [ { "type": "BoxCollider", "Size": [4, 4, 1] } ] } ] })");
  const float gravity = -engine::Physics::Gravity.y;
  struct Case {
    Vec3 Velocity;
    float Seconds;
    const char* Meets;
    Vec3 End;
  };
  // The first throw gets to the wall's face at z = 6 after 0.6 s and has fallen gravity * 0.6² / 2
  // by then. The second solves 1 + gravity * (t - t²) / 2 = 0 for the ground. The third runs out
  // of time at 0.52 s, still in the air.
  for (const Case& each : {Case{{0, 4, 10}, 5, "Wall", {0, 1 + 4 * 0.6f - gravity * 0.18f, 6}},
                           Case{{10, gravity / 2, 0}, 5, "Ground", {10 * (1 + std::sqrt(1 + 8 / gravity)) / 2, 0, 0}},
                           Case{{10, gravity / 2, 0}, 0.52f, "", {5.2f, 1 + gravity * (0.26f - 0.1352f), 0}}}) {
    // The old point must be gone afterwards, for the arc has to begin at the throw.
    std::vector<Vec3> points{{9, 9, 9}};
    engine::RayHit hit;
    TrajectoryDrawer drawer;
    drawer.PointTimeInterval = 0.02f;
    const bool met = drawer.GetArc({0, 1, 0}, each.Velocity, each.Seconds, points, hit);
    EXPECT_EQ(met ? hit.Self()->Name : "", each.Meets);
    EXPECT_EQ(points.front(), Vec3(0, 1, 0));
    // At 10 m a second points lie 0.2 m apart, so an end this exact has to be the hit itself and
    // not the nearest step.
    EXPECT_LT(Distance(points.back(), each.End), 0.01f) << each.Meets;
  }
  EXPECT_LT(Distance(TrajectoryDrawer::GetRayEnd({0, 1, 0}, {0, 0, 3}, 50), {0, 1, 6}), 0.001f);
  // The direction is 3 long, yet the ray ends at 5 and not at 15: its length doesn't count.
  EXPECT_LT(Distance(TrajectoryDrawer::GetRayEnd({0, 1, 0}, {0, 0, 3}, 5), {0, 1, 5}), 0.001f);
}

}  // namespace
