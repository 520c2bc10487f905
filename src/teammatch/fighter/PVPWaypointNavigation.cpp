/*
 * Works out angles, windows and distances on the ground plane, without keeping state. The window
 * test and the clamped turn both start from TryGetFacingAngle, so they share its sign and its
 * answer where no direction exists.
 */
#include "teammatch/fighter/PVPWaypointNavigation.h"

constexpr float Near = 1e-4f;  // square metres; also of a direction's flat part

bool PVPWaypointNavigation::TryGetFacingAngle(const engine::Pose& facingPose, Vec3 targetPosition, float& angle) {
  angle = 0;
  const Vec3 way = (targetPosition - facingPose.Position).Flat();
  if (way.SqrLength() < Near) return true;
  const Vec3 forward = facingPose.Rotation.Forward().Flat();
  if (forward.SqrLength() < Near) return false;
  // The lengths cancel out in atan2, so neither vector is normalised. Looking along z at a place
  // offset by (1, 0, 1) gives right 1 and ahead 1, hence 45 degrees.
  const double right = double(way.x) * forward.z - double(way.z) * forward.x;
  const double ahead = double(way.x) * forward.x + double(way.z) * forward.z;
  angle = float(std::atan2(right, ahead) * 180 / 3.14159265358979323846);
  return true;
}

bool PVPWaypointNavigation::IsFacingTarget(const engine::Pose& facingPose, Vec3 targetPosition, float leftAngle,
                                           float rightAngle) {
  constexpr float Slack = 0.0001f;
  float angle;
  return TryGetFacingAngle(facingPose, targetPosition, angle) &&
         angle >= -engine::Clamp(leftAngle, 0.f, 180.f) - Slack &&
         angle <= engine::Clamp(rightAngle, 0.f, 180.f) + Slack;
}

float PVPWaypointNavigation::GetClampedFacingCorrection(const engine::Pose& facingPose, Vec3 targetPosition,
                                                        float leftAngle, float rightAngle) {
  float angle;
  if (!TryGetFacingAngle(facingPose, targetPosition, angle)) return 0;
  return engine::Clamp(angle, -engine::Clamp(leftAngle, 0.f, 180.f), engine::Clamp(rightAngle, 0.f, 180.f));
}

bool PVPWaypointNavigation::IsInsideHorizontalMovementSector(Vec3 axis, Vec3 step, float halfAngle) {
  axis = axis.Flat();
  step = step.Flat();
  const float lengths = axis.SqrLength() * step.SqrLength();
  const float along = Dot(axis, step);
  if (lengths < 1e-8f || along <= 0) return false;
  const float cosine = std::cos(engine::Clamp(halfAngle, 1.f, 44.f) * engine::DegToRad);
  // Squared to spare the roots. Squaring loses the sign, so steps backwards had to be dismissed
  // before.
  return along * along >= lengths * cosine * cosine;
}

float PVPWaypointNavigation::GetHorizontalDistanceToSegmentSquared(Vec3 point, Vec3 start, Vec3 end) {
  const Vec3 segment = (end - start).Flat(), way = (point - start).Flat();
  const float length = segment.SqrLength();
  if (length < Near) return way.SqrLength();
  // Clamping keeps the nearest point on the segment: for one from 0 to 10, a point at 13 gives
  // 1.3, counts as 1, and the result is 9.
  return (way - segment * engine::Clamp01(Dot(way, segment) / length)).SqrLength();
}
