#pragma once

#include "engine/render/cameras/Camera.h"
#include "player/cameras/CameraComposition.h"
#include "player/cameras/GuardedCamera.h"

class CameraOffsetContainer;
class PlayerHumanoid;

// Carries the camera behind the player while he lives. It stands at a composition's offset from his body, and slides to
// its combat pose as he leans out. It trails him on the move, and closes up while he aims.
class PlayerCameraController : public Component {
 public:
  Ref<Object> CameraTarget;          // bears the virtual camera. Leaves its parent at the start, and ends with this
  Ref<Object> FollowBodyTarget;      // what the offsets are measured from
  float CameraTargetSmooth = 4.15f;  // share of its lag that it makes up a second
  Ref<CameraOffsetContainer> DefaultCameraOffset;  // at the start, turned as he stands then

  static PlayerCameraController* OfLevel();  // that of the level's player; null outside a level

  void Init(PlayerHumanoid* player);
  PlayerHumanoid* Player() const;
  void SetCameraTarget(float time);  // shows it, with a blend of that many seconds

  // force: at once, without blending or lag.
  void SetCameraComposition(const CameraComposition& composition, bool force);
  void SetCameraOffset(CameraOffsetContainer* offset, bool force);
  void CutTo(Vec3 forward);  // behind him at once, looking that way: he has been put elsewhere
  void ResetCameraOffset() { _targetComposition = _defaultComposition; }
  const CameraComposition& TargetComposition() const { return _targetComposition; }

  // Null ends either.
  void SetLookAt(Object* target, float transitionTime);  // turns towards it in that many seconds
  void SetVirtualCameraLookAt(Object* target);           // leaves the aiming to the virtual camera

  engine::ViewRay GetNormalTargetCenterRay() const;  // through the middle of the picture, once it has come to rest
  static engine::Pose EvaluateCameraPose(Vec3 followBodyPosition, const engine::Pose& cameraOffset) {
    return {followBodyPosition + cameraOffset.Position, cameraOffset.Rotation};
  }

  static void Describe(Type<PlayerCameraController>& type);

 protected:
  void OnStart() override;
  void OnLateFrame() override;
  void OnDestroy() override;

 private:
  void Apply(bool force);
  bool IsAiming() const;
  void PlaceCameraTarget(const engine::Pose& desired, float aimBlend, bool force);
  Quat NextRotation(Quat desired);

  // Authored.
  float _maxPositionLag = 1.5f;     // metres
  float _maxAimPositionLag = 0.1f;  // the share of the lag that is left while he aims,
  float _aimLagAttachTime = 4;      // after that many seconds
  float _cameraOffsetSmooth = 5;    // share of the way to a new composition, a second

  Ref<PlayerHumanoid> _player;
  float _currentLagStrength = 1;
  Ref<Object> _lookAtTarget;
  float _lookAtTransition = 0, _lookAtTransitionTime = 0;
  Quat _startLookAtRotation;
  CameraComposition _targetComposition, _defaultComposition;
  engine::Pose _currentCameraOffset;
};
