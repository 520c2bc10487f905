/*
 * Takes a bot from his start to his cover. The start state hands its waypoint and its own
 * successor to the bot's GoTo; the go-to state begins that move and watches it in a coroutine,
 * which then switches to the next state. The entry state checks for a cover on entering and at
 * each update, and tries to resume the move while there is none.
 */
#include "enemies/states/HumanoidBotMoveModules.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/humanoidbot/HumanoidBot.h"

// --- start ---
void HumanoidBotStartModule::OnStateEnter() {
  SelectFirstWeapon();
  if (Bot->StartWaypoint)
    Bot->GoTo(Bot->StartWaypoint.Get(), StartContext.MoveMode, StartContext.IsTeleport, NextState);
  else IsFinished = true;
}

void HumanoidBotStartModule::Context::Describe(Type<Context>& type) {
  type.Field("IsTeleport", &Context::IsTeleport);
  type.Field("MoveMode", &Context::MoveMode);
}

void HumanoidBotStartModule::Describe(Type<HumanoidBotStartModule>& type) {
  type.Base<HumanoidBotStateModule>();
  type.Field("StartContext", &HumanoidBotStartModule::StartContext);
}

// --- go to ---
void HumanoidBotGoToModule::OnStateEnter() {
  const HumanoidBot::GoToContextData order = Bot->GoToContext;
  // A restored order doesn't begin the move again but goes back to watching it. The flag is
  // cleared so that it counts for one entry.
  if (order.RestoreTrigger) {
    Bot->GoToContext.RestoreTrigger = false;
  } else if (order.IsTeleport) {
    _isTeleported = true;
    He().Motion->TeleportToPoint(order.Point.Get());
  } else {
    He().CombatController->SetAllowCombatWhileMoving(CanWhileShoting);
    He().Motion->SetMoveMode(order.MoveMode);
    He().Motion->MoveToPoint(order.Point.Get());
  }
  if (IsCurrent()) _cor.Start(this, MonitorIE());  // a listener of the move may have given the next order
}

void HumanoidBotGoToModule::OnStateUpdate(StateMachine&) {
  if (_nextState && !_cor.Running()) _cor.Start(this, MonitorIE());  // he was switched off meanwhile
}

void HumanoidBotGoToModule::OnStateExit(bool) {
  // The monitor may be stopped in the middle of a burst, which would leave the trigger held.
  He().Input->Shooting = false;
  _cor.Stop();
}

Routine HumanoidBotGoToModule::MonitorIE() {
  if (_isTeleported) co_await NextFrame();
  while (He().Motion->InProcess()) {
    co_await NextFrame();
    if (!CanWhileShoting) continue;
    const bool fire = IsTargetAhead();
    He().Input->Shooting = fire;
    He().Input->SetLookOut(fire);
    if (!He().WeaponController->Context.IsNeedReload()) continue;
    // Until the reload action is over neither aim nor arrival is looked at, so the next state
    // waits for it too.
    Bot->Reload();
    while (He().CombatController->IsActionPlaying()) co_await NextFrame();
  }
  if (IsCurrent()) Bot->SwitchTo(_nextState.Get());
}

bool HumanoidBotGoToModule::IsTargetAhead() const {
  const AttackTarget* target = He().CombatController->AimTarget();
  if (!target) return false;
  const Vec3 way = (target->AimTransform()->Position() - Bot->Self()->Position()).Normalized();
  // Between unit vectors the dot product is the cosine of the angle. With 45 degrees the limit is
  // about 0.71: a target 4 m ahead and 3 m aside gives 0.8 and is fired at, one 3 m ahead and 4 m
  // aside gives 0.6 and is not.
  return Dot(Bot->Self()->Forward(), way) >= std::cos(AimAngleRange * engine::DegToRad);
}

void HumanoidBotGoToModule::Describe(Type<HumanoidBotGoToModule>& type) {
  type.Base<HumanoidBotStateModule>();
  type.Field("CanWhileShoting", &HumanoidBotGoToModule::CanWhileShoting);
  type.Field("AimAngleRange", &HumanoidBotGoToModule::AimAngleRange);
}

// --- entry ---
void HumanoidBotEntryModule::Check() {
  if (He().CombatController->InCover()) IsFinished = true;
  else if (!IsFinished) Bot->TryRestoreGoTo();
}
