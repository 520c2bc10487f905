#pragma once

#include "characters/covers/Shelter.h"

class PVPPlayerController;
class PVPWaypointSettings;

// A navigation point that a search has chosen for a fighter, and how to stand there. A plain value: the point
// may move or go afterwards.
struct PVPNavigationResult {
  engine::Pose PointPose;  // the point's place in the world; its scale is PointScale
  Vec3 PointScale;
  uint32_t SourcePointId = 0;  // Id() of the point's WayPoint; 0: no point
  WayPoint::PointType PointType = WayPoint::PointType::Transitional;
  bool HasShelter = false;  // a Stay point with a shelter below it
  Shelter::ShelterType ShelterType = Shelter::ShelterType::Stay;
  Shelter::DirectionType ShelterDirection = Shelter::DirectionType::Left;
  bool AttachActorTransform = false, BlockDamage = false;

  // The point is turned towards a place in the world, as far as the tolerances allow.
  bool HasFacingTarget = false;
  Vec3 FacingTargetPosition;
  float FacingTargetAngle = 0;  // where that place shall end up, seen from the facing pose: 0 is straight ahead
  bool HasCustomFacingTargetAngle = false;     // the player's window has been worked into it
  Vec3 FacingLocalOrigin, FacingLocalForward;  // the facing pose within the placement pose; no forward: its own
  float LeftFacingTolerance = 0, RightFacingTolerance = 0;

  float FireLeftTolerance = 0, FireRightTolerance = 0;  // where one can shoot to from there
  bool HasVisibilityOrigin = false;
  Vec3 VisibilityOffset;                           // of the eyes, in the point's frame
  Ref<PVPPlayerController> SuggestedCombatTarget;  // the enemy for whom the point was chosen

  static PVPNavigationResult FromPoint(const WayPoint& point);
  static PVPNavigationResult FromSettings(const PVPWaypointSettings& settings);

  bool HasCover() const { return HasShelter && ShelterType != Shelter::ShelterType::Empty; }
  bool HasProtection() const { return HasCover() && BlockDamage; }
  Vec3 GetVisibilityPosition() const;
  engine::Pose GetPlacementPose() const;  // where the fighter will stand, turned to the facing target
  engine::Pose GetFacingPose(const engine::Pose& placement) const;
  engine::Pose GetFacingPose() const { return GetFacingPose(GetPlacementPose()); }
};
