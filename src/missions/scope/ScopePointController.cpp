/*
 * Leads one player from Idle through Entering, Active and Exiting back to Idle. Enter takes him
 * over and starts a routine that turns him, moves the camera and mounts the rifle; only after that
 * do the controls go on and input reaches the weapon. Exit stops that routine, undoes the scope at
 * once in LeaveScope, and starts another that gets him up, changes his weapon and releases him.
 * _player stays set until ReleaseSoldier, but _weapon is given up in LeaveScope, so code on the
 * way out can't count on it.
 */
#include "missions/scope/ScopePointController.h"

#include "characters/damage/IDamageable.h"
#include "characters/humanoid/HumanoidParts.h"
#include "engine/physics/Physics.h"
#include "missions/scope/ScopeWeaponRig.h"
#include "player/cameras/MainCameraSM.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHumanoid.h"
#include "player/shots/GameCanvasAction.h"
#include "weapons/guns/Hitscan.h"
#include "weapons/guns/Weapon_Sniper.h"

using Me = ScopePointController;
using engine::Pose;

// Needs _player, so it may be called only between Enter and the end of ReleaseSoldier.
Humanoid& ScopePointController::Soldier() const { return *_player->Controlled; }
PlayerHumanoid* ScopePointController::CurrentPlayer() const { return _player.Get(); }
Object* ScopePointController::ScopeCamera() const { return ScopeRig->ScopeCamera.Get(); }
bool ScopePointController::ReadyToShoot() const { return _weapon && _weapon->ReadyToShoot(); }
float ScopePointController::ReadyToShootProgress() const { return _weapon ? _weapon->ReadyToShootProgress() : 0; }

bool ScopePointController::Reaches(Vec3 point) const {
  const Vec3 angles = Quat::Look(ScopeRig->Self()->ToLocal(point)).EulerAngles();
  auto within = [](float angle, Vec2 limits) {
    // Brings the angle into the range from -180 to 180 before it is compared: 350 becomes -10,
    // which lies within -35 and 35.
    const float signedAngle = engine::DeltaAngle(0, angle);
    return signedAngle >= limits.x && signedAngle <= limits.y;
  };
  return within(angles.y, YawLimits) && within(angles.x, PitchLimits);
}

// --- in --------------------------------------------------------------------------------------------------------------

void ScopePointController::Enter(PlayerHumanoid* player, Shelter* shelter, int weaponSlotBeforeScope) {
  constexpr std::string_view names[] = {"Idle", "Entering", "Active", "Exiting"};
  if (!player) return Log::Error("Player is null", this);
  if (_state != ScopeState::Idle)
    return Log::Error(format("Cannot enter scope from state {}", names[int(_state)]), this);
  // A failed cast leaves the state Idle, so Enter can be called again later.
  _weapon = dynamic_cast<Weapon_Sniper*>(player->Controlled->EquipController->SelectedWeapon());
  if (!_weapon) return Log::Error("The player holds no sniper rifle", this);
  _player = player;
  _shelter = shelter;
  _weaponSlotBeforeScope = weaponSlotBeforeScope;
  // Has to come before the takeover, because Exit ignores an Idle controller and a listener may
  // call it from in there.
  _state = ScopeState::Entering;
  TakeOverSoldier();
  if (_state != ScopeState::Entering) return;  // a listener has sent him on
  _sequence.Start(this, EnterIE());
  EnterEvent.Raise();
}

void ScopePointController::TakeOverSoldier() {
  Humanoid& soldier = Soldier();
  CanvasAction->Hide();
  HeldSoldier& held = _held.emplace(&soldier);
  held.KeepWeapon();
  soldier.GoToRequested.Add(&held, [this] { Exit(); });
  // Being put elsewhere counts only on the way out, where it cuts the getting up short.
  soldier.Motion->TeleportEvent.Add(&held, [this] { _isElsewhere = _state == ScopeState::Exiting; });
  _player->DeadEvent.Add(&held, [this](const DamageData&) { Exit(); });
  _weapon->ShootEvent.Add(&held, [this] { OnShot(); });
  // May still be set from the last time, and TurnIE would then end at once.
  _isElsewhere = false;
  soldier.Animation->GetAnimator()->SetTrigger(AnimLyingTrigger);
  soldier.Animation->GetAnimator()->SetBool(AnimLyingState, true);
  // Remembered so that LeaveScope switches the foot IK on again only if it was on before.
  _footIKBeforeScope = soldier.Body->IKController->FootIKEnabled;
  soldier.Body->IKController->DisableFootIK();
  held.TakeBody(0);
  soldier.Motion->Enable();  // who is put elsewhere leaves the scope
}

