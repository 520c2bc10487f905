/*
 * Runs the soldier on a state machine. OnCreate listens to his health, ignition and aiming and
 * gives the modules found below AIModulesRoot the bot and the machine they share; StartBot, called
 * by OnStart or a handler, enters the first state, and OnFrame updates the machine from then on.
 * Orders that change his state pass through SwitchTo, which refuses the dead, and then Enter,
 * which lets one switch finish before the next begins. Death goes to Enter directly.
 */
#include "enemies/humanoidbot/HumanoidBot.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTargets.h"
#include "core/events/GameEvents.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "enemies/humanoidbot/HumanoidBotVoice.h"
#include "enemies/states/HumanoidBotBurnModule.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "player/cameras/FollowTarget.h"

using AimTargetSources = HumanoidCombatController::AimTargetSources;

constexpr int PlayerTag = 0;

// --- life ---
void HumanoidBot::OnCreate() {
  Controlled->Initialize();
  HealthController->DeadEvent.Add(this, &HumanoidBot::OnDead);
  HealthController->DamageEvent.Add(this, &HumanoidBot::OnDamage);
  // The modules must know the bot and the machine before one of them is entered; the list is what
  // GetStateModule searches.
  for (HumanoidBotStateModule* module : AIModulesRoot->GetAllInChildren<HumanoidBotStateModule>()) {
    _stateModules.push_back(module);
    module->Init(this, &_stateMachine);
  }
  // The loadout needs its bot before it can reach his inventory, so this comes before the first
  // weapon. Only an Auto bot takes a weapon from among his own children; for the others the
  // handler chooses.
  Loadout->Init(this);
  if (StartMode == StartModes::Auto) Loadout->SetFirstWeapon(Self()->GetInChildren<Weapon>(true));
  if (IgnitionHandler* ignition = HealthController->Ignition.Get()) {
    ignition->IgnitionEvent.Add(this, &HumanoidBot::OnIgnition);
    ignition->BurnStopEvent.Add(this, &HumanoidBot::ToEntry);
  }
  // The event tells only of changes, so the pointer is set once by hand for the target he has now.
  Controlled->CombatController->AimTargetChanged.Add(this, &HumanoidBot::UpdateAimPointerTarget);
  UpdateAimPointerTarget(Controlled->CombatController->AimTarget());
}

void HumanoidBot::OnStart() {
  if (StartMode != StartModes::Auto) return;
  if (SetupFaction) SetFaction(SetupFaction->Faction);
  StartBot();
}

void HumanoidBot::StartBot() {
  // The flag is set by the first call even if he is dead by then, so a bot killed before his start
  // never enters the start state.
  if (!std::exchange(_isStarted, true) && !IsComplete()) _stateMachine.SetInitial(GetStartInitState());
}

void HumanoidBot::OnFrame() {
  // At rest the machine is no longer updated: the dead state is entered, but gets no frames from
  // here.
  if (_isStarted && !_atRest) _stateMachine.Update();
}

bool HumanoidBot::IsComplete() const { return !HealthController->IsAlive(); }

// --- states ---
HumanoidBotStateModule* HumanoidBot::GetStartInitState() const {
  return (StartInitState == InitStateTypes::InitCut ? InitCutState : InitState).Get();
}

void HumanoidBot::SetDeadState(HumanoidBotStateModule* deadState) {
  if (!deadState) return;
  // A module from outside AIModulesRoot was not reached by OnCreate, so it is set up here. It
  // doesn't join _stateModules, and GetStateModule won't find it there.
  deadState->Init(this, &_stateMachine);
  DeadState = deadState;
}

void HumanoidBot::ChangeState(HumanoidBotStateModule* state, HumanoidBotStateModule* nextState) {
  // The follower is set before the switch, so that it is known even if the state ends while being
  // entered.
  if (state) state->SetNextState(nextState);
  SwitchTo(state);
}

void HumanoidBot::SwitchTo(HumanoidBotStateModule* state) {
  if (!IsComplete()) Enter(state);
}

// A listener of the state that ends may give the next order: that one waits until this switch is whole.
void HumanoidBot::Enter(HumanoidBotStateModule* state) {
  if (!state) return;
  // One order at most is kept waiting, and the latest wins. If listeners ask for B and then C
  // while he switches to A, the inner calls only store them and return; the loop below finishes A,
  // then enters C, and B is dropped.
  _orderedState = state;
  if (std::exchange(_switching, true)) return;
  while (HumanoidBotStateModule* next = std::exchange(_orderedState, nullptr).Get()) {
    // An exception must not leave this loop: _switching would stay true, and later orders would be
    // stored but never carried out.
    try {
      _stateMachine.ChangeState(next);
    } catch (...) {
      Log::Caught(next);
    }
  }
  _switching = false;
}

// --- moving ---
bool HumanoidBot::CanMove() const { return HealthController->IsAlive() && !HealthController->IsBurning(); }

void HumanoidBot::GoTo(WayPoint* wayPoint, HumanoidMotion::MoveModes moveMode, bool isTeleport, IState* nextState) {
  if (!CanMove() || !GoToState) return;
  // The context is written before the switch because the state works from it. Building it anew
  // also puts RestoreTrigger back to false, so a move that was taken up again earlier leaves no
  // trace.
  GoToContext = {.Point = wayPoint, .IsTeleport = isTeleport, .MoveMode = moveMode};
  GoToState->SetNextState(nextState);
  SwitchTo(GoToState.Get());
}

void HumanoidBot::TryRestoreGoTo() {
  if (!CanMove() || !Controlled->Motion->InProcess()) return;
  // Point, mode and next state stay as the last GoTo left them; only the trigger is added.
  GoToContext.RestoreTrigger = true;
  SwitchTo(GoToState.Get());
}

