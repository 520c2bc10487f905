/*
 * Carries CameraTarget, the object with the virtual camera, along behind the player. A composition
 * says where the camera should be relative to his body; each late frame Apply eases the current
 * offset towards it, and PlaceCameraTarget lets the target lag behind the resulting pose, less so
 * while he aims. A forced call skips both kinds of easing. Init must have given it the player
 * before anything is placed. MainCameraSM shows the target in its Base group, so that shots in
 * higher groups cover it.
 */
#include "player/cameras/PlayerCameraController.h"

#include "characters/humanoid/HumanoidParts.h"
#include "missions/level/LevelManager.h"
#include "player/cameras/CameraOffsetContainer.h"
#include "player/cameras/GuardedCamera.h"
#include "player/cameras/MainCameraSM.h"
#include "player/character/PlayerHumanoid.h"

using engine::Clamp01;
using engine::Pose;

// To look the other way it goes round him: straight on, it would pass through his head.
static Pose Between(const Pose& from, const Pose& to, float share) {
  Quat rotation = engine::Slerp(from.Rotation, to.Rotation, share);
  if (Dot(from.Rotation.Forward(), to.Rotation.Forward()) > 0)
    return {engine::Lerp(from.Position, to.Position, share), rotation};
  // Blends the offsets as each rotation sees them, then turns the result: from 3 m behind him to 3
  // m before him, both are 3 m back, so halfway it stands 3 m to his side and not inside him.
  return {rotation * engine::Lerp(from.Rotation.Inverse() * from.Position, to.Rotation.Inverse() * to.Position, share),
          rotation};
}

PlayerCameraController* PlayerCameraController::OfLevel() {
  // Null outside a level. Within one, the player must exist already.
  return LevelManager::Current ? LevelManager::Current->GetPlayer<PlayerHumanoid>()->PlayerCamera.Get() : nullptr;
}

void PlayerCameraController::Init(PlayerHumanoid* player) {
  // Set first, because Apply does nothing without a player.
  _player = player;
  if (!CameraTarget) return;
  _defaultComposition = DefaultCameraOffset->GetComposition(Quat::Look(Self()->Forward().Flat()));
  SetCameraComposition(_defaultComposition, true);
}

PlayerHumanoid* PlayerCameraController::Player() const { return _player.Get(); }

void PlayerCameraController::OnStart() {
  if (!CameraTarget) return;
  // Apply places it in the world, so the player's own movement mustn't carry it along as well.
  CameraTarget->SetParent(nullptr);
  SetCameraTarget(0);
}

void PlayerCameraController::OnDestroy() {
  // Detached in OnStart, it wouldn't go with the player's object.
  if (CameraTarget) Object::Destroy(CameraTarget.Get());
}

// --- what others ask of it -------------------------------------------------------------------------------------------

void PlayerCameraController::SetCameraTarget(float time) {
  if (MainCameraSM::Instance)
    MainCameraSM::Instance->SetCamera(CameraTarget.Get(), MainCameraSM::CameraGroups::Base, time);
}

void PlayerCameraController::SetCameraComposition(const CameraComposition& composition, bool force) {
  _targetComposition = composition;
  // Unforced, the new composition is only noted, and OnLateFrame eases towards it.
  if (force) Apply(true);
}

void PlayerCameraController::SetCameraOffset(CameraOffsetContainer* offset, bool force) {
  if (offset) SetCameraComposition(offset->GetComposition(), force);
}

void PlayerCameraController::CutTo(Vec3 forward) {
  SetCameraComposition(DefaultCameraOffset->GetComposition(Quat::Look(forward.Flat())), true);
  // After the target has been placed: the guard forgets its last line and speeds, which would
  // otherwise take the jump for a fast move.
  if (auto* guard = CameraTarget->Get<GuardedCamera>()) guard->StartAnew();
  SetCameraTarget(0);
}

void PlayerCameraController::SetLookAt(Object* target, float transitionTime) {
  _lookAtTarget = target;
  _lookAtTransitionTime = transitionTime;
  _lookAtTransition = 0;
  // NextRotation turns from here, so a new target in the middle of a turn takes over without a
  // jump.
  _startLookAtRotation = CameraTarget->Rotation();
  // Otherwise the guard would turn the picture back towards the player. A null target lets it keep
  // him in view again.
  if (auto* guard = CameraTarget->Get<GuardedCamera>()) guard->LooksAway = target;
}

void PlayerCameraController::SetVirtualCameraLookAt(Object* target) {
  // Here the virtual camera does the looking, while CameraTarget itself goes on turning with the
  // player.
  if (auto* camera = CameraTarget->Get<engine::VirtualCamera>()) camera->LookAt = target;
}

engine::ViewRay PlayerCameraController::GetNormalTargetCenterRay() const {
  // Taken from the composition aimed for, not the eased offset, so it doesn't drift while the
  // camera is still on its way.
  return {FollowBodyTarget->Position() + _targetComposition.NormalOffset,
          _targetComposition.NormalRotation.Forward().Normalized()};
}

// --- following -------------------------------------------------------------------------------------------------------

void PlayerCameraController::OnLateFrame() {
  // Once he is dead the target stays where it was last put.
  if (CameraTarget && _player && _player->Controlled->IsAlive()) Apply(false);
}

