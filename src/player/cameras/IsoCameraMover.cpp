/*
 * Moves Root over the ground by way of the look point, the spot in the middle of the picture. In
 * each frame a glide or a followed object comes first and the fingers second; glides and pans both
 * pass through SetPosition, which holds the look point within Bounds. The zoom is read back from
 * the root's height, so a change of height shifts the look point unless SetZoom makes up for it. A
 * glide discards the finger's last place, and the next pan starts afresh.
 */
#include "player/cameras/IsoCameraMover.h"

#include "engine/device/Screen.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Ui.h"

using engine::Camera;
using engine::Clamp;
using engine::Finger;

constexpr float InstantGlide = 0.1f;  // metres
constexpr float PanReach = 1000;

void IsoCameraMover::OnCreate() {
  SetZoom(Root->Position().y);
  // An authored target has had no BeginGlide yet, so it is set again to give the glide its start
  // and its time.
  if (_followTarget) SetFollowTarget(_followTarget.Get());
}

float IsoCameraMover::GetLookPointOffset() const {
  // Height times the tangent of the angle from the vertical: pitched down by 45 degrees at a zoom
  // of 30 it is 30 m, by 60 degrees about 17 m. Near a level pitch it grows beyond bounds.
  return GetZoom() * std::tan((90 - std::abs(CameraPivot->LocalAngles().x)) * engine::DegToRad);
}

// --- zoom ---
void IsoCameraMover::SetZoom(float zoom) {
  // Both are derived from the root's height, so they must be read before it changes.
  const float oldZoom = GetZoom(), oldOffset = GetLookPointOffset();
  _moveSensitivity = Clamp(zoom, ZoomMin, ZoomMax);
  Root->SetPosition(Root->Position().Flat() + Vec3::Up * (GroundOffset + _moveSensitivity));
  // Higher up the look point lies further ahead, so the root backs off by the difference: at 45
  // degrees, from 30 to 40, by 10 m.
  if (!engine::Approximately(GetZoom(), oldZoom))
    Root->SetPosition(Root->Position() - Root->Forward() * (GetLookPointOffset() - oldOffset));
}

Routine IsoCameraMover::SetZoomIE(float value, float time) {
  const float start = GetZoom();
  for (float done = 0; done < 1; co_await NextFrame()) {
    done = engine::Advance(done, Clock::GameStep(), time);
    // Sets an absolute zoom, so a pinch in the meantime is overwritten in the next frame.
    SetZoom(engine::Lerp(start, value, ZoomSmoothCurve.Evaluate(done)));
  }
}

// --- glides ---
void IsoCameraMover::SetFollowTarget(Object* target) {
  _followTarget = target;
  _followTrargetIsPosition = false;
  if (target) BeginGlide(target->Position());
}

void IsoCameraMover::MoveToPointSmooth(Vec3 target) {
  // Otherwise the camera would go on to the old target once it has reached the point.
  _followTarget = nullptr;
  _followPosition = target;
  _followTrargetIsPosition = true;
  BeginGlide(target);
}

void IsoCameraMover::BeginGlide(Vec3 goal) {
  _moveToTransitionValue = 0;
  _startMoveToPosition = GetLookPointPosition();
  _moveToTransitionTime = GetTransitionTime(_startMoveToPosition, goal);
}

float IsoCameraMover::GetTransitionTime(Vec3 startPos, Vec3 endPos) const {
  // Height doesn't count. With the defaults 0.1 m takes no time, and 1.05 m takes 0.95 / 1.9 of a
  // second, which is half.
  return MoveToTransitionTime *
         engine::InverseLerp(InstantGlide, MoveToTransitionDistanceMax, Distance(startPos.Flat(), endPos.Flat()));
}

void IsoCameraMover::Glide() {
  _isDown = false;
  _panBegins = true;
  // Read anew each frame, so a target that moves is still met at the end of the curve.
  const Vec3 goal = _followTrargetIsPosition ? _followPosition : _followTarget->Position();
  _moveToTransitionValue = engine::Advance(_moveToTransitionValue, Clock::GameStep(), _moveToTransitionTime);
  MoveToPoint(Lerp(_startMoveToPosition, goal, MoveToTransitionCurve.Evaluate(_moveToTransitionValue)));
  // Only a point is done with; an object goes on being followed, and panning stays blocked, until
  // SetFollowTarget(null).
  if (_moveToTransitionValue >= 1) _followTrargetIsPosition = false;
}

void IsoCameraMover::MoveToPoint(Vec3 point) {
  // Keeps the root's height, so a pinch during a glide still counts.
  Root->SetPosition(SetPosition(Vec3{point.x, Root->Position().y, point.z} - Root->Forward() * GetLookPointOffset()));
}

void IsoCameraMover::MoveToPoint(Object* target) {
  if (target) MoveToPoint(target->Position());
}

