#pragma once

#include "Common.h"

namespace engine {
struct RayHit;
}

// Finds out how far something gets that is thrown, or fired, before it meets anything. It knows no bounces
// (weapons/grenades/GrenadeTrajectory.h does), and what it flies through has no width. Triggers don't stop it.
class TrajectoryDrawer {
 public:
  float PointTimeInterval = 0.05f;  // seconds between two points of an arc

  // Fills points with the arc, from start to where it ends: at what it meets, or after that many seconds. Says whether
  // it met something.
  bool GetArc(Vec3 start, Vec3 velocity, float seconds, std::vector<Vec3>& points, engine::RayHit& hit,
              LayerMask layers = LayerMask::Default) const;
  static Vec3 GetArcPoint(Vec3 start, Vec3 velocity, float seconds);  // in the air
  static Vec3 GetRayEnd(Vec3 start, Vec3 direction, float distance, LayerMask layers = LayerMask::Default);
};
