/*
 * Registers the events and commands that the ways of moving have in common, under the names by
 * which they can be reached.
 */
#include "characters/humanoid/HumanoidMotion.h"

void HumanoidMotion::Describe(Type<HumanoidMotion>& type) {
  type.Field("PrepareMoveEvent", &HumanoidMotion::PrepareMoveEvent);
  type.Field("MoveEvent", &HumanoidMotion::MoveEvent);
  type.Field("CameraOffsetEvent", &HumanoidMotion::CameraOffsetEvent);
  type.Field("DestinationTransitionEvent", &HumanoidMotion::DestinationTransitionEvent);
  type.Field("DestinationEvent", &HumanoidMotion::DestinationEvent);
  type.Field("TeleportEvent", &HumanoidMotion::TeleportEvent);
  type.Field("CancelEvent", &HumanoidMotion::CancelEvent);
  // These commands are virtual, so a call through the registered pointer reaches the override of
  // the actual motion.
  type.Operation("Enable", &HumanoidMotion::Enable);
  type.Operation("Disable", &HumanoidMotion::Disable);
  type.Operation("SetMoveMode", &HumanoidMotion::SetMoveMode);
  // The cast picks the overload for a waypoint; the one for a bare point isn't registered.
  type.Operation("MoveToPoint", static_cast<void (HumanoidMotion::*)(WayPoint*)>(&HumanoidMotion::MoveToPoint));
  type.Operation("TeleportToPoint", &HumanoidMotion::TeleportToPoint);
  type.Operation("ForceStop", &HumanoidMotion::ForceStop);
  type.Operation("BeginManualControl", &HumanoidMotion::BeginManualControl);
  type.Operation("EndManualControl", &HumanoidMotion::EndManualControl);
}
