/*
 * Puts both callers' late work at the AfterIk order, for listeners that need final poses.
 */
#include "core/events/AfterIK.h"

#include "engine/physics/Physics.h"

void AfterIKCaller::Describe(Type<AfterIKCaller>& type) {
  type.LateOrder(engine::Order::AfterIk);
  type.Field("UpdateEvent", &AfterIKCaller::UpdateEvent);
  type.Field("LateUpdateEvent", &AfterIKCaller::LateUpdateEvent);
}

void AfterIKCallerGlobal::OnLateFrame() {
  // Must precede the event, or listeners' physics queries would meet outdated colliders.
  engine::Physics::SyncTransforms();
  LateUpdateEvent.Raise();
}

void AfterIKCallerGlobal::Describe(Type<AfterIKCallerGlobal>& type) { type.LateOrder(engine::Order::AfterIk); }
