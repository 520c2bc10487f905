/*
 * Works out two places for the camera each late frame, one for the move and one for the fight, and
 * hands CameraTarget the one that fits. The fight place is blended from marks chosen by cover,
 * weapon and leaning out; the other is kept before walls. AimPivot is turned either by MoveInput
 * or by the solver, as AimMode says. The automatic aim has to run before SendCameraTarget, which
 * reads _autoAimStarted to choose the way of following.
 */
#include "player/cameras/PlayerFreeCamera.h"

#include "characters/humanoid/HumanoidParts.h"
#include "core/scenetools/TransformFollowSwitcher.h"
#include "engine/animation/AimSolver.h"
#include "engine/device/Screen.h"
#include "engine/physics/Physics.h"
#include "player/character/PlayerHumanoid.h"

using engine::Lerp;

void PlayerFreeCamera::OnCreate() {
  // Kept because PlaceFollowPoint writes this local position anew each late frame.
  _followOffset = FollowPointTarget->LocalPosition();
  if (AutoAimSolver) AutoAimSolver->SetEnabled(false);
}

void PlayerFreeCamera::OnStart() { CameraTarget->Self()->SetParent(nullptr); }

void PlayerFreeCamera::OnDestroy() {
  if (FollowPoint) Object::Destroy(FollowPoint.Get());
  if (CameraTarget) Object::Destroy(CameraTarget->Self());
}

void PlayerFreeCamera::OnFrame() {
  BodyPivot->SetPosition(BodyPivotTarget->Position().Flat() + Vec3::Up * Self()->Position().y);
  // Only the place comes from the target. Its turning is not passed on to the pivot.
  BodyPivot->SetLocalRotation(Quat::Identity);
}

void PlayerFreeCamera::OnLateFrame() {
  // After his death the points and the choice between them stay as they were last set.
  if (!Player->Controlled->IsAlive()) return;
  PlaceFollowPoint();
  PlaceCombatPoint();
  UpdateAutoAim();
  SendCameraTarget();
}

// --- where it may stand ----------------------------------------------------------------------------------------------

void PlayerFreeCamera::PlaceFollowPoint() {
  // Without a look-at target, this also wipes out the turn that an earlier one left behind.
  FollowPointTarget->SetLocal({_followOffset, Quat::Identity});
  if (_lookAtTarget) {
    Vec3 point = _lookAtTarget->Position();
    float yaw = engine::SignedAngle(Self()->Forward().Flat(), (point - Self()->Position()).Flat(), Vec3::Up);
    // The offset swings round by the yaw to the point, which keeps him between the camera and it.
    // With the point 90 degrees to the right, an offset of 3 metres straight behind becomes 3
    // metres to the left. Height is unchanged.
    FollowPointTarget->SetLocalPosition(Quat::AngleAxis(yaw, Vec3::Up) * _followOffset);
    FollowPointTarget->LookAt(point);
  }
  Vec3 from = AimPivot->Position(), to = FollowPointTarget->Position();
  engine::RayHit hit;
  // The ray ends at the wanted place, so a wall beyond that does not count. When blocked, the
  // camera stands at the hit itself but keeps the unblocked rotation.
  bool blocked = engine::Physics::Raycast(from, to - from, hit, Distance(from, to), CameraStuckLayers);
  FollowPoint->SetPose(blocked ? hit.Point : to, FollowPointTarget->Rotation());
}

// Gives the marks in the order aim, hide, throw. Sitting poses have no throw mark and repeat the
// hiding one, so a throwing weapon moves nothing there. In Empty all three are the same, and even
// leaning out leaves the camera still.
PlayerFreeCamera::Marks PlayerFreeCamera::MarksOfCover() const {
  const Shelter* cover = Player->Controlled->CombatController->Cover->CurrentCover();
  if (!cover) return {StayAimR, StayHideR, StayThrowR};
  bool left = cover->Direction == Shelter::DirectionType::Left;
  switch (cover->Type) {
    using enum Shelter::ShelterType;
    case Stay: return left ? Marks{StayAimL, StayHideL, StayThrowL} : Marks{StayAimR, StayHideR, StayThrowR};
    case Sit: return left ? Marks{SitAimL, SitHideL, SitHideL} : Marks{SitAimR, SitHideR, SitHideR};
    case Empty: return {StayEmpty, StayEmpty, StayEmpty};
    default: return {StayHideR, StayHideR, StayThrowR};
  }
}

