#include "player/cameras/GuardedCamera.h"

#include "engine/device/Screen.h"
#include "engine/physics/Physics.h"

using engine::Physics;
using engine::Triggers;

namespace {

constexpr float LensRadius = 0.12f;  // metres: the corners of the near plane
constexpr float FreeShare = 0.7f;    // of KeepWithin, inside which it doesn't turn at all

}  // namespace

void GuardedCamera::OnEnable() {
  VirtualCamera::OnEnable();
  _reach = 1;
  _reachSpeed = 0;
  _lastPlace.reset();
}

engine::CameraShot GuardedCamera::Shoot(float step) {
  engine::CameraShot shot = VirtualCamera::Shoot(step);
  if (!Subject) return shot;
  Vec3 subject = Subject->Position() + SubjectOffset;
  shot.Position = KeepClear(subject, shot.Position, step);
  if (KeepWithin > 0 && !LookAt) shot.Rotation = KeepInView(subject, shot);
  return shot;
}

// It glides, so that a pole that passes by hardly moves it; only where it would enter something does it give way at
// once.
Vec3 GuardedCamera::KeepClear(Vec3 subject, Vec3 wanted, float step) {
  Vec3 way = wanted - subject;
  float length = way.Length(), free = 1;
  if (length <= NearestDistance) return wanted;
  if (engine::RayHit hit; Physics::SphereCast(subject, Clearance, way, hit, length, Obstacles, Triggers::Ignore))
    free = std::max(hit.Distance, NearestDistance) / length;

  _reach = engine::SmoothDamp(_reach, free, _reachSpeed, free < _reach ? ApproachTime : RetreatTime, step);
  if (free < _reach && IsBlocked(subject + way * _reach)) {
    _reach = free;
    _reachSpeed = 0;
  }
  return *(_lastPlace = subject + way * _reach);
}

bool GuardedCamera::IsBlocked(Vec3 place) const {
  if (!_lastPlace || Physics::CheckSphere(place, LensRadius, Obstacles, Triggers::Ignore)) return true;
  Vec3 move = place - *_lastPlace;
  return move != Vec3::Zero && Physics::Raycast(*_lastPlace, move, move.Length(), Obstacles, Triggers::Ignore);
}

// The further he strays, the more of it the camera takes up, so that the turn sets in without a jerk.
Quat GuardedCamera::KeepInView(Vec3 subject, const engine::CameraShot& shot) const {
  float aspect = float(engine::Screen::Width()) / float(engine::Screen::Height());
  float limit = std::atan(std::tan(shot.Fov / 2 * engine::DegToRad) * aspect * KeepWithin) * engine::RadToDeg;
  float astray = engine::SignedAngle(shot.Rotation.Forward().Flat(), (subject - shot.Position).Flat(), Vec3::Up);
  float beyond = std::abs(astray) - limit * FreeShare, room = limit * (1 - FreeShare);
  if (beyond <= 0) return shot.Rotation;
  float turn = beyond - room * std::tanh(beyond / room);
  return Quat::AngleAxis(std::copysign(turn, astray), Vec3::Up) * shot.Rotation;
}

void GuardedCamera::Describe(Type<GuardedCamera>& type) {
  type.Base<VirtualCamera>();
  type.Field("Subject", &GuardedCamera::Subject);
  type.Field("SubjectOffset", &GuardedCamera::SubjectOffset);
  type.Field("KeepWithin", &GuardedCamera::KeepWithin);
  type.Field("Obstacles", &GuardedCamera::Obstacles);
  type.Field("Clearance", &GuardedCamera::Clearance);
  type.Field("NearestDistance", &GuardedCamera::NearestDistance);
  type.Field("ApproachTime", &GuardedCamera::ApproachTime);
  type.Field("RetreatTime", &GuardedCamera::RetreatTime);
}
