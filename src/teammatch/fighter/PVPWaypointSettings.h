#pragma once

#include "characters/covers/WayPoint.h"

// Makes a WayPoint one of those that the fighters of a match move between.
class PVPWaypointSettings : public Component {
 public:
  Ref<WayPoint> Waypoint;                         // none: the one on the same object
  Ref<Object> VisibilityOrigin;                   // the eyes of who stands there, clear of the cover; may be none
  float LeftAngle = 45, RightAngle = 45;          // how far a fighter may be turned there to face a goal
  float FireLeftAngle = 90, FireRightAngle = 90;  // where one can shoot to from there
  float GizmoRadius = 10;                         // what developers see of the two windows
  Color GizmoColor{0.2f, 0.9f, 0.4f, 0.25f}, FireGizmoColor{1, 0.6f, 0.1f, 0.15f};

  bool IsAvailable() const;  // both it and its point are switched on
  bool IsFacingTarget(Vec3 targetPosition) const;

  static void Describe(Type<PVPWaypointSettings>& type);

 protected:
  void OnValidate() override;
};
