/*
 * Ties a waypoint to the settings that a match needs: which point is meant, whether it can be
 * used, and whether a goal lies within its turning window.
 */
#include "teammatch/fighter/PVPWaypointSettings.h"

#include "teammatch/fighter/PVPWaypointNavigation.h"

void PVPWaypointSettings::OnValidate() {
  // Filled in only when empty, so a waypoint that was assigned stays.
  if (!Waypoint) Waypoint = Get<WayPoint>();
}

bool PVPWaypointSettings::IsAvailable() const { return EnabledAndActive() && Waypoint && Waypoint->EnabledAndActive(); }

bool PVPWaypointSettings::IsFacingTarget(Vec3 targetPosition) const {
  // This is the window for turning; the fire angles play no part. Without a waypoint the answer is
  // false.
  return Waypoint &&
         PVPWaypointNavigation::IsFacingTarget(Waypoint->Self()->World(), targetPosition, LeftAngle, RightAngle);
}

void PVPWaypointSettings::Describe(Type<PVPWaypointSettings>& type) {
  type.Field("Waypoint", &PVPWaypointSettings::Waypoint);
  type.Field("VisibilityOrigin", &PVPWaypointSettings::VisibilityOrigin);
  type.Field("LeftAngle", &PVPWaypointSettings::LeftAngle);
  type.Field("RightAngle", &PVPWaypointSettings::RightAngle);
  type.Field("FireLeftAngle", &PVPWaypointSettings::FireLeftAngle);
  type.Field("FireRightAngle", &PVPWaypointSettings::FireRightAngle);
  type.Field("GizmoRadius", &PVPWaypointSettings::GizmoRadius);
  type.Field("GizmoColor", &PVPWaypointSettings::GizmoColor);
  type.Field("FireGizmoColor", &PVPWaypointSettings::FireGizmoColor);
}
