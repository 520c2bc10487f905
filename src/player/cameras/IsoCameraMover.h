#pragma once

#include "Common.h"
#include "core/control/RoutineSlot.h"
#include "engine/input/Gestures.h"

namespace engine {
class BoxCollider;
}

// A camera that looks down on the ground at a slant: one finger pans it, two or the wheel zoom. Its zoom is its height
// above the ground, its look point the spot in the picture's middle. It can glide to a point or follow an object, and
// can't be panned meanwhile.
class IsoCameraMover : public Component {
 public:
  Ref<Object> Root;         // is moved; turned about the vertical only
  Ref<Object> CameraPivot;  // below it, pitched down
  bool InputActive = true;
  float ZoomSensitivity = 10;
  float ZoomMin = 30, ZoomMax = 90;  // metres
  Curve ZoomSmoothCurve = Curve::EaseInOut();
  Ref<engine::BoxCollider> Bounds;  // holds the look point: its Size about its object's position; may be none
  bool UseCastForMove = false;      // the ground stays under the finger; else a screen's width pans as far as the zoom
  LayerMask MovePlaneMask;          // the ground, for that
  float GroundOffset = 0;           // its height
  engine::FingerFilter Touches;
  float MoveToTransitionTime = 1;        // seconds for a glide of MoveToTransitionDistanceMax or more
  float MoveToTransitionTimeMin = 0.1f;  // is not used
  float MoveToTransitionDistanceMax = 2;
  Curve MoveToTransitionCurve = Curve::EaseInOut();

  float GetZoom() const { return Root->Position().y - GroundOffset; }
  void SetZoom(float zoom);  // within the limits; the look point stays
  void Zoom(float delta) { SetZoom(GetZoom() - ZoomSensitivity * delta); }
  void SetZoomSmooth(float value, float time) { _setZoomCor.Start(this, SetZoomIE(value, time)); }

  bool IsMoveToTarget() const { return _followTarget || _followTrargetIsPosition; }
  void SetFollowTarget(Object* target);  // null ends following and gliding
  void MoveToPointSmooth(Vec3 target);
  void MoveToPoint(Vec3 point);      // at once
  void MoveToPoint(Object* target);  // nothing for null
  float GetTransitionTime(Vec3 startPos, Vec3 endPos) const;
  Vec3 SetPosition(Vec3 worldPosition) const;  // the nearest place for the root that the bounds allow

  float GetLookPointOffset() const;  // how far ahead of the root the look point lies
  Vec3 GetLookPointOffsetVector() const { return Vec3::Up * GetZoom() + Root->Forward() * GetLookPointOffset(); }
  Vec3 GetDownPointPosition() const { return Root->Position() - Vec3::Up * GetZoom(); }
  Vec3 GetLookPointPosition() const { return GetDownPointPosition() + Root->Forward() * GetLookPointOffset(); }

  static void Describe(Type<IsoCameraMover>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  Routine SetZoomIE(float value, float time);
  void BeginGlide(Vec3 goal);
  void Glide();
  void Pinch(std::span<const engine::Finger> fingers);
  void Pan(const engine::Finger& finger);
  bool TryGetPanPoint(const engine::Finger& finger, Vec2& point) const;

  RoutineSlot _setZoomCor;
  Ref<Object> _followTarget;  // may be authored
  Vec3 _followPosition, _startMoveToPosition;
  bool _followTrargetIsPosition = false;
  float _moveToTransitionValue = 0, _moveToTransitionTime = 0;
  Vec2 _lastPosition;  // of the finger: on the screen, or on the ground
  bool _isDown = false;
  bool _panBegins = false;  // with a finger that was down already when the camera stopped moving by itself
  float _moveSensitivity = 1;
  bool _singleFingerBlock = false;  // from a pinch until all fingers are lifted
};