Routine ScopePointController::EnterIE() {
  RoutineSlot::Ticket running(_sequence);
  // Taken before the turn, so that both run side by side: with 1 second of turning and 1.5 of
  // lying down, the camera sets out after 1.5 seconds, not 2.5.
  const double lies = Clock::Game() + AnimLyingEnterTime;
  co_await TurnIE(ScopeRig->Self()->Rotation(), EnterTransitionTime);
  while (Clock::Game() < lies) co_await NextFrame();

  // The rig and _aimAngles must start out alike, since InputAim adds to the one and then sets the
  // other by it.
  ScopeRig->Enter(_aimAngles = StartAngles);
  _held->LookAt(ScopeCamera(), EnterTransitionTime);
  _held->ShowShot(ScopeCamera(), EnterTransitionTime);
  co_await MountWeaponIE();
  // An exit may have begun during the mounting; this run must not make the state Active over it.
  if (!running) co_return;
  _held->LookAt(nullptr, 0);
  _state = ScopeState::Active;
  EnableControls();
}

Routine ScopePointController::TurnIE(Quat to, float seconds) {
  const Quat from = Soldier().Self()->Rotation();
  // His death or a teleport ends the turn where it is, and the caller goes on just the same.
  for (float done = 0; Soldier().IsAlive() && !_isElsewhere; co_await NextFrame()) {
    done = engine::Advance(done, Clock::GameStep(), seconds);
    Soldier().Self()->SetRotation(engine::Slerp(from, to, done));
    if (done >= 1) break;
  }
}

Routine ScopePointController::MountWeaponIE() {
  // The part of the camera's way that is done, from 0 to 1. The rifle stays put until
  // WeaponMountStart; the cap at 1 lets that wait end even if the field is set higher.
  float done = 0;
  auto step = [this](float part) { return engine::Advance(part, Clock::GameStep(), EnterTransitionTime); };
  while ((done = step(done)) < std::min(WeaponMountStart, 1.f)) co_await NextFrame();

  ScopeRig->LowerCamera();
  Object* rifle = _weapon->Self();
  _weapon->EnterScopeView();
  _weapon->ShowScopeMask();
  rifle->SetParent(ScopeRig->WeaponMount.Get());
  const Object& eye = *Ref(_weapon->GetScopePoint());
  // Read after the change of parent, because both ends of the blend must be relative to the mount.
  const Pose start = rifle->Local();
  // Brings the eye onto the mount, not the rifle's origin: the rotation cancels the eye's own
  // turn, and the position takes back its offset. An eye that is turned like the rifle and sits
  // 0.1 above its origin gives no rotation and a place 0.1 below the mount.
  const Quat rotation = eye.Rotation().Inverse() * rifle->Rotation();
  const Pose mounted{rotation * rifle->DirectionToLocal(rifle->Position() - eye.Position()), rotation, start.Scale};
  for (; done < 1; done = step(done)) {
    // Between 0.55 and 1, a done of 0.775 is half of the rifle's way.
    const float part = engine::SmoothStep(engine::InverseLerp(WeaponMountStart, WeaponMountEnd, done));
    _weapon->Self()->SetLocal({engine::Lerp(start.Position, mounted.Position, part),
                               engine::Slerp(start.Rotation, mounted.Rotation, part), start.Scale});
    co_await NextFrame();
  }
  // The loop ends as soon as done reaches 1, without having set the last pose.
  _weapon->Self()->SetLocal(mounted);
  _weapon->EnterScopeMode();
}

// --- the controls ----------------------------------------------------------------------------------------------------

void ScopePointController::SetControlsEnabled(bool value) {
  // Switching on is refused outside Active, but switching off works in every state; LeaveScope
  // needs that, since the state is Exiting by then.
  if (value == _controlsEnabled || (value && _state != ScopeState::Active)) return;
  _controlsEnabled = value;
  if (value) return ControlsActivatedEvent.Raise();
  // InputShootEnd wouldn't get through any more, as the flag is already off.
  if (_weapon && _weapon->ActionActive()) _weapon->ActionEnd(true);
  ControlsDeactivatedEvent.Raise();
}

void ScopePointController::InputAim(Vec2 delta) {
  if (!CanHandleInput()) return;
  // Pitch is subtracted, since a smaller one looks higher. From a pitch of 5, a delta of 8 leads
  // to -3; from -15 it would lead to -23 and stops at -20.
  _aimAngles = {engine::Clamp(_aimAngles.x + delta.x, YawLimits.x, YawLimits.y),
                engine::Clamp(_aimAngles.y - delta.y, PitchLimits.x, PitchLimits.y)};
  ScopeRig->SetAngles(_aimAngles);
}

