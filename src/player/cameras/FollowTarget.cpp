/*
 * Moves its object a share of the way to Target, in place, rotation or both; ForceApply goes the
 * whole way.
 */
#include "player/cameras/FollowTarget.h"

void FollowTarget::Follow(float share) {
  if (!Target) return;
  // The share is of the gap that is left: a FollowSpeed of 5 closes a tenth of it in a step of
  // 0.02 s, so the approach slows down.
  if (Position) Self()->SetPosition(engine::Lerp(Self()->Position(), Target->Position() + Offset, share));
  if (Rotation) Self()->SetRotation(engine::Nlerp(Self()->Rotation(), Target->Rotation(), share));
}

void FollowTarget::Describe(Type<FollowTarget>& type) {
  type.LateOrder(engine::Order::Followers);
  type.Field("Target", &FollowTarget::Target);
  type.Field("Offset", &FollowTarget::Offset);
  type.Field("FollowSpeed", &FollowTarget::FollowSpeed);
  type.Field("Position", &FollowTarget::Position);
  type.Field("Rotation", &FollowTarget::Rotation);
  type.Operation("SetTarget", &FollowTarget::SetTarget);
  type.Operation("ForceApply", &FollowTarget::ForceApply);
}
