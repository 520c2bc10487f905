/*
 * Sets up a humanoid's parts and passes commands on to them. A go-to is held as one waiting order:
 * GoToWithMode stores it, GoToIE asks CanGoTo once a frame and then hands it to Motion, and a
 * newer accepted command drops one that still waits. The cutscene methods let go of combat,
 * weapons and motion and take them up again, and the cutscene state also decides whether move
 * commands are accepted.
 */
#include "characters/humanoid/Humanoid.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"

void Humanoid::Initialize() {
  if (_isInitialized) return;
  // The inventory comes before the equip controller that receives it, and the body before the
  // weapon controller that gets its sockets.
  if (Inventory) Inventory->Init();
  Body->Init(this);
  if (Motion) Motion->Init(this);
  Animation->Init(this);
  if (CombatController) CombatController->Init(this);
  if (WeaponController)
    WeaponController->Init(this, Body->LeftItemSocket.Get(), Body->RightItemSocket.Get(), Body->WeaponAnimator.Get(),
                           Body->WeaponEventsConfig.Get());
  if (EquipController) EquipController->Init(this, Inventory.Get());
  _isInitialized = true;
}

bool Humanoid::IsFreeToAct() const { return IsAlive() && !EquipController->SwapAction(); }

void Humanoid::Reload() {
  if (IsFreeToAct() && WeaponController->CanReload()) CombatController->CallReload();
}

void Humanoid::Tease() {
  if (IsFreeToAct()) CombatController->CallTease();
}

// --- moving ----------------------------------------------------------------------------------------------------------

bool Humanoid::TakeMoveCommand() {
  // A refused command changes nothing: an order that already waits goes on waiting.
  if (GoToIgnore || !MovementCommandsAllowed()) return false;
  // Only a waiting order is stopped here. If he is already on his way, Motion decides how the old
  // move gives way to the new one.
  if (WaitGoToAction()) {
    Motion->ForceStop();
    _goToCor.Stop();
  }
  // Cleared even when no routine runs, or else OnEnable would take up an order that this command
  // has replaced.
  _goToOrder = {};
  return true;
}

void Humanoid::GoToWithMode(WayPoint* point, HumanoidMotion::MoveModes moveMode, bool allowCombat) {
  // The command is taken before the object is checked, so an inactive humanoid forgets his old
  // order without getting the new one.
  if (!TakeMoveCommand() || !Self()->Active()) return;
  // Raised before the order is stored, so an order that a listener gives here is overwritten by
  // this one.
  GoToRequested.Raise();
  _goToOrder = {point, moveMode, allowCombat};
  _goToCor.Start(this, GoToIE());
}

// Being switched off took the routine of an order that waits with it.
void Humanoid::OnEnable() {
  if (_goToOrder.Point && !_goToCor.Running()) _goToCor.Start(this, ResumeIE());
}

Routine Humanoid::ResumeIE() {
  co_await NextFrame();  // until all of him is awake
  co_await GoToIE();
}

void Humanoid::GoTeleport(WayPoint* point) {
  if (TakeMoveCommand()) Motion->TeleportToPoint(point);
}

Routine Humanoid::GoToIE() {
  while (!CanGoTo()) co_await NextFrame();
  _goToCor.Stop();  // it waits no more: a command from a listener of this move must not stop him
  // Emptied before Motion is called: an order that a listener gives during the move is kept, and
  // OnEnable finds nothing old to resume.
  const GoToOrder order = std::exchange(_goToOrder, {});
  CombatController->SetAllowCombatWhileMoving(order.AllowCombat);
  Motion->SetMoveMode(order.MoveMode);
  Motion->MoveToPoint(order.Point.Get());
}

// More than a question: while it is asked each frame it also clears what holds him, by cancelling
// the reload or putting the grenade away. Call it only when he is really meant to set out.
bool Humanoid::CanGoTo() {
  if (WaitGoToRelease) return false;
  const WeaponContext& held = WeaponController->Context;
  const bool holdsGrenade = held.IsThrowType() && CombatController->SwapAfterThrow;
  // A throw under way is waited out before the reload or the weapon is touched.
  if (holdsGrenade && held.IsThrowingAction()) return false;
  if (!GoToWaitReload) WeaponController->CancelReload();
  if (WeaponController->IsReloading() && !Motion->IsMoving()) return false;  // who runs already doesn't stop for it
  // If this begins a change of weapons, the last line holds him until it is over.
  if (holdsGrenade && !EquipController->SwapAction()) CombatController->TakeGun();
  return !EquipController->SwapAction();
}

