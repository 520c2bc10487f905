/*
 * Follows a flight with raycasts. GetArc tests the curve as a chain of straight pieces, each
 * starting at the last point stored, while GetRayEnd tests a single line.
 */
#include "weapons/visuals/TrajectoryDrawer.h"

#include "engine/physics/Physics.h"

using engine::Physics;
using engine::RayHit;
using engine::Triggers;

bool TrajectoryDrawer::GetArc(Vec3 start, Vec3 velocity, float seconds, std::vector<Vec3>& points, RayHit& hit,
                              LayerMask layers) const {
  constexpr float Shortest = 0.001f;  // seconds
  // With an interval of 0 the loop below would never end.
  const float step = std::max(PointTimeInterval, Shortest);
  points.assign(1, start);
  // The last piece is cut to fit: 0.12 s at steps of 0.05 gives points at 0, 0.05, 0.10 and 0.12.
  for (int i = 1; float(i - 1) * step < seconds; ++i) {
    const Vec3 from = points.back(), to = GetArcPoint(start, velocity, std::min(float(i) * step, seconds));
    const bool met = Physics::Raycast(from, to - from, hit, Distance(from, to), layers, Triggers::Ignore);
    points.push_back(met ? hit.Point : to);
    if (met) return true;
  }
  return false;
}

Vec3 TrajectoryDrawer::GetArcPoint(Vec3 start, Vec3 velocity, float seconds) {
  return start + velocity * seconds + Physics::Gravity * (0.5f * seconds * seconds);
}

Vec3 TrajectoryDrawer::GetRayEnd(Vec3 start, Vec3 direction, float distance, LayerMask layers) {
  RayHit hit;
  return Physics::Raycast(start, direction, hit, distance, layers, Triggers::Ignore)
             ? hit.Point
             : start + direction.Normalized() * distance;
}
