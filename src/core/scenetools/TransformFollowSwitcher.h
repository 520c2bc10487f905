#pragma once

#include "Common.h"

// Brings its object to a target, and keeps it there when the target moves.
class TransformFollowSwitcher : public Component {
 public:
  // How it gets there. The number in brackets is SetTarget's changeFactor.
  enum class ChangeType {
    Immediately = 0,
    Seconds = 1,      // in that time (seconds)
    SecondsDamp = 2,  // easing in and out (smooth time in seconds)
    Speed = 3,        // (parts of the way a second)
    Manual = 4,       // as far as SetValue says
    SmoothDamp = 5    // follows as if on a spring (smooth time in seconds)
  };

  Curve TransitCurve;      // from the part of the way to what is shown; no keys: straight
  bool AutoUpdate = true;  // off: the owner calls ManualUpdate every frame

  // Does nothing when it goes there in that way already, unless it is forced.
  void SetTarget(Object* target, ChangeType type, float changeFactor, bool force);
  void SetValue(float factor) { _changeValue = engine::Clamp01(factor); }  // 0 to 1, for Manual
  void ManualUpdate();
  void ApplyCurrentTargetTransformForce();  // is there at once
  void Cancel() { _target = nullptr; }      // stays where it is

  static void Describe(Type<TransformFollowSwitcher>& type);

 protected:
  void OnFrame() override;

 private:
  void Blend(float part);

  Ref<Object> _target;
  ChangeType _changeType = ChangeType::Immediately;
  float _changeFactor = 0, _changeValue = 0;
  Vec3 _startPosition;
  Quat _startRotation;
  float _dampVelocity = 0;
  Vec3 _dampVectorVelocity;
};
constexpr auto EnumNames(TransformFollowSwitcher::ChangeType) {
  return std::to_array<EnumName>(
      {{"Immediately", 0}, {"Seconds", 1}, {"SecondsDamp", 2}, {"Speed", 3}, {"Manual", 4}, {"SmoothDamp", 5}});
}

class SmoothDampRotation {
 public:
  // Turns one object towards another's rotation as if on a spring. Call it every frame; dampVelocity belongs to the
  // caller.
  static void Damp(Object* controlled, const Object* target, float& dampVelocity, float smoothTime, float maxSpeed);
};
