/*
 * Holds the actions of a humanoid's combat: idle, fighting, reloading and taunting. Each asks the
 * combat controller for aim, look and weapon IK while it runs, and gives back on exit what it took
 * on entry. Reloading and taunting run a routine in a slot; their updates watch it and set or
 * await IsFinished. Init must come before any of the rest, as all of them go through the
 * controller.
 */
#include "characters/combat/CombatStates.h"

#include "characters/animation/AnimatorClipListSO.h"
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/humanoidbot/HumanoidBotVoice.h"

void CombatControllerState::Init(HumanoidCombatController* combatController, ::StateMachine* sm) {
  _combatController = combatController;
  _stateMachine = sm;
}

Humanoid& CombatControllerState::Owner() const { return *_combatController->Owner; }

void CombatIdleState::OnStateEnter() { _combatController->SetLookAtRequested(false); }

// --- fighting --------------------------------------------------------------------------------------------------------

void CombatMainState::OnStateEnter() { _combatController->EnterWeaponIKContext(); }
void CombatMainState::OnStateExit(bool) { _combatController->ExitWeaponIKContext(); }

void CombatMainState::OnStateUpdate(::StateMachine&) {
  HumanoidCombatController& combat = *_combatController;
  const HumanoidWeaponsController& weapons = *Owner().WeaponController;
  const LookOutController& lookOut = *combat.LookOut;
  // InCover is asked first, so Cover is only followed when he is in one.
  bool hides = combat.InCover() && combat.Cover->StandingType() != Shelter::ShelterType::Empty;

  if (weapons.HeldEquipType() == Weapon::EquipTypes::Throwing) combat.SpineAimDown();
  else combat.SpineAimFull();
  // Hidden behind a shelter and leant out by 0.3, he aims by 0.3; in the open he aims fully.
  combat.SetAimValueRequested(hides ? lookOut.LookOutValue() : 1);
  // In cover he looks at the target only during the lean's transition; a stand weapon or a swap in
  // progress rules it out everywhere.
  combat.SetLookAtRequested(lookOut.ActionInput && (!combat.InCover() || lookOut.IsTransition()) &&
                            !weapons.Context.IsStandWeapon() && !Owner().EquipController->SwapAction());
}

// --- reloading -------------------------------------------------------------------------------------------------------

void CombatReloadState::OnStateEnter() {
  _combatController->EnterWeaponIKContext();
  // Comes before the routine, whose wait ends as soon as IsReloading is false.
  Owner().WeaponController->Reload();
  _cor.Start(this, WaitForReloadIE());
}

Routine CombatReloadState::WaitForReloadIE() {
  while (Owner().WeaponController->IsReloading()) co_await NextFrame();
  co_await Seconds(0.5f);
  IsFinished = true;
}

void CombatReloadState::OnStateUpdate(::StateMachine&) {
  _combatController->SetAimValueRequested(_combatController->LookOut->LookOutValue());
  // The new routine waits for whatever is left of the reload and then for the whole half second
  // again.
  if (!IsFinished && !_cor.Running()) _cor.Start(this, WaitForReloadIE());  // he was switched off meanwhile
}

void CombatReloadState::OnStateExit(bool) {
  // Stopped first, so that the routine can't take the cancelled reload for a completed one and
  // finish the action.
  _cor.Stop();
  Owner().WeaponController->CancelReload();
  _combatController->ExitWeaponIKContext();
}

// --- taunting --------------------------------------------------------------------------------------------------------

Humanoid& CombatTeaseState::Taunter() const {
  // When the owner is a bot that controls another humanoid, that one makes the gesture. Look and
  // aim requests still go to this state's own controller.
  const HumanoidBot* bot = Owner().Get<HumanoidBot>();
  return bot && bot->Controlled ? *bot->Controlled : Owner();
}

