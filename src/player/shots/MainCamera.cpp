/*
 * Works through a queue of targets in two steps a frame. OnFrame decides whether to leave the
 * present target, and if so notes the time and the pose that the flight starts from; OnLateFrame
 * then moves and turns the camera between that start and the target's present pose. Position and
 * rotation have separate progress, because a look target can take over the turning while the
 * flight goes on.
 */
#include "player/shots/MainCamera.h"

#include "engine/render/cameras/Camera.h"

void MainCamera::OnCreate() {
  if (!RenderCamera) RenderCamera = Get<engine::Camera>();
  if (StartTarget) SetTargetForce(StartTarget.Get(), 0, 0);
}

// --- the queue -------------------------------------------------------------------------------------------------------

void MainCamera::SetTargetNext(Object* target, float moveTime, float lockTime) {
  if (!target) return Log::Error("target in null", this);
  // Kept apart from the queue, which loses an entry once the camera sets out for it; GoAndReturn
  // still needs to know it then.
  _lastTargetData = {.Object = target, .LockTime = lockTime, .MoveTime = moveTime};
  _targetsSequense.push_back(_lastTargetData);
}

void MainCamera::SetTargetForce(Object* target, float moveTime, float lockTime) {
  // A null target must not cost the present one or the queue: it goes on to SetTargetNext, which
  // only logs it. Clearing _targetData lets OnFrame take the new target without waiting for a lock
  // or an arrival.
  if (target) {
    _targetsSequense.clear();
    _targetData = {};
  }
  SetTargetNext(target, moveTime, lockTime);
}

void MainCamera::SetTargetNextAndReturn(Object* target, float moveTime, float lockTime) {
  GoAndReturn(target, moveTime, lockTime, false);
}

void MainCamera::SetTargetForceAndReturn(Object* target, float moveTime, float lockTime) {
  GoAndReturn(target, moveTime, lockTime, true);
}

void MainCamera::GoAndReturn(Object* target, float moveTime, float lockTime, bool force) {
  TargetData home;
  if (!target) return Log::Error("target is null", this);
  // Read before anything is queued, since SetTargetNext overwrites it. If A was queued last with a
  // move of 2 s and a lock of 3 s, a trip to B queues B and then A with 2 and 3 again, and A is
  // once more the last.
  if (!TryGetLastTargetData(home)) return Log::Error("last target is null", this);
  if (force) SetTargetForce(target, moveTime, lockTime);
  else SetTargetNext(target, moveTime, lockTime);
  SetTargetNext(home.Object.Get(), home.MoveTime, home.LockTime);
}

void MainCamera::SetLookTarget(Object* lookTarget, float moveTime) {
  // Null gives the turning back to the targets: the camera then turns from its present rotation to
  // the target's, over that target's move time.
  _lookTarget = {.Object = lookTarget, .MoveTime = moveTime};
  _lookValue = 0;
  _rotationStart = Self()->Rotation();
}

void MainCamera::OnFrame() {
  // A move of 2 s with a lock of 5 s leaves 3 s at the target; with a lock of 1 s the camera goes
  // on as soon as it arrives.
  bool locked = Clock::Game() - _targetData.SelectTime < _targetData.LockTime;
  if (_targetsSequense.empty() || (_targetData.IsValid() && (locked || _movementValue < 1))) return;
  _targetData = _targetsSequense.front();
  _targetsSequense.pop_front();
  _targetData.SelectTime = Clock::Game();
  _movementValue = 0;
  _positionStart = Self()->Position();
  // The turning belongs to the look target, and a new flight mustn't start it again.
  if (_lookTarget.IsValid()) return;
  _lookValue = 0;
  _rotationStart = Self()->Rotation();
}

// --- the flight ------------------------------------------------------------------------------------------------------

void MainCamera::ApplyPositionForce() {
  const Object* target = GetTarget();
  if (!target) return;
  _movementValue = 1;
  if (!_lookTarget.IsValid()) _lookValue = 1;
  Self()->SetPose(target->Position(), target->Rotation());
}

void MainCamera::OnLateFrame() {
  const Object* target = GetTarget();
  if (target) {
    _movementValue = engine::Advance(_movementValue, Clock::GameStep(), _targetData.MoveTime);
    float part = _targetData.MoveTime > 0 ? MoveCurve.Evaluate(_movementValue) : 1;
    Self()->SetPosition(engine::Lerp(_positionStart, target->Position(), part));
  }
  // Comes after the move, as the direction is taken from the new position.
  if (_lookTarget.IsValid())
    Turn(Quat::Look(_lookTarget.Object->Position() - Self()->Position()), _lookTarget.MoveTime);
  else if (target) Turn(target->Rotation(), _targetData.MoveTime);
  else Self()->SetRotation(Quat::Identity);
  PositioningEndEvent.Raise();
}

void MainCamera::Turn(Quat goal, float moveTime) {
  _lookValue = engine::Advance(_lookValue, Clock::GameStep(), moveTime);
  Self()->SetRotation(engine::Nlerp(_rotationStart, goal, engine::Clamp01(MoveCurve.Evaluate(_lookValue))));
}

void MainCamera::Describe(Type<MainCamera>& type) {
  using Me = MainCamera;
  type.LateOrder(engine::Order::CameraTargets);
  type.Field("MainInstance", &Me::MainInstance);
  type.Field("PositioningEndEvent", &Me::PositioningEndEvent);
  type.Field("StartTarget", &Me::StartTarget);
  type.Field("RenderCamera", &Me::RenderCamera);
  type.Field("MoveCurve", &Me::MoveCurve);
  type.Operation("SetTargetNext", &Me::SetTargetNext);
  type.Operation("SetTargetForce", &Me::SetTargetForce);
  type.Operation("SetTargetNextAndReturn", &Me::SetTargetNextAndReturn);
  type.Operation("SetTargetForceAndReturn", &Me::SetTargetForceAndReturn);
  type.Operation("SetLookTarget", &Me::SetLookTarget);
  type.Operation("ApplyPositionForce", &Me::ApplyPositionForce);
}