// --- scripted scenes -------------------------------------------------------------------------------------------------

void Humanoid::EnterCutscene() {
  CutsceneState.Enter();
  EnterCutSceneEvent.Raise();
}

void Humanoid::ExitCutscene() {
  CutsceneState.Exit();
  ExitCutSceneEvent.Raise();
}

void Humanoid::PrepareToCutscene() {
  // Entered first, so that whoever hears of the stop below already finds him in the scene.
  EnterCutscene();
  EquipController->InterruptWeaponState();
  EquipController->DisableWeaponLayer();
  Motion->ForceStop();
  CombatController->DisableControll();
  CombatController->SetWeaponIKAllowed(false);
  Body->IKController->DisableAll();
}

void Humanoid::Restore(bool withWeapon) {
  CombatController->EnableControll();
  CombatController->SetWeaponIKAllowed(true);
  if (withWeapon) EquipController->RestoreWeapon();
  // ExitCutscene leaves this flag alone. Without the reset, a scene that barred move commands
  // would bar them in the next one too.
  CutsceneState.SetMovementCommandsAllowed(true);
  ExitCutscene();
}

void Humanoid::RestoreAnimator() { Animation->GetAnimator()->CrossFade("Idle", 0.25f); }

void Humanoid::Describe(Type<Humanoid>& type) {
  type.Field("ID", &Humanoid::ID);
  type.Field("SelfAttackTarget", &Humanoid::SelfAttackTarget);
  type.Field("Body", &Humanoid::Body);
  type.Field("Input", &Humanoid::Input);
  type.Field("Motion", &Humanoid::Motion);
  type.Field("Animation", &Humanoid::Animation);
  type.Field("Inventory", &Humanoid::Inventory);
  type.Field("_iHealth", &Humanoid::_iHealth);
  type.Field("CombatController", &Humanoid::CombatController);
  type.Field("WeaponController", &Humanoid::WeaponController);
  type.Field("EquipController", &Humanoid::EquipController);
  type.Field("GoToWaitReload", &Humanoid::GoToWaitReload);
  type.Field("WaitGoToRelease", &Humanoid::WaitGoToRelease);
  type.Field("EnterCutSceneEvent", &Humanoid::EnterCutSceneEvent);
  type.Field("ExitCutSceneEvent", &Humanoid::ExitCutSceneEvent);
  type.Field("GoToIgnore", &Humanoid::GoToIgnore);
  type.Operation("Initialize", &Humanoid::Initialize);
  type.Operation("Reload", &Humanoid::Reload);
  type.Operation("Tease", &Humanoid::Tease);
  type.Operation("GoTo", &Humanoid::GoTo);
  type.Operation("GoToWalk", &Humanoid::GoToWalk);
  type.Operation("GoToCrouch", &Humanoid::GoToCrouch);
  // The name has two overloads, so the cast must pick one; this is the one that takes the enum.
  type.Operation("GoToWithMode",
                 static_cast<void (Humanoid::*)(WayPoint*, HumanoidMotion::MoveModes, bool)>(&Humanoid::GoToWithMode));
  type.Operation("GoTeleport", &Humanoid::GoTeleport);
  type.Operation("EnterCutscene", &Humanoid::EnterCutscene);
  type.Operation("ExitCutscene", &Humanoid::ExitCutscene);
  type.Operation("PrepareToCutscene", &Humanoid::PrepareToCutscene);
  type.Operation("RestoreFromCutscene", &Humanoid::RestoreFromCutscene);
  type.Operation("RestoreFromCutsceneWithWeapon", &Humanoid::RestoreFromCutsceneWithWeapon);
  type.Operation("RestoreAnimator", &Humanoid::RestoreAnimator);
}
