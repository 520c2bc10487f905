#pragma once

#include <deque>

#include "Common.h"

namespace engine {
class Camera;
}

// Flies its own object from one target to the next. It takes the next from its queue when it has arrived, and the
// present one's lock time, which counts from setting out, is over. Times are seconds of game time.
class MainCamera : public Component {
 public:
  struct TargetData {
    Ref<engine::Object> Object;
    float LockTime = 0;
    double SelectTime = -1;  // when it set out for it
    float MoveTime = 0;

    bool IsValid() const { return bool(Object); }
  };

  bool MainInstance = true;          // unused
  SceneEvent<> PositioningEndEvent;  // every frame, once it stands
  Ref<Object> StartTarget;           // may be none
  Ref<engine::Camera> RenderCamera;  // none: the one beside it
  Curve MoveCurve{{0, 0, 0, 0}, {0.5f, 0.5f, 1.6602387f, 1.6602387f}, {1, 1, 0, 0}};

  void SetTargetNext(Object* target, float moveTime, float lockTime);
  void SetTargetForce(Object* target, float moveTime, float lockTime);  // in place of all others
  // The same, and then back to the one that was queued last.
  void SetTargetNextAndReturn(Object* target, float moveTime, float lockTime);
  void SetTargetForceAndReturn(Object* target, float moveTime, float lockTime);
  void SetLookTarget(Object* lookTarget, float moveTime);  // in place of turning as the targets do
  void ApplyPositionForce();                               // is at the present target at once

  Object* GetTarget() const { return _targetData.Object.Get(); }
  bool IsAtDestination() const { return _targetData.IsValid() && _movementValue >= 1; }
  bool IsLookAtDestination() const { return _lookTarget.IsValid() && _lookValue >= 1; }
  bool TryGetLastTargetData(TargetData& data) const { return (data = _lastTargetData).IsValid(); }

  static void Describe(Type<MainCamera>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  void GoAndReturn(Object* target, float moveTime, float lockTime, bool force);
  void Turn(Quat goal, float moveTime);

  std::deque<TargetData> _targetsSequense;
  TargetData _targetData, _lastTargetData, _lookTarget;
  float _movementValue = 0, _lookValue = 0;
  Vec3 _positionStart;
  Quat _rotationStart;
};