void ScopePointController::InputShootStart() {
  if (!CanHandleInput()) return;
  // Comes before the action, so that a shot finds this frame's target, and OnShot this frame's
  // _miss.
  AimWeapon();
  _weapon->ActionStart();
}

void ScopePointController::InputShootHold() {
  if (!CanHandleInput()) return;
  AimWeapon();
  _weapon->ActionPress();
}

void ScopePointController::InputShootEnd() {
  if (CanHandleInput()) _weapon->ActionEnd(false);
}

void ScopePointController::AimWeapon() {
  const Object& eye = *Ref(_weapon->GetScopePoint());
  engine::RayHit hit;
  const bool hits =
      engine::Physics::Raycast(eye.Position(), eye.Forward(), hit, Hitscan::Range, Weapon::DefaultShotMask());
  _weapon->SetAimTarget(hits ? hit.Point : eye.Position() + eye.Forward() * Hitscan::Range);
  // Emptied each time, or a shot into the air would show the place of an earlier miss.
  _miss.reset();
  if (hits && !hit.Target()->Get<IDamageable>()) _miss = {hit.Point, Quat::Look(hit.Normal)};
}

void ScopePointController::OnShot() {
  ScopeRig->Recoil();
  if (!Miss || !_miss) return;
  Miss->SetPose(_miss->Position, _miss->Rotation);
  // It may still be on from the shot before, and switching it on alone would then change nothing.
  Miss->SetActive(false);
  Miss->SetActive(true);
}

// --- out -------------------------------------------------------------------------------------------------------------

void ScopePointController::Exit() {
  // A go-to, his death and a listener may all call this, even one after another: only the first
  // call gets past here, as the state changes before anything is undone.
  if (_state != ScopeState::Entering && _state != ScopeState::Active) return;
  _state = ScopeState::Exiting;
  _sequence.Stop();
  LeaveScope();
  _sequence.Start(this, ExitIE());
}

void ScopePointController::OnDisable() {
  // Exit starts the slow way out, which is stopped at once; the rest of it is done below without
  // waiting. An Idle controller has nothing to release.
  Exit();
  _sequence.Stop();
  if (_state != ScopeState::Exiting) return;
  // ReleaseSoldier clears _player and the slot, so both are copied first. Here he gets an ordinary
  // weapon even if RestorePreviousWeaponOnExit is off.
  const Ref<Humanoid> soldier = &Soldier();
  const int slotBefore = _weaponSlotBeforeScope;
  ReleaseSoldier();
  if (soldier->IsAlive()) SelectOrdinaryWeapon(*soldier, slotBefore);
}

void ScopePointController::LeaveScope() {
  Humanoid& soldier = Soldier();
  // Goes first, while _weapon is still set, so that a running action can be ended.
  DisableControls();
  MainCameraSM& cameras = *MainCameraSM::Instance;
  _held->ClearShot(ExitTransitionTime);
  _held->LookAt(nullptr, 0);
  if (Ref<PlayerCameraController> follower = _player->PlayerCamera) {
    // The death camera starts from the picture that is shown, and must not start inside the scope.
    if (auto* behind = follower->CameraTarget->Get<engine::VirtualCamera>(); behind && !soldier.IsAlive()) {
      cameras.RenderCamera()->Self()->SetPose(behind->Self()->Position(), behind->Self()->Rotation());
      cameras.RenderCamera()->Fov = behind->Fov;
    }
  }
  ScopeRig->Exit();

  // All of this runs even if Exit came before the rifle was mounted. With _weapon null,
  // ReadyToShoot answers false from here on.
  if (Ref<Weapon_Sniper> rifle = std::exchange(_weapon, nullptr)) {
    rifle->HideScopeMask();
    rifle->ExitScopeMode();
    rifle->ExitScopeView();
    rifle->ActionEnd(true);
    rifle->ClearAimTarget();
    // If he has changed to another weapon meanwhile, that choice stands.
    if (soldier.EquipController->SelectedWeapon() == rifle.Get())
      soldier.EquipController->ForceSelectWeapon(rifle.Get());
  }

  soldier.CombatController->Cover->LeaveCoverImmediately();
  // A trigger not yet used up could still lay him down after the state is switched off.
  soldier.Animation->GetAnimator()->ResetTrigger(AnimLyingTrigger);
  soldier.Animation->GetAnimator()->SetBool(AnimLyingState, false);
  if (_footIKBeforeScope) soldier.Body->IKController->EnableFootIK();
}

