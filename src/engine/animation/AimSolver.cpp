/*
 * After the animation, turns a chain of bones step by step until the forward axis of Aimed points
 * at the target. Solve notes the animated turns, brings a target beyond Limit nearer, goes through
 * the bones for some rounds, and blends back towards the noted turns if Weight is below 1.
 */
#include "engine/animation/AimSolver.h"

#include "engine/scene/Order.h"

namespace engine {

void AimSolver::Link::Describe(Type<Link>& type) {
  type.Field("Bone", &Link::Bone);
  type.Field("Weight", &Link::Weight);
}

void AimSolver::Describe(Type<AimSolver>& type) {
  type.Field("Bones", &AimSolver::Bones);
  type.Field("Aimed", &AimSolver::Aimed);
  type.Field("Target", &AimSolver::Target);
  type.Field("Weight", &AimSolver::Weight);
  type.Field("Rounds", &AimSolver::Rounds);
  type.Field("Limit", &AimSolver::Limit);
  type.LateOrder(Order::AimSolver);
}

namespace {

// The turn that takes one direction a part of the way to another: round the vertical, and up or down, so that heads and
// weapons don't tilt. Straight up and down there is no vertical to turn round.
Quat Upright(Vec3 from, Vec3 to, float part) {
  if (std::abs(from.y) > 0.99f || std::abs(to.y) > 0.99f) return Slerp(Quat::Identity, Quat::FromTo(from, to), part);
  float yaw = std::atan2(from.x, from.z) * RadToDeg, pitch = -std::asin(from.y) * RadToDeg;
  float toYaw = std::atan2(to.x, to.z) * RadToDeg, toPitch = -std::asin(to.y) * RadToDeg;
  // DeltaAngle goes the short way: from a yaw of 170 to one of -170 it is 20 degrees and not -340.
  return Quat::Euler(pitch + (toPitch - pitch) * part, yaw + DeltaAngle(yaw, toYaw) * part, 0) *
         Quat::Euler(pitch, yaw, 0).Inverse();
}

}  // namespace

void AimSolver::Solve() {
  _animated.reserve(Bones.size());
  if (Weight <= 0 || !Aimed || !Target) return;
  _animated.clear();
  // A missing bone gets an entry too, so that the numbers match those of Bones.
  for (const Link& link : Bones) _animated.push_back(link.Bone ? link.Bone->LocalRotation() : Quat());

  Vec3 target = Target->Position(), start = Aimed->Forward(), way = (target - Aimed->Position()).Normalized();
  if (way == Vec3::Zero) return;
  if (float angle = Angle(start, way); angle > Limit)
    target = Aimed->Position() + Upright(start, way, Limit / angle) * start * Distance(target, Aimed->Position());

  for (int round = 0; round < Rounds; ++round)
    for (const Link& link : Bones) {
      if (!link.Bone || link.Weight <= 0) continue;
      Vec3 to = (target - Aimed->Position()).Normalized();
      if (to == Vec3::Zero) break;
      // Aimed is read anew for each bone, since the one before has turned it. With two weights of
      // 0.5, a yaw of 40 degrees left goes to 20, then 10, apart from the shift of Aimed itself.
      link.Bone->SetRotation(Upright(Aimed->Forward(), to, link.Weight) * link.Bone->Rotation());
    }

  if (Weight >= 1) return;
  for (size_t i = 0; i < Bones.size(); ++i)
    if (Object* bone = Bones[i].Bone.Get()) bone->SetLocalRotation(Slerp(_animated[i], bone->LocalRotation(), Weight));
}

}  // namespace engine
