/*
 * Plays one of the death animations as a flailing routine and kills the bot when the animation
 * reports its end. If the state is interrupted while he lives, the exit undoes the flailing and
 * sends him on to the goal remembered at entry.
 */
#include "enemies/states/HumanoidBotBurnModule.h"

#include "characters/animation/AnimatorEventsListener.h"
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/humanoidbot/HumanoidBot.h"

void HumanoidBotBurnModule::Init(HumanoidBot* bot, StateMachine* sm) {
  HumanoidBotStateModule::Init(bot, sm);
  if (!DeathAnimations.empty()) He().Body->EventsListener->Event.Add(this, &HumanoidBotBurnModule::OnAnimationEvent);
}

void HumanoidBotBurnModule::OnStateEnter() {
  if (DeathAnimations.empty()) return;
  _goal = He().Motion->InProcess() ? He().Motion->GetCurrentTarget() : nullptr;
  const auto& death = DeathAnimations[size_t(Random::Range(0, int(DeathAnimations.size())))];
  _cor.Start(this, BotBodyFire::FlailIE(Bot->Controlled, death.Name));
}

void HumanoidBotBurnModule::OnAnimationEvent(std::string key) {
  // The subscription outlasts the state, so an "End" that comes in another state must not kill
  // him.
  if (key == "End" && IsCurrent()) Bot->Kill();
}

void HumanoidBotBurnModule::OnStateExit(bool wasInterrupted) {
  _cor.Stop();
  // A dead bot, or one leaving without an interruption, is not restored.
  if (!wasInterrupted || Bot->IsComplete()) return;
  He().Input->Shooting = false;
  He().RestoreFromCutsceneWithWeapon();
  if (!He().EquipController->SelectedWeapon()) SelectFirstWeapon();  // he had let it fall
  He().RestoreAnimator();
  He().Body->GetAnimator->SetLayerWeight(He().Body->AnimatorLayersConfig->HitIndex, He().Animation->HitWeight);
  // Taking the goal out clears it, so it is used once.
  if (WayPoint* goal = std::exchange(_goal, nullptr).Get()) He().Motion->MoveToPoint(goal);
}

void HumanoidBotBurnModule::Describe(Type<HumanoidBotBurnModule>& type) {
  type.Base<HumanoidBotStateModule>();
  type.Field("DeathAnimations", &HumanoidBotBurnModule::DeathAnimations);
}
