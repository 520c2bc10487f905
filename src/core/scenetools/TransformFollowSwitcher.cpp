/*
 * Moves an object to a target's pose and holds it there. SetTarget stores the start pose and the
 * way to go; then each ManualUpdate, from OnFrame or from the owner, advances a part from 0 to 1
 * and blends between the start and where the target is now. SmoothDamp has no such part and steps
 * from the present pose instead.
 */
#include "core/scenetools/TransformFollowSwitcher.h"

void TransformFollowSwitcher::SetTarget(Object* target, ChangeType type, float changeFactor, bool force) {
  // A new changeFactor alone changes nothing without force.
  if (!force && _target && _target == target && _changeType == type) return;
  _target = target;
  _changeType = type;
  _changeFactor = changeFactor;
  // Back to 0 for Manual too, so SetValue has to come after SetTarget.
  _changeValue = _dampVelocity = 0;
  _dampVectorVelocity = {};
  _startPosition = Self()->Position();
  _startRotation = Self()->Rotation();
}

void TransformFollowSwitcher::OnFrame() {
  if (AutoUpdate) ManualUpdate();
}

void TransformFollowSwitcher::ManualUpdate() {
  if (!_target) return;
  float step = Clock::GameStep();
  switch (_changeType) {
    // With a factor of 2, half a second brings the value to 0.25.
    case ChangeType::Seconds: _changeValue = engine::Advance(_changeValue, step, _changeFactor); break;
    case ChangeType::SecondsDamp:
      _changeValue = engine::SmoothDamp(_changeValue, 1, _dampVelocity, _changeFactor, step);
      break;
    case ChangeType::Speed: _changeValue = engine::MoveTowards(_changeValue, 1, step * _changeFactor); break;
    // The owner's value counts as it is, past TransitCurve.
    case ChangeType::Manual: return Blend(_changeValue);
    case ChangeType::SmoothDamp:
      Self()->SetPosition(
          engine::SmoothDamp(Self()->Position(), _target->Position(), _dampVectorVelocity, _changeFactor, step));
      return SmoothDampRotation::Damp(Self(), _target.Get(), _dampVelocity, _changeFactor, INFINITY);
    default: return ApplyCurrentTargetTransformForce();
  }
  Blend(TransitCurve.Keys.empty() ? _changeValue : TransitCurve.Evaluate(_changeValue));
}

void TransformFollowSwitcher::Blend(float part) {
  Self()->SetPose(engine::Lerp(_startPosition, _target->Position(), part),
                  engine::Nlerp(_startRotation, _target->Rotation(), part));
}

void TransformFollowSwitcher::ApplyCurrentTargetTransformForce() {
  if (_target) Self()->SetPose(_target->Position(), _target->Rotation());
}

void TransformFollowSwitcher::Describe(Type<TransformFollowSwitcher>& type) {
  type.Field("TransitCurve", &TransformFollowSwitcher::TransitCurve);
  type.Field("AutoUpdate", &TransformFollowSwitcher::AutoUpdate);
  type.Operation("SetTarget", &TransformFollowSwitcher::SetTarget);
  type.Operation("SetValue", &TransformFollowSwitcher::SetValue);
  type.Operation("ApplyCurrentTargetTransformForce", &TransformFollowSwitcher::ApplyCurrentTargetTransformForce);
  type.Operation("Cancel", &TransformFollowSwitcher::Cancel);
}

void SmoothDampRotation::Damp(Object* controlled, const Object* target, float& dampVelocity, float smoothTime,
                              float maxSpeed) {
  float angle = engine::Angle(controlled->Rotation(), target->Rotation());
  // Nothing left to turn; the division by angle below needs more than 0.
  if (!(angle > 0)) return;
  float left = engine::SmoothDamp(angle, 0, dampVelocity, smoothTime, Clock::GameStep(), maxSpeed);
  // If 30 of 40 degrees are left, it turns a quarter of the way.
  controlled->SetRotation(engine::Slerp(controlled->Rotation(), target->Rotation(), 1 - left / angle));
}
