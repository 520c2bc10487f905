/*
 * Two ways to leave a killed bot: limp under physics, or in a death animation. Both stop his fire
 * and disable his SelfTarget, if he has one, and neither sets IsFinished.
 */
#include "enemies/states/HumanoidBotDeadModules.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/rig/RagdollController.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/humanoidbot/HumanoidBot.h"

void HumanoidBotDeadModule::OnStateEnter() {
  const HumanoidBody& body = *He().Body;
  He().Motion->ForceStop();
  He().Input->Shooting = false;
  He().CombatController->DisableControll();  // which ends a taunt
  // Inverse kinematics goes off before the ragdoll takes the body, so the two don't pull at the
  // same bones.
  body.IKController->DisableAll();
  body.IKController->DisableSolving();
  if (Bot->SelfTarget) Bot->SelfTarget->DisableTarget();
  if (body.RagdollController) body.RagdollController->Kill(Bot->DeadDamage);
}

void HumanoidBotDeadAnimModule::OnStateEnter() {
  if (Bot->SelfTarget) Bot->SelfTarget->DisableTarget();
  He().Input->SetLookOut(false);
  He().Input->Shooting = false;
  He().PrepareToCutscene();
  He().Animation->PlayState(Animation);
}

void HumanoidBotDeadAnimModule::Describe(Type<HumanoidBotDeadAnimModule>& type) {
  type.Base<HumanoidBotStateModule>();
  type.Field("Animation", &HumanoidBotDeadAnimModule::Animation);
}