void CombatTeaseState::OnStateEnter() {
  // Returning without a routine makes the next update set IsFinished. With TeaseMaxCount 1 the
  // first entry taunts and the second ends here.
  if (!TeaseList || TeaseList->Clips.empty() || _teaseCounter >= TeaseMaxCount) return;
  // Counted at the start, so a taunt that is cut short is used up too.
  ++_teaseCounter;
  _cor.Start(this, CallIE(TeaseList->Clips[size_t(Random::Range(0, int(TeaseList->Clips.size())))]));
}

// Over is also a taunt that never began, or that ended with his being switched off.
void CombatTeaseState::OnStateUpdate(::StateMachine&) { IsFinished = !_cor.Running(); }

// The routine keeps a reference to the clip, not a copy, so the list must stay unchanged until the
// clip's length has been read.
Routine CombatTeaseState::CallIE(const AnimatorClipData& clip) {
  RoutineSlot::Ticket running(_cor);
  float blendOutSpeed = Taunter().Body->IKController->BlendOutSpeed;
  // The time for a full blend: a speed of 4 gives 0.25 seconds, 0 or less gives 1.
  const Seconds aimBlendsOut(1 / (blendOutSpeed > 0 ? blendOutSpeed : 1));

  // Set before the event, so that if a handler leaves the state, OnStateExit knows there is
  // something to undo.
  _teaseStarted = true;
  StartEvent.Raise();
  // A handler of StartEvent may have ended this run; going on would lower the weapon after the
  // exit had restored it.
  if (!running) co_return;
  Taunter().EquipController->InterruptWeaponState();
  Taunter().Body->IKController->DisableLeftHand(false);
  _combatController->SetLookAtRequested(false);
  // The old aim has to fade before the reference changes below, or the pose would jump to the new
  // one.
  co_await aimBlendsOut;

  const HumanoidBody& body = *Taunter().Body;
  _combatController->SetIKAimReferenceOverride(body.Head.Get());
  _combatController->SetLookAtRequested(true);
  body.GetAnimator->CrossFade(clip.Name, 0.4f, body.AnimatorLayersConfig->UpperBodyIndex);
  TeaseEvent.Raise();
  if (const HumanoidBot* bot = Owner().Get<HumanoidBot>(); bot && bot->VoiceModule) bot->VoiceModule->Tease();
  co_await Seconds(clip.Lenght());

  _combatController->SetLookAtRequested(false);
  // The same wait again, before TakeUpWeapon puts the aim reference back.
  co_await aimBlendsOut;

  TakeUpWeapon();
  co_await Seconds(AfterTeaseDelay);

  // Cleared before the event, so that leaving the state from a handler doesn't raise EndEvent a
  // second time.
  _teaseStarted = false;
  EndEvent.Raise();
}

// Undoes the gesture for both ways out, the routine's own end and an early exit.
void CombatTeaseState::TakeUpWeapon() {
  const HumanoidBody& body = *Taunter().Body;
  _combatController->ResetIKAimReferenceOverride();
  body.GetAnimator->CrossFade("Idle", 0.25f, body.AnimatorLayersConfig->UpperBodyIndex);
  Taunter().EquipController->RestoreWeapon();
}

void CombatTeaseState::OnStateExit(bool) {
  _cor.Stop();
  // Reads and clears the flag in one step: a taunt that never began or has already ended needs no
  // undoing and raises no EndEvent.
  if (!std::exchange(_teaseStarted, false)) return;
  _combatController->SetLookAtRequested(false);
  TakeUpWeapon();
  EndEvent.Raise();
}

void CombatTeaseState::Describe(Type<CombatTeaseState>& type) {
  type.Field("TeaseList", &CombatTeaseState::TeaseList);
  type.Field("TeaseMaxCount", &CombatTeaseState::TeaseMaxCount);
  type.Field("AfterTeaseDelay", &CombatTeaseState::AfterTeaseDelay);
  type.Field("StartEvent", &CombatTeaseState::StartEvent);
  type.Field("TeaseEvent", &CombatTeaseState::TeaseEvent);
  type.Field("EndEvent", &CombatTeaseState::EndEvent);
}