void HumanoidBot::EnterCover(Shelter* shelter) { Controlled->CombatController->Cover->EnterCover(shelter, true); }

// --- fighting ---
void HumanoidBot::Tease() {
  if (!IsComplete()) Controlled->CombatController->CallTease();
}

void HumanoidBot::Reload() { Controlled->Reload(); }

void HumanoidBot::ApplyDifficulty(float afterShootDelayMultiplier, float weaponSpreadMultiplier,
                                  float weaponDamageMultiplier) {
  // The shot delay goes to each combat module found in the tree, while spread and damage belong to
  // the weapons.
  for (auto* combat : AIModulesRoot->GetAllInChildren<HumanoidBotCombatModule>(true))
    combat->ApplyDifficulty(afterShootDelayMultiplier);
  SetWeaponMultipliers(weaponSpreadMultiplier, weaponDamageMultiplier);
}

void HumanoidBot::SetAimTarget(AttackTarget* attackTarget) {
  Controlled->CombatController->SetAimTarget(attackTarget, AimTargetSources::Manual);
}

void HumanoidBot::SetAimTargetAuto() { Controlled->CombatController->SetAimTarget(nullptr, AimTargetSources::Auto); }
void HumanoidBot::SetAimPlayer() { SetAimTarget(AttackTargets::GetFirst(PlayerTag)); }

bool HumanoidBot::CanRebaseAimPointer() const { return !Controlled->CombatController->LookOut->IsLookOut(); }

void HumanoidBot::RebaseAimPointer() {
  if (!AimPointer || !CanRebaseAimPointer()) return;
  // The target is refreshed before the jump, or the pointer would land on what it followed before.
  UpdateAimPointerTarget(Controlled->CombatController->AimTarget());
  AimPointer->ForceApply();
}

void HumanoidBot::UpdateAimPointerTarget(AttackTarget* target) {
  if (!AimPointer) return;
  // With a target the pointer follows its aim point. With nobody to aim at it goes to
  // IdleAimTarget, or to nothing while he is looking out.
  if (target) AimPointer->Target = target->AimTransform();
  else AimPointer->Target = CanRebaseAimPointer() ? IdleAimTarget : nullptr;
}

// --- being hit ---
void HumanoidBot::Kill() {
  DamageData damage;
  damage.Value = 10'000'000;
  HealthController->OnDamage(damage);
}

// Without a burn module this passes null, and he stays in his present state.
void HumanoidBot::OnIgnition() { SwitchTo(GetStateModule<HumanoidBotBurnModule>()); }
void HumanoidBot::OnDamage(DamageData) { Controlled->Animation->HinRandom(); }

void HumanoidBot::OnDead(DamageData damage) {
  GameEvents::RaiseActorDead(damage);
  LetGoOfWeapon(*Controlled);
  // The hit is stored before the switch, so that the dead state can read it. SwitchTo would turn a
  // dead bot away, hence Enter; if he dies in the middle of a switch, the dead state replaces the
  // order that was waiting.
  DeadDamage = damage;
  // Without a DeadState he isn't put to rest, and the machine goes on updating the state he was
  // in.
  _atRest = bool(DeadState);
  Enter(DeadState.Get());
  ConditionEvent.Raise(this);
}

void HumanoidBot::Describe(Type<HumanoidBot>& type) {
  type.Base<BotBase>();
  type.FrameOrder(engine::Order::Input);
  type.Field("Loadout", &HumanoidBot::Loadout);
  type.Field("HealthController", &HumanoidBot::HealthController);
  type.Field("VoiceModule", &HumanoidBot::VoiceModule);
  type.Field("StartMode", &HumanoidBot::StartMode);
  type.Field("StartWaypoint", &HumanoidBot::StartWaypoint);
  type.Field("StartInitState", &HumanoidBot::StartInitState);
  type.Field("AimPointer", &HumanoidBot::AimPointer);
  type.Field("IdleAimTarget", &HumanoidBot::IdleAimTarget);
  type.Field("InitState", &HumanoidBot::InitState);
  type.Field("InitCutState", &HumanoidBot::InitCutState);
  type.Field("EntryState", &HumanoidBot::EntryState);
  type.Field("WaitState", &HumanoidBot::WaitState);
  type.Field("GoToState", &HumanoidBot::GoToState);
  type.Field("DeadState", &HumanoidBot::DeadState);
  type.Field("AIModulesRoot", &HumanoidBot::AIModulesRoot);
  // The cast picks the version with one argument, which runs and ends in the entry state.
  type.Operation("GoTo", static_cast<void (HumanoidBot::*)(WayPoint*)>(&HumanoidBot::GoTo));
  type.Operation("GoToWalk", &HumanoidBot::GoToWalk);
  type.Operation("GoToTeleport", &HumanoidBot::GoToTeleport);
  type.Operation("StartBot", &HumanoidBot::StartBot);
  type.Operation("EnterCover", &HumanoidBot::EnterCover);
  type.Operation("ToWait", &HumanoidBot::ToWait);
  type.Operation("ToEntry", &HumanoidBot::ToEntry);
  type.Operation("Tease", &HumanoidBot::Tease);
  type.Operation("Reload", &HumanoidBot::Reload);
  type.Operation("Kill", &HumanoidBot::Kill);
  type.Operation("SetAimTarget", &HumanoidBot::SetAimTarget);
  type.Operation("SetAimTargetAuto", &HumanoidBot::SetAimTargetAuto);
  type.Operation("SetAimPlayer", &HumanoidBot::SetAimPlayer);
}
