/*
 * Runs a humanoid's fighting in two passes a frame. OnFrame comes first: it settles readiness and
 * leaning out, updates the action state machine, then passes to the IK what the states have left
 * in the public request fields. OnAfterIKLate follows once the IK is done, since the trigger
 * depends on whether he is aimed, and hands the result to the weapons controller. Both passes do
 * nothing until Init has set Owner. The passes share _isCombatReady, _isControllEnabled and the
 * machine's current state, so the order of steps within OnFrame matters.
 */
#include "characters/combat/HumanoidCombatController.h"

#include "characters/combat/CombatStates.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "core/events/AfterIK.h"

using ShelterType = Shelter::ShelterType;
using DirectionType = Shelter::DirectionType;

void HumanoidCombatController::OnCreate() {
  // Added at creation, so the event may come before Init has set Owner; OnAfterIKLate checks for
  // that.
  AfterIKCallerGlobal::LateUpdateEvent.Add(this, &HumanoidCombatController::OnAfterIKLate);
}

void HumanoidCombatController::Init(Humanoid* owner) {
  Owner = owner;
  // Reload and tease are given MainState as the state to follow them, before the machine starts.
  if (ReloadState) ReloadState->NextState = MainState.Get();
  if (TeaseState) TeaseState->NextState = MainState.Get();
  // The list names the base class because four pointers of different types would deduce no common
  // one. The states get their controller and machine here, before the machine is put into
  // MainState below.
  for (CombatControllerState* state : std::initializer_list<CombatControllerState*>{
           IdleState.Get(), MainState.Get(), ReloadState.Get(), TeaseState.Get()})
    if (state) state->Init(this, &_actionsSM);
  _actionsSM.ChangeState(MainState.Get());
  if (LookOut) LookOut->Init(owner);
  if (Cover) Cover->Init(owner);
  owner->WeaponController->ThrowedEvent.Add(this, &HumanoidCombatController::OnThrowed);
}

// --- commands and questions ------------------------------------------------------------------------------------------

void HumanoidCombatController::EnableControll() {
  _isControllEnabled = true;
  // Blind fire ends here and not in DisableControll, so a parked humanoid goes on firing blindly.
  _firesBlindly = false;
  // Going to MainState also drops a reload or a taunt that is under way.
  _actionsSM.ChangeState(MainState.Get());
}

void HumanoidCombatController::DisableControll() {
  // _isCombatReady keeps its old value until the next UpdateState, so ResolveCanShoot tests this
  // flag as well.
  _isControllEnabled = false;
  _actionsSM.ChangeState(IdleState.Get());
}

void HumanoidCombatController::CallReload() {
  if (!IsReloadAction()) _actionsSM.ChangeState(ReloadState.Get());
}

void HumanoidCombatController::CallTease() { _actionsSM.ChangeState(TeaseState.Get()); }

void HumanoidCombatController::SetWeaponIKAllowed(bool allowed) {
  IsWeaponIKAllowed = allowed;
  // When allowed, the next UpdateHandsIK sets the hands. When not, it returns before writing them,
  // so both are let go here.
  if (allowed || !IK()) return;
  IK()->DisableLeftHand(false);
  IK()->DisableRightHand(false);
}

void HumanoidCombatController::SetAimTarget(AttackTarget* target, AimTargetSources source) {
  // The same target from another source still counts as a change and raises the event. Both fields
  // are written before the event, so a listener that asks the controller gets the new pair.
  if (_aimTarget == target && _aimTargetSource == source) return;
  _aimTarget = target;
  _aimTargetSource = source;
  AimTargetChanged.Raise(target);
}

void HumanoidCombatController::SpineAimFull() { Owner->Body->IKController->SetSpineAimFull(); }
void HumanoidCombatController::SpineAimDown() { Owner->Body->IKController->SetSpineAimDown(); }

HumanoidIK* HumanoidCombatController::IK() const { return Owner ? Owner->Body->IKController.Get() : nullptr; }
HumanoidWeaponsController* HumanoidCombatController::WeaponsController() const {
  return Owner ? Owner->WeaponController.Get() : nullptr;
}

bool HumanoidCombatController::IsActionPlaying() const {
  const IState* state = _actionsSM.CurrentState();
  // Whatever is neither main nor idle counts as an action; a machine without a current state plays
  // none.
  return state && state != MainState.Get() && state != IdleState.Get();
}

bool HumanoidCombatController::IsReloadAction() const {
  // Without the first test, a missing ReloadState would equal a machine that has no current state,
  // and both nulls would pass for a reload.
  return ReloadState && _actionsSM.CurrentState() == ReloadState.Get();
}
bool HumanoidCombatController::InCover() const { return Cover && Cover->InCover(); }

// --- before the animation --------------------------------------------------------------------------------------------

