#pragma once

#include "Common.h"

// Directions on the ground. Height never counts; angles are positive to the right. Limits to the left and right are
// both given as positive numbers up to 180.
class PVPWaypointNavigation {
 public:
  // From where the pose looks to a place. Right above or below it, that is 0. False when the pose looks straight up.
  static bool TryGetFacingAngle(const engine::Pose& facingPose, Vec3 targetPosition, float& angle);
  static bool IsFacingTarget(const engine::Pose& facingPose, Vec3 targetPosition, float leftAngle, float rightAngle);
  static bool IsFacingTarget(const engine::Pose& facingPose, Vec3 targetPosition, float tolerance) {
    return IsFacingTarget(facingPose, targetPosition, tolerance, tolerance);
  }
  // Whether what comes from that place meets a cover's front: it protects within 90 degrees to each side.
  static bool IsInFront(const engine::Pose& facingPose, Vec3 place) { return IsFacingTarget(facingPose, place, 90); }
  // The turn that brings the pose as near to the place as the limits let it.
  static float GetClampedFacingCorrection(const engine::Pose& facingPose, Vec3 targetPosition, float leftAngle,
                                          float rightAngle);
  static float GetClampedFacingCorrection(const engine::Pose& facingPose, Vec3 targetPosition, float tolerance) {
    return GetClampedFacingCorrection(facingPose, targetPosition, tolerance, tolerance);
  }
  // Whether a step goes along the axis; the half angle counts as 1 to 44 degrees.
  static bool IsInsideHorizontalMovementSector(Vec3 axis, Vec3 step, float halfAngle);
  static float GetHorizontalDistanceToSegmentSquared(Vec3 point, Vec3 start, Vec3 end);
};