void PlayerCameraController::Apply(bool force) {
  if (!CameraTarget || !_player) return;
  const HumanoidCombatController& combat = *_player->Controlled->CombatController;
  float combatBlend = combat.IsCombatReady() ? combat.LookOut->LookOutValue() : 0;
  Pose offset = _targetComposition.Evaluate(combatBlend);
  // A share of what is left, not of the whole way: at a smoothness of 5 and a step of 0.02 s, a
  // tenth in each frame.
  float share = force ? 1 : Clamp01(Clock::GameStep() * _cameraOffsetSmooth);
  _currentCameraOffset = Between(_currentCameraOffset, offset, share);
  Pose desired = EvaluateCameraPose(FollowBodyTarget->Position(), _currentCameraOffset);
  // The look-out shifts the offset in any case, but tightens the lag only while he aims.
  PlaceCameraTarget(desired, IsAiming() ? combatBlend : 0, force);
}

bool PlayerCameraController::IsAiming() const {
  const HumanoidCombatController& combat = *_player->Controlled->CombatController;
  const HumanoidMotion& motion = *_player->Controlled->Motion;
  bool fightsOnFoot = motion.MoveMode == HumanoidMotion::MoveModes::Walk && combat.AllowCombatWhileMoving;
  // He must both want to look out and be doing so, and either stand still or walk where fighting
  // on the move is allowed.
  return combat.LookOut->ActionInput && combat.LookOut->IsLookOut() && (!motion.InProcess() || fightsOnFoot);
}

void PlayerCameraController::PlaceCameraTarget(const Pose& desired, float aimBlend, bool force) {
  // 1 is the full lag. With a _maxAimPositionLag of 0.1, a blend of 0.6 gives 0.4, and a blend of
  // 1 gives 0.1 rather than 0.
  float goal = std::max(_maxAimPositionLag, 1 - Clamp01(aimBlend)), step = Clock::GameStep();
  if (force) {
    _currentLagStrength = goal;
    return CameraTarget->SetPose(desired.Position, desired.Rotation);
  }
  // It tightens little by little, and loosens at once.
  float tightening = engine::Advance(0, step, _aimLagAttachTime) * (1 - _maxAimPositionLag);
  // With a _maxAimPositionLag of 0.1, an attach time of 0.5 s and steps of 0.02 s it falls by
  // 0.036 a frame, from 1 to 0.1 in half a second.
  _currentLagStrength = std::max(goal, _currentLagStrength - tightening);

  Vec3 smoothed = engine::Lerp(CameraTarget->Position(), desired.Position, step * CameraTargetSmooth);
  // Cuts the lag to _maxPositionLag and keeps its direction, so that he can't outrun the camera.
  Vec3 lag = engine::MoveTowards(Vec3::Zero, smoothed - desired.Position, _maxPositionLag);
  CameraTarget->SetPosition(desired.Position + lag * _currentLagStrength);
  // After the position, since NextRotation looks at its target from there.
  CameraTarget->SetRotation(NextRotation(desired.Rotation));
}

Quat PlayerCameraController::NextRotation(Quat desired) {
  float step = Clock::GameStep();
  if (_lookAtTarget) {
    _lookAtTransition = engine::Advance(_lookAtTransition, step, _lookAtTransitionTime);
    // The target's direction is taken anew each frame, so it is tracked even after the transition
    // has ended.
    return engine::Slerp(_startLookAtRotation, Quat::Look(_lookAtTarget->Position() - CameraTarget->Position()),
                         engine::SmoothStep(_lookAtTransition));
  }
  Quat smoothed = engine::Slerp(CameraTarget->Rotation(), desired, Clamp01(step * CameraTargetSmooth));
  // Shares the lag's strength: at 1 the rotation is merely smoothed, at 0.1 nine tenths of the
  // remainder are made up at once.
  return engine::Slerp(smoothed, desired, 1 - _currentLagStrength);
}

void PlayerCameraController::Describe(Type<PlayerCameraController>& type) {
  using Me = PlayerCameraController;
  // Ahead of MainCameraSM at CameraSwitcher, so that the brain shows this frame's pose and not the
  // last one's.
  type.LateOrder(engine::Order::CameraTargets);
  type.Field("CameraTarget", &Me::CameraTarget);
  type.Field("FollowBodyTarget", &Me::FollowBodyTarget);
  type.Field("CameraTargetSmooth", &Me::CameraTargetSmooth);
  type.Field("_maxPositionLag", &Me::_maxPositionLag);
  type.Field("_maxAimPositionLag", &Me::_maxAimPositionLag);
  type.Field("_aimLagAttachTime", &Me::_aimLagAttachTime);
  type.Field("DefaultCameraOffset", &Me::DefaultCameraOffset);
  type.Field("_cameraOffsetSmooth", &Me::_cameraOffsetSmooth);
  type.Operation("SetCameraTarget", &Me::SetCameraTarget);
  type.Operation("SetCameraOffset", &Me::SetCameraOffset);
  type.Operation("ResetCameraOffset", &Me::ResetCameraOffset);
  type.Operation("SetLookAt", &Me::SetLookAt);
  type.Operation("SetVirtualCameraLookAt", &Me::SetVirtualCameraLookAt);
}