Vec3 IsoCameraMover::SetPosition(Vec3 worldPosition) const {
  if (!Bounds) return worldPosition;
  const Vec3 ahead = GetLookPointOffsetVector(), look = worldPosition + ahead;
  const Vec3 low = Bounds->Self()->Position() - Bounds->Size / 2, high = low + Bounds->Size;
  // Clamps the look point and goes back to the root: with x limited to 50 and the look point 30
  // ahead, a root at 40 would look at 70, so it gets 20.
  return {Clamp(look.x, low.x, high.x) - ahead.x, worldPosition.y, Clamp(look.z, low.z, high.z) - ahead.z};
}

// --- fingers ---
void IsoCameraMover::OnFrame() {
  // Before the check of InputActive, so that glides go on while input is off.
  if (IsMoveToTarget()) Glide();
  if (!InputActive) return;
  const std::span<const Finger> fingers = Touches.Fingers();
  if (fingers.size() == 2) {
    _singleFingerBlock = true;
    if (!fingers[0].OverUi && !fingers[1].OverUi) engine::Ui::CancelClicks();  // neither taps what it lies on
    if (!fingers[0].OverUi || !fingers[1].OverUi) Pinch(fingers);
  } else if (fingers.size() == 1) {
    if (!_singleFingerBlock && !IsMoveToTarget()) Pan(fingers[0]);
  } else if (fingers.empty()) {
    _singleFingerBlock = false;
    if (engine::Input::Wheel() != 0) Pinch(fingers);
  }
}

// A ratio of 1 changes nothing; 1.2 gives -0.1, which at a ZoomSensitivity of 10 raises the camera
// by 1 m.
void IsoCameraMover::Pinch(std::span<const Finger> fingers) { Zoom((1 - engine::Gestures::Pinch(fingers)) / 2); }

bool IsoCameraMover::TryGetPanPoint(const Finger& finger, Vec2& point) const {
  if (!UseCastForMove) {
    point = finger.Position;
    return true;
  }
  const engine::ViewRay ray = Camera::Main()->ScreenToRay(finger.Position);
  engine::RayHit hit;
  if (!engine::Physics::Raycast(ray.Origin, ray.Direction, hit, PanReach, MovePlaneMask)) return false;
  point = {hit.Point.x, hit.Point.z};
  return true;
}

void IsoCameraMover::Pan(const Finger& finger) {
  if (!Camera::Main() || finger.OverUi) return;
  // The first frame only notes where the finger is. If its ray misses the ground, _isDown stays
  // false and this touch doesn't pan.
  if (std::exchange(_panBegins, false) || finger.WentDown) _isDown = TryGetPanPoint(finger, _lastPosition);
  if (finger.WentUp) _isDown = false;
  Vec2 point;
  if (!_isDown || !TryGetPanPoint(finger, point)) return;
  const Vec2 way = point - _lastPosition;
  // On the screen, 108 of 1080 pixels at a zoom of 30 make 3 m.
  const Vec3 move = UseCastForMove ? Vec3{way.x, 0, way.y}
                                   : (Root->Right() * way.x + Root->Forward() * way.y).Flat() *
                                         (_moveSensitivity / float(engine::Screen::Width()));
  Root->SetPosition(SetPosition(Root->Position() - move));
  // The move has shifted the ground beneath the finger; compared with the point from before it,
  // the next frame would count the move again.
  TryGetPanPoint(finger, _lastPosition);  // from where the camera is now
}

void IsoCameraMover::Describe(Type<IsoCameraMover>& type) {
  using Me = IsoCameraMover;
  type.Field("Root", &Me::Root);
  type.Field("CameraPivot", &Me::CameraPivot);
  type.Field("InputActive", &Me::InputActive);
  type.Field("ZoomSensitivity", &Me::ZoomSensitivity);
  type.Field("ZoomMin", &Me::ZoomMin);
  type.Field("ZoomMax", &Me::ZoomMax);
  type.Field("ZoomSmoothCurve", &Me::ZoomSmoothCurve);
  type.Field("Bounds", &Me::Bounds);
  type.Field("UseCastForMove", &Me::UseCastForMove);
  type.Field("MovePlaneMask", &Me::MovePlaneMask);
  type.Field("GroundOffset", &Me::GroundOffset);
  type.Field("_followTarget", &Me::_followTarget);
  type.Field("MoveToTransitionTime", &Me::MoveToTransitionTime);
  type.Field("MoveToTransitionTimeMin", &Me::MoveToTransitionTimeMin);
  type.Field("MoveToTransitionDistanceMax", &Me::MoveToTransitionDistanceMax);
  type.Field("MoveToTransitionCurve", &Me::MoveToTransitionCurve);
  type.Operation("SetZoom", &Me::SetZoom);
  type.Operation("Zoom", &Me::Zoom);
  type.Operation("SetZoomSmooth", &Me::SetZoomSmooth);
  type.Operation("SetFollowTarget", &Me::SetFollowTarget);
  type.Operation("MoveToPointSmooth", &Me::MoveToPointSmooth);
  // The cast picks one of the two overloads, as the name alone would be ambiguous.
  type.Operation("MoveToPoint", static_cast<void (Me::*)(Object*)>(&Me::MoveToPoint));
}
