#include "player/cameras/GuardedCamera.h"

#include "engine/device/Screen.h"
#include "engine/physics/Physics.h"

using engine::Physics;
using engine::Triggers;

namespace {

constexpr float ApproachTime = 0.12f, RetreatTime = 0.5f;  // seconds, roughly: towards him, and back

constexpr float LensRadius = 0.12f;        // metres: the corners of the near plane
constexpr float Clearance = 0.3f;          // metres that it keeps from obstacles
constexpr float NearestDistance = 0.7f;    // metres from the subject, whatever is in the way
constexpr float KeepWithinMoving = 0.45f;  // KeepWithin while he moves
constexpr float KeepAbove = 0.6f;          // share of the way from the picture's middle to its foot
constexpr float Foresight = 0.3f;          // seconds; further on lie walls that the turning camera won't reach
constexpr float MovingFrom = 0.5f;         // metres a second
constexpr float CalmShare = 0.85f;         // of KeepWithin, inside which it doesn't turn at all
constexpr float HandOverTime = 0.4f;       // seconds, from one way of keeping him in view to another
constexpr float SetOutTime = 0.08f;        // the same as he sets out, which may be sideways round his cover
constexpr float TiltTime = 0.25f;          // seconds; his head bobs as he runs
constexpr float MostTilt = 8;              // degrees; more would lift whom he aims at out of the picture,
constexpr float MostTiltMoving = 16;       // and then there is nobody
constexpr float OverHead = 0.7f;           // metres; when he crouches it rises no further
constexpr float RiseShare = 0.7f;          // of the height that it loses as it comes nearer
constexpr float LeastRise = 0.001f;        // metres; less isn't seen

// Degrees to turn for what is astray by that many. The further it strays, the more of it is taken up, so that the turn
// sets in without a jerk.
float Beyond(float astray, float limit) {
  const float beyond = std::abs(astray) - limit * CalmShare, room = limit * (1 - CalmShare);
  return beyond > 0 ? std::copysign(beyond - room * std::tanh(beyond / room), astray) : 0;
}

}  // namespace

void GuardedCamera::OnEnable() {
  VirtualCamera::OnEnable();
  StartAnew();
}

void GuardedCamera::StartAnew() {
  _reach = 1;
  _reachSpeed = _rise = _riseSpeed = _moving = _movingSpeed = _tilt = _tiltSpeed = 0;
  _keeping = !LooksAway && !LookAt;
  _lastLine.reset();
}

engine::CameraShot GuardedCamera::Shoot(float step) {
  engine::CameraShot shot = VirtualCamera::Shoot(step);
  if (!Subject) return shot;
  Vec3 subject = Subject->Position() + SubjectOffset;
  bool moves = _lastLine && Distance(_lastLine->From, subject) > MovingFrom * step;
  _moving = engine::SmoothDamp(_moving, moves, _movingSpeed, moves ? SetOutTime : HandOverTime, step);
  shot.Position = KeepClear({subject, shot.Position}, step);
  _keeping = engine::MoveTowards(_keeping, !LooksAway && !LookAt, step / HandOverTime);
  const float within = engine::Lerp(KeepWithin, KeepWithinMoving, _moving);
  const float keeping = engine::SmoothStep(_keeping);
  shot.Rotation = Quat::AngleAxis(TurnToKeep(subject, shot, within) * keeping, Vec3::Up) * shot.Rotation;
  shot.Rotation = shot.Rotation * Quat::AngleAxis(TiltToKeep(shot, step) * keeping, Vec3::Right);
  return shot;
}

// --- walls -----------------------------------------------------------------------------------------------------------

// It glides towards him before something comes between the two. Only where it would enter something all the same does
// it give way at once.
Vec3 GuardedCamera::KeepClear(const Line& line, float step) {
  const float free = FreeShare(line), goal = std::min(free, FreeShareAhead(line, step));
  _reach = engine::SmoothDamp(_reach, goal, _reachSpeed, goal < _reach ? ApproachTime : RetreatTime, step);
  if (free < _reach && IsBlocked(engine::Lerp(line.From, line.To, _reach))) {
    _reach = free;
    _reachSpeed = 0;
  }
  _lastLine = line;
  const Vec3 before = std::exchange(_lastPlace, engine::Lerp(line.From, line.To, _reach));
  float rise = (line.To.y - _lastPlace.y) * RiseShare;
  if (Head && rise > LeastRise) rise = engine::Clamp(Head->Position().y + OverHead - _lastPlace.y, LeastRise, rise);
  return _lastPlace + Vec3::Up * Rise(rise, _lastPlace - before, step);
}