void HumanoidCombatController::OnFrame() {
  if (!Owner) return;
  // Readiness comes first because UpdateLookOut reads it. The machine runs before the aim and the
  // hands are written, so requests made by a state reach the IK in the same frame.
  UpdateState();
  UpdateLookOut();
  _actionsSM.Update();
  // While aim control is off, the aim value, reference and look-at keep what was last written to
  // them; the hands below are still updated.
  if (IsAimControlled) {
    ApplyAimRequests();
    UpdateLookAtIK();
  }
  UpdateHandsIK();
  Owner->Animation->GetAnimator()->SetBool("LookOut", LookOut->ActionInput);
  // Compares the state with that of the previous frame, so a state left and entered again in
  // between goes unnoticed. A change between main and idle raises the event too, with false.
  if (std::exchange(_lastState, _actionsSM.CurrentState()) != _actionsSM.CurrentState())
    ActionChangedEvent.Raise(IsActionPlaying());
}

void HumanoidCombatController::UpdateState() { _isCombatReady = _isControllEnabled && IsMovementAllowsCombat(); }

// Standing still, or having no motion part, allows combat. On the move it takes both walking and
// AllowCombatWhileMoving: a run gives false even with the flag set.
bool HumanoidCombatController::IsMovementAllowsCombat() const {
  const HumanoidMotion* motion = Owner->Motion.Get();
  return !motion || !motion->IsMoving() ||
         (motion->MoveMode == HumanoidMotion::MoveModes::Walk && AllowCombatWhileMoving);
}

void HumanoidCombatController::UpdateLookOut() {
  bool moving = Owner->Motion && Owner->Motion->IsMoving();
  const bool hides = Cover && Cover->StandingType() != ShelterType::Empty;
  // The transition into or out of cover holds him back while he stands; on the move it doesn't.
  bool blocked = hides && Cover->InCoverTransition() && !moving;
  // StaysHidden reads ActionInput from the previous frame, so it has to be evaluated before this
  // assignment lands.
  LookOut->ActionInput =
      _isControllEnabled && !blocked && _isCombatReady && IsLookOutRequested() && !(hides && StaysHidden());
  LookOut->StateUpdate();
}

// Until he can fire. Who is out already stays there.
bool HumanoidCombatController::StaysHidden() const {
  // If he is hidden when a reload begins, he stays hidden until it ends. If he was already out,
  // ActionInput is true and the reload doesn't pull him back.
  return InCover() && !LookOut->ActionInput && (IsReloadAction() || Owner->EquipController->SwapAction());
}

// The first rule that applies decides: force, then a held weapon that controls leaning out, then a
// cover that consumes the shot, then his input. In a cover of type Empty he leans out without
// input.
bool HumanoidCombatController::IsLookOutRequested() const {
  if (IsLookOutForced) return true;
  const WeaponContext& held = Owner->WeaponController->Context;
  if (held.LookOutControl()) return held.LookOutControlState();
  if (InCover() && Cover->CurrentCover()->ConsumeShootAction) return false;
  return Owner->Input->LookOut() || (InCover() && Cover->StandingType() == ShelterType::Empty);
}

void HumanoidCombatController::ApplyAimRequests() {
  HumanoidIK& ik = *Owner->Body->IKController;
  ik.TargetAimValue = AimValueRequested;
  if (IKAimReferenceOverride) ik.SetAimReference(IKAimReferenceOverride.Get());
  else ik.ResetAimReference();
}

void HumanoidCombatController::UpdateLookAtIK() {
  // In a cover that hides him, look-at works during the lean-out transition and is off otherwise.
  bool canUseLookAt = !InCover() || Cover->StandingType() == ShelterType::Empty || LookOut->IsTransition();
  Owner->Body->IKController->IsLookAtEnabled = LookAtRequested && canUseLookAt;
}

void HumanoidCombatController::UpdateHandsIK() {
  HumanoidIK& ik = *Owner->Body->IKController;
  // Set before the early return, so the pose offset follows his cover even while an action state
  // holds the hands.
  ik.SetAimPose(ResolveAimPoseOffset());
  if (!IsWeaponIKContext || !IsWeaponIKAllowed) return;
  ik.IsLeftHandEnabled = ResolveLeftHandIK();
  ik.IsRightHandEnabled = Owner->WeaponController->WantsRightIK;
}

bool HumanoidCombatController::ResolveLeftHandIK() const {
  const HumanoidWeaponsController& weapons = *Owner->WeaponController;
  bool atEase = InCover() && Cover->StandingType() == ShelterType::Idle && !weapons.Context.IsStandWeapon();
  return weapons.WantsLeftIK && !atEase && !SwingsArms() && !Owner->EquipController->SwapAction();
}

// A run's clip carries the weapon in the right hand alone.
bool HumanoidCombatController::SwingsArms() const {
  const HumanoidMotion* motion = Owner->Motion.Get();
  return motion && motion->State == HumanoidMotion::MotionState::Moving &&
         motion->MoveMode == HumanoidMotion::MoveModes::Run && !Owner->WeaponController->WantsRightIK;
}

AimPoseOffsetData HumanoidCombatController::ResolveAimPoseOffset() const {
  const HumanoidWeaponsController& weapons = *Owner->WeaponController;
  const AimPoseProfileSO* profile = AimPoses.Get(ResolveAimPoseType());
  // Without a profile for the pose, the weapon's own offset is still added to a default one.
  return (profile ? profile->GetOffset(weapons.HeldEquipType()) : AimPoseOffsetData()) + weapons.GetWeaponAimOffset();
}