void PlayerFreeCamera::PlaceCombatPoint() {
  const Humanoid& soldier = *Player->Controlled;
  bool throws = soldier.WeaponController->Context.IsThrowType();
  // The bool serves as the goal, 1 or 0. With 0.2 seconds for the whole way, a step of 0.02 moves
  // the value by 0.1.
  _toThrowValue = engine::MoveTowards(_toThrowValue, throws, engine::Advance(0, Clock::GameStep(), _toThrowTime));
  float out = soldier.CombatController->LookOut->LookOutValue();
  Marks marks = MarksOfCover();
  Vec3 hidden = Lerp(marks.Hide->Position(), marks.Throw->Position(), _toThrowValue);
  // Two blends in a row: hide to throw, then that result to aim. With both values at 0.5 the place
  // is half aim, a quarter hide and a quarter throw. Rotation leaves the throw mark out.
  CombatPoint->SetPose(Lerp(hidden, marks.Aim->Position(), out),
                       engine::Slerp(marks.Hide->Rotation(), marks.Aim->Rotation(), out));
}

void PlayerFreeCamera::SendCameraTarget() {
  using enum TransformFollowSwitcher::ChangeType;
  const HumanoidCombatController& combat = *Player->Controlled->CombatController;
  if (!combat.IsCombatReady() || !combat.Enabled())
    CameraTarget->SetTarget(FollowPoint.Get(), SmoothDamp, ToFollowSmoothDamp, false);
  else if (_autoAimStarted) CameraTarget->SetTarget(CombatPoint.Get(), Seconds, ToAutoAimTime, false);
  else CameraTarget->SetTarget(CombatPoint.Get(), SmoothDamp, InputSmoothDamp, false);
  // Out of cover the pivot is straightened every late frame, after the solver has run, so turns of
  // it last only while he is in cover.
  if (!combat.InCover()) AimPivot->SetLocalRotation(Quat::Identity);
}

// --- turning the pivot -----------------------------------------------------------------------------------------------

void PlayerFreeCamera::MoveInput(Vec2 delta) {
  if (AimMode == AimModes::Auto) return;
  // Width scales both axes, so a pixel turns equally far either way. At 90 degrees on 1920 pixels,
  // 192 pixels give 9.
  Vec2 turn = delta * (AnglePerScreenWidth / float(engine::Screen::Width()));
  Vec3 angles = AimPivot->LocalAngles();
  // DeltaAngle brings the angle to a signed one first: 350 becomes -10. Clamped as it stood, it
  // would jump to the upper limit.
  float pitch = engine::Clamp(engine::DeltaAngle(0, angles.x) - turn.y, -MaxHorizontalAngle, MaxHorizontalAngle);
  float yaw = engine::Clamp(engine::DeltaAngle(0, angles.y) + turn.x, -MaxVertivalAngle, MaxVertivalAngle);
  AimPivot->SetLocalAngles({pitch, yaw, 0});
}

void PlayerFreeCamera::AutoAimStart(Object* target) {
  // Asking again for the same target must not start the blend over.
  if (AutoAimSolver->Target == target) return;
  // Stopping comes first, since it may clear the target. It also drops the weight to 0, and the
  // bones' turns are noted afresh on the next update, so a new target blends in from the present
  // aim.
  AutoAimStop();
  AutoAimSolver->Target = target;
}

void PlayerFreeCamera::AutoAimStop() {
  if (!std::exchange(_autoAimStarted, false)) return;
  _autoAimValue = 0;
  AutoAimSolver->Target = nullptr;
  AutoAimSolver->Weight = 0;
}