Routine ScopePointController::ExitIE() {
  co_await StandUpIE();
  HumanoidEquipController& equip = *Soldier().EquipController;
  equip.CanSwapWeapon = true;
  if (RestorePreviousWeaponOnExit && Soldier().IsAlive()) {
    // The change is waited out before the release, so that ExitEvent comes only after it.
    SelectOrdinaryWeapon(Soldier(), _weaponSlotBeforeScope);
    while (Soldier().EquipController->SwapAction()) co_await NextFrame();
  }
  ReleaseSoldier();
}

Routine ScopePointController::StandUpIE() {
  if (_shelter) co_await TurnIE(_shelter->Self()->Rotation(), ExitTransitionTime);
  const Ref<engine::Animator> animator = Soldier().Animation->GetAnimator();
  // Waits a frame before the first look, as the animator may not have answered to LeaveScope yet.
  // Someone dead or put elsewhere may never come to Idle, so neither is waited for.
  do co_await NextFrame();
  while (Soldier().IsAlive() && !_isElsewhere && (animator->InTransition(0) || !animator->CurrentState(0).Is("Idle")));
}

void ScopePointController::SelectOrdinaryWeapon(Humanoid& soldier, int slot) {
  HumanoidEquipController& equip = *soldier.EquipController;
  const Inventory& inventory = *soldier.Inventory;
  auto serves = [&](int index) {
    if (!inventory.IsSlotContainsItem(index)) return false;
    const auto* weapon = dynamic_cast<const Weapon*>(inventory.Slots[size_t(index)].Item.Get());
    return !dynamic_cast<const IWeaponScope*>(weapon) && equip.CanSelectWeapon(weapon);
  };
  // A slot that serves is left alone; otherwise 0, 1, 2 and so on are tried. If none serves, slot
  // ends at the last index, hence the second test.
  for (int index = 0; !serves(slot) && index < inventory.SlotsCount(); ++index) slot = index;
  if (serves(slot)) equip.SelectWeapon(slot);
  else equip.HideWeapon();
}

void ScopePointController::ReleaseSoldier() {
  // Let go while _player is still set, because Soldier() depends on it below.
  _held.reset();
  if (Soldier().IsAlive()) {
    CanvasAction->Show();
  } else {
    Soldier().CombatController->DisableControll();
    // For a dead player the canvas stays hidden until he is revived.
    _player->RevivedEvent.Add(CanvasAction.Get(), &GameCanvasAction::Show);
  }
  _player = nullptr;
  _shelter = nullptr;
  _weaponSlotBeforeScope = -1;
  _state = ScopeState::Idle;
  // Comes last, when the state is Idle and the fields are cleared, so that a listener can call
  // Enter again.
  ExitEvent.Raise();
}

void ScopePointController::Describe(Type<ScopePointController>& type) {
  type.Field("ScopeRig", &Me::ScopeRig);
  type.Field("CanvasAction", &Me::CanvasAction);
  type.Field("StartAngles", &Me::StartAngles);
  type.Field("YawLimits", &Me::YawLimits);
  type.Field("PitchLimits", &Me::PitchLimits);
  type.Field("EnterTransitionTime", &Me::EnterTransitionTime);
  type.Field("ExitTransitionTime", &Me::ExitTransitionTime);
  type.Field("WeaponMountStart", &Me::WeaponMountStart);
  type.Field("WeaponMountEnd", &Me::WeaponMountEnd);
  type.Field("AnimLyingTrigger", &Me::AnimLyingTrigger);
  type.Field("AnimLyingState", &Me::AnimLyingState);
  type.Field("AnimLyingEnterTime", &Me::AnimLyingEnterTime);
  type.Field("RestorePreviousWeaponOnExit", &Me::RestorePreviousWeaponOnExit);
  type.Field("Miss", &Me::Miss);
  type.Field("EnterEvent", &Me::EnterEvent);
  type.Field("ExitEvent", &Me::ExitEvent);
  type.Field("ControlsActivatedEvent", &Me::ControlsActivatedEvent);
  type.Field("ControlsDeactivatedEvent", &Me::ControlsDeactivatedEvent);
  type.Operation("Exit", &Me::Exit);
  type.Operation("EnableControls", &Me::EnableControls);
  type.Operation("DisableControls", &Me::DisableControls);
  type.Operation("SetControlsEnabled", &Me::SetControlsEnabled);
}