AimPoseTypes HumanoidCombatController::ResolveAimPoseType() const {
  if (!InCover()) return AimPoseTypes::Default;
  switch (Cover->GetCoverPose()) {
    using enum HumanoidCoverController::HumanoidCoverPose;
    case Idle: return AimPoseTypes::CoverIdle;
    case StandLeft: return AimPoseTypes::CoverStandLeft;
    case StandRight: return AimPoseTypes::CoverStandRight;
    case SitLeft: return AimPoseTypes::CoverSitLeft;
    case SitRight: return AimPoseTypes::CoverSitRight;
    default: return AimPoseTypes::CoverEmpty;
  }
}

// --- after the IK ----------------------------------------------------------------------------------------------------

void HumanoidCombatController::OnAfterIKLate() {
  // The event is global, so being inactive has to be checked here.
  if (!Owner || !Self()->Active()) return;
  _canShoot = ResolveCanShoot();
  Owner->WeaponController->SetMainActionInput(_canShoot);
  Owner->WeaponController->UpdateActions(!_firesBlindly);
}

// Call it once per pass: in cover it reports the shot to the shelter. Others read the stored
// answer through CanShoot. Blind fire skips readiness, cover and aim, but not the need for a
// weapon that isn't thrown.
bool HumanoidCombatController::ResolveCanShoot() {
  HumanoidWeaponsController& weapons = *Owner->WeaponController;
  if (_firesBlindly) return Owner->Input->Shooting && weapons.Context.Exists() && !weapons.Context.IsThrowType();
  if (!weapons.Context.Exists() || !_isControllEnabled || !_isCombatReady || IsActionPlaying() ||
      !Owner->Input->Shooting)
    return false;
  if (InCover()) {
    // Kept in a local Ref and tested again after the call, in case OnShootAction makes the shelter
    // go away.
    Ref<Shelter> shelter = Cover->CurrentCover();
    shelter->OnShootAction(Owner->Self());
    if (shelter && shelter->ConsumeShootAction) return false;
  }
  // A throw doesn't wait for the aim. Its side is set before OnAfterIKLate passes the trigger on.
  if (weapons.HeldEquipType() == Weapon::EquipTypes::Throwing) {
    weapons.SetThrowSide(GetThrowSide());
    return true;
  }
  return IK()->IsAimed() || weapons.Context.IsStandWeapon();
}

// Sitting in cover and facing left gives LeftSit; standing and facing right gives RightStay, which
// also serves outside cover and for direction Up.
HumanoidWeaponsController::ThrowPointSides HumanoidCombatController::GetThrowSide() const {
  using enum HumanoidWeaponsController::ThrowPointSides;
  if (!InCover() || Cover->StandingDirection() == DirectionType::Up) return RightStay;
  bool sits = Cover->StandingType() == ShelterType::Sit;
  if (Cover->StandingDirection() == DirectionType::Left) return sits ? LeftSit : LeftStay;
  return sits ? RightSit : RightStay;
}

void HumanoidCombatController::OnThrowed() {
  if (SwapAfterThrow) TakeGun();
}

void HumanoidCombatController::TakeGun() {
  HumanoidEquipController& equip = *Owner->EquipController;
  // Slot 0 is the fallback when no earlier weapon can be selected.
  if (!equip.SelectLastNonThrowingWeapon()) equip.SelectWeapon(0);
}

void HumanoidCombatController::Describe(Type<HumanoidCombatController>& type) {
  type.FrameOrder(engine::Order::Combat);
  type.Field("Cover", &HumanoidCombatController::Cover);
  type.Field("LookOut", &HumanoidCombatController::LookOut);
  type.Field("SwapAfterThrow", &HumanoidCombatController::SwapAfterThrow);
  type.Field("AimPoses", &HumanoidCombatController::AimPoses);
  type.Field("IdleState", &HumanoidCombatController::IdleState);
  type.Field("MainState", &HumanoidCombatController::MainState);
  type.Field("ReloadState", &HumanoidCombatController::ReloadState);
  type.Field("TeaseState", &HumanoidCombatController::TeaseState);
  type.Field("ActionChangedEvent", &HumanoidCombatController::ActionChangedEvent);
  type.Field("AimTargetChanged", &HumanoidCombatController::AimTargetChanged);
  type.Operation("EnableControll", &HumanoidCombatController::EnableControll);
  type.Operation("DisableControll", &HumanoidCombatController::DisableControll);
  type.Operation("CallReload", &HumanoidCombatController::CallReload);
  type.Operation("CallTease", &HumanoidCombatController::CallTease);
  type.Operation("SetWeaponIKAllowed", &HumanoidCombatController::SetWeaponIKAllowed);
  type.Operation("SetLookOutForced", &HumanoidCombatController::SetLookOutForced);
  type.Operation("SetAllowCombatWhileMoving", &HumanoidCombatController::SetAllowCombatWhileMoving);
  type.Operation("SetAimTarget", &HumanoidCombatController::SetAimTarget);
}
