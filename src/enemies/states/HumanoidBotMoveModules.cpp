#include "enemies/states/HumanoidBotMoveModules.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "engine/device/Screen.h"
#include "engine/render/cameras/Camera.h"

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
  He().Input->Shooting = false;
  _cor.Stop();
}

Routine HumanoidBotGoToModule::MonitorIE() {
  if (_isTeleported) co_await NextFrame();
  while (He().Motion->InProcess()) {
    co_await NextFrame();
    if (!CanWhileShoting) continue;
    const bool fire = IsTargetAhead() && (!OnlyInPicture || IsInPicture());
    He().Input->Shooting = fire;
    He().Input->SetLookOut(fire);
    if (!He().WeaponController->Context.IsNeedReload()) continue;
    Bot->Reload();
    while (He().CombatController->IsActionPlaying()) co_await NextFrame();
  }
  if (IsCurrent()) Bot->SwitchTo(_nextState.Get());
}

bool HumanoidBotGoToModule::IsTargetAhead() const {
  const AttackTarget* target = He().CombatController->AimTarget();
  if (!target) return false;
  const Vec3 way = (target->AimTransform()->Position() - Bot->Self()->Position()).Normalized();
  return Dot(Bot->Self()->Forward(), way) >= std::cos(AimAngleRange * engine::DegToRad);
}

bool HumanoidBotGoToModule::IsInPicture() const {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return true;
  constexpr float Margin = 0.04f;  // of the width: there he is only half seen
  const Vec3 chest = camera->WorldToScreen(He().SelfAttackTarget->AimTransform()->Position());
  const float across = chest.x / float(engine::Screen::Width());
  return chest.z > 0 && across > Margin && across < 1 - Margin;
}

void HumanoidBotGoToModule::Describe(Type<HumanoidBotGoToModule>& type) {
  type.Base<HumanoidBotStateModule>();
  type.Field("CanWhileShoting", &HumanoidBotGoToModule::CanWhileShoting);
  type.Field("AimAngleRange", &HumanoidBotGoToModule::AimAngleRange);
  type.Field("OnlyInPicture", &HumanoidBotGoToModule::OnlyInPicture);
}

// --- entry ---
void HumanoidBotEntryModule::Check() {
  if (He().CombatController->InCover()) IsFinished = true;
  else if (!IsFinished) Bot->TryRestoreGoTo();
}