// No animation resets the bones, so each frame starts from how they stood at first.
void PlayerFreeCamera::UpdateAutoAim() {
  if (AimMode != AimModes::Auto || !AutoAimSolver || !AutoAimSolver->Target) return;
  const auto& links = AutoAimSolver->Bones;
  if (!std::exchange(_autoAimStarted, true)) {
    // The first update only takes notes and does not solve. Roll is removed beforehand, so that it
    // is not noted as part of the rest if the pivot is among the bones.
    LevelPivot();
    _restTurns.clear();
    for (const auto& link : links) _restTurns.push_back(link.Bone->LocalRotation());
    return;
  }
  // At a speed of 0.5 the full weight takes 2 seconds. The easing makes a value of 0.25 a weight
  // of about 0.16.
  _autoAimValue = engine::MoveTowards(_autoAimValue, 1, Clock::GameStep() * AutoAimSpeed);
  AutoAimSolver->Weight = engine::SmoothStep(_autoAimValue);
  for (size_t i = 0; i < _restTurns.size(); ++i) links.at(i).Bone->SetLocalRotation(_restTurns[i]);
  AutoAimSolver->Solve();
  // Roll that the solver may have left would tilt the marks on this pivot, and the picture with
  // them.
  LevelPivot();
}

void PlayerFreeCamera::LevelPivot() { AimPivot->SetLocalAngles(AimPivot->LocalAngles() * Vec3{1, 1, 0}); }

// The private _toThrowTime is listed because it is authored. State that the code sets for itself,
// such as _autoAimValue and _followOffset, is not.
void PlayerFreeCamera::Describe(Type<PlayerFreeCamera>& type) {
  using Me = PlayerFreeCamera;
  type.LateOrder(engine::Order::CameraTargets);
  type.Field("Player", &Me::Player);
  type.Field("BodyPivot", &Me::BodyPivot);
  type.Field("BodyPivotTarget", &Me::BodyPivotTarget);
  type.Field("StayAimL", &Me::StayAimL);
  type.Field("StayHideL", &Me::StayHideL);
  type.Field("StayAimR", &Me::StayAimR);
  type.Field("StayHideR", &Me::StayHideR);
  type.Field("SitAimL", &Me::SitAimL);
  type.Field("SitHideL", &Me::SitHideL);
  type.Field("SitAimR", &Me::SitAimR);
  type.Field("SitHideR", &Me::SitHideR);
  type.Field("StayEmpty", &Me::StayEmpty);
  type.Field("StayThrowL", &Me::StayThrowL);
  type.Field("StayThrowR", &Me::StayThrowR);
  type.Field("CameraTarget", &Me::CameraTarget);
  type.Field("AimPivot", &Me::AimPivot);
  type.Field("CombatPoint", &Me::CombatPoint);
  type.Field("FollowPoint", &Me::FollowPoint);
  type.Field("FollowPointTarget", &Me::FollowPointTarget);
  type.Field("ToFollowSmoothDamp", &Me::ToFollowSmoothDamp);
  type.Field("InputSmoothDamp", &Me::InputSmoothDamp);
  type.Field("MaxVertivalAngle", &Me::MaxVertivalAngle);
  type.Field("MaxHorizontalAngle", &Me::MaxHorizontalAngle);
  type.Field("AnglePerScreenWidth", &Me::AnglePerScreenWidth);
  type.Field("AimMode", &Me::AimMode);
  type.Field("AutoAimSolver", &Me::AutoAimSolver);
  type.Field("AutoAimSpeed", &Me::AutoAimSpeed);
  type.Field("ToAutoAimTime", &Me::ToAutoAimTime);
  type.Field("AutoAimCurve", &Me::AutoAimCurve);
  type.Field("CameraStuckLayers", &Me::CameraStuckLayers);
  type.Field("_toThrowTime", &Me::_toThrowTime);
  type.Operation("MoveInput", &Me::MoveInput);
  type.Operation("SetAimMode", &Me::SetAimMode);
  type.Operation("AutoAimStart", &Me::AutoAimStart);
  type.Operation("AutoAimStop", &Me::AutoAimStop);
  type.Operation("SetLookAtTarget", &Me::SetLookAtTarget);
  type.Operation("ResetLookAt", &Me::ResetLookAt);
}