// Near him it would see little but his head, so it hardly sinks on its way to him and looks on over his helmet. It
// ducks in time under what comes overhead.
float GuardedCamera::Rise(float wanted, Vec3 move, float step) {
  if (wanted < LeastRise) return _rise = _riseSpeed = 0;  // it stands where it should, as nearly always
  const float free = FreeWay(_lastPlace, Vec3::Up, wanted);
  const float foreseen = step > 0 ? move.Length() / step * Foresight : 0;
  const bool ducks =
      FreeWay(_lastPlace + Vec3::Up * free, move, foreseen) < FreeWay(_lastPlace, move, foreseen) - Clearance;
  return _rise = std::min(engine::SmoothDamp(_rise, ducks ? 0 : free, _riseSpeed, ApproachTime, step), free);
}

float GuardedCamera::FreeWay(Vec3 from, Vec3 direction, float length) const {
  engine::RayHit hit;
  return Physics::SphereCast(from, LensRadius, direction, hit, length, Obstacles, Triggers::Ignore) ? hit.Distance
                                                                                                    : length;
}

float GuardedCamera::FreeShare(const Line& line) const {
  float length = Distance(line.From, line.To);
  engine::RayHit hit;
  bool blocked = length > NearestDistance && Physics::SphereCast(line.From, Clearance, line.To - line.From, hit, length,
                                                                 Obstacles, Triggers::Ignore);
  return blocked ? std::max(hit.Distance, NearestDistance) / length : 1;
}

// The least that will be free in a moment, if both go on as they do now. He won't where he would run against something.
float GuardedCamera::FreeShareAhead(const Line& line, float step) const {
  if (!_lastLine || step <= 0) return 1;
  auto ahead = [&](float time) {
    const float frames = time / step;
    const Vec3 way = (line.From - _lastLine->From) * frames;
    engine::RayHit hit;
    if (Physics::SphereCast(line.From, Clearance, way, hit, way.Length(), Obstacles, Triggers::Ignore)) return 1.f;
    return FreeShare({line.From + way, line.To + (line.To - _lastLine->To) * frames});
  };
  return std::min(ahead(Foresight / 2), ahead(Foresight));
}

bool GuardedCamera::IsBlocked(Vec3 place) const {
  if (!_lastLine || Physics::CheckSphere(place, LensRadius, Obstacles, Triggers::Ignore)) return true;
  Vec3 move = place - _lastPlace;
  return move != Vec3::Zero && Physics::Raycast(_lastPlace, move, move.Length(), Obstacles, Triggers::Ignore);
}

// --- the picture's edge ----------------------------------------------------------------------------------------------

// Degrees of yaw.
float GuardedCamera::TurnToKeep(Vec3 point, const engine::CameraShot& shot, float within) const {
  float aspect = float(engine::Screen::Width()) / float(engine::Screen::Height());
  float limit = std::atan(std::tan(shot.Fov / 2 * engine::DegToRad) * aspect * within) * engine::RadToDeg;
  return Beyond(engine::SignedAngle(shot.Rotation.Forward().Flat(), (point - shot.Position).Flat(), Vec3::Up), limit);
}

float GuardedCamera::TiltToKeep(const engine::CameraShot& shot, float step) {
  if (!Head) return 0;
  const Vec3 head = shot.Rotation.Inverse() * (Head->Position() - shot.Position);
  const float limit = std::atan(std::tan(shot.Fov / 2 * engine::DegToRad) * KeepAbove) * engine::RadToDeg;
  const float wanted = Beyond(std::max(std::atan2(-head.y, head.z) * engine::RadToDeg, 0.f), limit);
  const float most = engine::Lerp(MostTilt, MostTiltMoving, _moving);
  return _tilt = engine::SmoothDamp(_tilt, most * std::tanh(wanted / most), _tiltSpeed, TiltTime, step);
}

void GuardedCamera::Describe(Type<GuardedCamera>& type) {
  type.Base<VirtualCamera>();
  type.Field("Subject", &GuardedCamera::Subject);
  type.Field("SubjectOffset", &GuardedCamera::SubjectOffset);
  type.Field("KeepWithin", &GuardedCamera::KeepWithin);
  type.Field("Head", &GuardedCamera::Head);
  type.Field("Obstacles", &GuardedCamera::Obstacles);
}
