/*
 * Copies a way point into a plain record and works out from it where a fighter stands, looks and
 * sees. The factories take the point's pose, shelter and tolerances, and the getters compute from
 * these alone, so they still work when the point has gone.
 */
#include "teammatch/fighter/PVPNavigationResult.h"

#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"

constexpr int CorrectionPasses = 12;  // turning the point moves the facing pose too, when that stands beside it

PVPNavigationResult PVPNavigationResult::FromPoint(const WayPoint& point) {
  PVPNavigationResult result;
  result.PointPose = {point.Self()->Position(), point.Self()->Rotation()};
  result.PointScale = point.Self()->WorldScale();
  result.SourcePointId = point.Id();
  result.PointType = point.Type;
  result.HasShelter = point.HasShelter();
  // Overrides the struct's default of Stay, so HasCover() is false for a point without a child
  // shelter.
  result.ShelterType = Shelter::ShelterType::Empty;
  if (const Shelter* shelter = point.ChildShelter.Get()) {
    result.ShelterType = shelter->Type;
    result.ShelterDirection = shelter->Direction;
    result.AttachActorTransform = shelter->AttachActorTransform;
    result.BlockDamage = shelter->BlockDamage;
  }
  return result;
}

PVPNavigationResult PVPNavigationResult::FromSettings(const PVPWaypointSettings& settings) {
  PVPNavigationResult result = FromPoint(*settings.Waypoint);
  result.LeftFacingTolerance = settings.LeftAngle;
  result.RightFacingTolerance = settings.RightAngle;
  result.FireLeftTolerance = settings.FireLeftAngle;
  result.FireRightTolerance = settings.FireRightAngle;
  result.HasVisibilityOrigin = bool(settings.VisibilityOrigin);
  if (settings.VisibilityOrigin)
    result.VisibilityOffset =
        result.PointPose.Rotation.Inverse() * (settings.VisibilityOrigin->Position() - result.PointPose.Position);
  return result;
}

// Uses the point's own pose, not the turned placement, so the facing correction doesn't move the
// eyes. Without an origin the offset is zero and this is the point itself.
Vec3 PVPNavigationResult::GetVisibilityPosition() const {
  return PointPose.Position + PointPose.Rotation * VisibilityOffset;
}

engine::Pose PVPNavigationResult::GetFacingPose(const engine::Pose& placement) const {
  const Vec3 forward = FacingLocalForward.SqrLength() > 1e-4f ? FacingLocalForward : Vec3::Forward;
  return {placement.Position + placement.Rotation * FacingLocalOrigin, placement.Rotation * Quat::Look(forward)};
}

engine::Pose PVPNavigationResult::GetPlacementPose() const {
  engine::Pose pose = PointPose;
  if (!HasFacingTarget) return pose;
  // The turn is measured from PointPose on every pass, so the tolerances limit the whole turn and
  // not each step. Say the target is 30 degrees to the right, is wanted straight ahead, and the
  // right tolerance is 20: the first pass turns by 20, the second wants 20 + 10, is held to 20
  // again, and the loop ends.
  float turn = 0;
  for (int pass = 0; pass < CorrectionPasses; ++pass) {
    float angle;
    if (!PVPWaypointNavigation::TryGetFacingAngle(GetFacingPose(pose), FacingTargetPosition, angle)) break;
    const float wanted =
        engine::Clamp(turn + engine::DeltaAngle(FacingTargetAngle, angle),
                      -engine::Clamp(LeftFacingTolerance, 0.f, 180.f), engine::Clamp(RightFacingTolerance, 0.f, 180.f));
    if (std::abs(wanted - turn) < 0.0001f) break;
    turn = wanted;
    pose.Rotation = Quat::AngleAxis(turn, Vec3::Up) * PointPose.Rotation;
  }
  return pose;
}
