/*
 * Holds the bot in a named animation, with or without a prop in hand, until something wakes him.
 * Entering subscribes to the wake-up events, hands him the prop and plays the pose; damage, a
 * heard shot, an explosion or an interruption all lead to one exit routine. That routine undoes
 * the entry and marks the state finished, and a state flag lets it run once for each entry.
 */
#include "enemies/states/HumanoidBotCutIdleModule.h"

#include "characters/humanoid/HumanoidParts.h"
#include "core/events/GameEvents.h"
#include "enemies/common/BotEventDetector.h"
#include "enemies/common/IdleProp.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBot.h"

void HumanoidBotCutIdleModule::EnterState(const std::string& actionName) {
  _state = States::Entered;
  if (StartContext.DetectPlayerShooting) {
    GameEvents::Explosion.Add(this, &HumanoidBotCutIdleModule::OnExplosion);
    GameEvents::PlayerShoot.Add(this, &HumanoidBotCutIdleModule::OnPlayerShoot);
  }
  Bot->HealthController->DamageEvent.Add(this, &HumanoidBotCutIdleModule::OnDamage);

  Ref<Object>& prop = StartContext.ObjectInHand;
  // The prop is a reference to the field in StartContext, so a copy made here replaces the
  // original there, and ExitState drops the copy.
  if (prop && (StartContext.InstantiateObject || prop->IsTemplate())) prop = Object::Instantiate(prop.Get());
  IdleProp::Take(He(), prop.Get(), StartContext.LeftHanded);
  // A prop in the left hand leaves room for the weapon; otherwise the prop keeps the weapon's
  // place until the exit.
  if (!prop || StartContext.LeftHanded) SelectFirstWeapon();
  He().PrepareToCutscene();
  He().Animation->GetAnimator()->Play(actionName, 0, 0);
  EnterEvent.Raise();
}

void HumanoidBotCutIdleModule::OnPlayerShoot(PlayerHumanoid* player) {
  if (BotEventDetector::IsHeard(player)) ExitState();
}

void HumanoidBotCutIdleModule::OnStateExit(bool wasInterrupted) {
  // After a normal end ExitState has already run, so there is nothing left to undo.
  if (wasInterrupted) ExitState();
}

void HumanoidBotCutIdleModule::ExitState() {
  if (_state != States::Entered) return;
  // Set before the calls below, so that an ExitState caused by one of them returns at once.
  _state = States::End;
  GameEvents::Explosion.Remove(this, &HumanoidBotCutIdleModule::OnExplosion);
  GameEvents::PlayerShoot.Remove(this, &HumanoidBotCutIdleModule::OnPlayerShoot);
  Bot->HealthController->DamageEvent.Remove(this, &HumanoidBotCutIdleModule::OnDamage);
  IdleProp::Drop(StartContext.ObjectInHand.Get());
  He().Animation->GetAnimator()->CrossFade("Idle", 0.2f);
  He().RestoreFromCutsceneWithWeapon();
  // The hit that woke him may also have killed him, and a dead man is given no weapon.
  if (!He().EquipController->SelectedWeapon() && He().IsAlive()) SelectFirstWeapon();  // the prop was in its place
  EndEvent.Raise();
  IsFinished = true;
}

void HumanoidBotCutIdleModule::Context::Describe(Type<Context>& type) {
  type.Field("Action", &Context::Action);
  type.Field("DetectPlayerShooting", &Context::DetectPlayerShooting);
  type.Field("ObjectInHand", &Context::ObjectInHand);
  type.Field("InstantiateObject", &Context::InstantiateObject);
  type.Field("LeftHanded", &Context::LeftHanded);
}

void HumanoidBotCutIdleModule::Describe(Type<HumanoidBotCutIdleModule>& type) {
  type.Base<HumanoidBotStateModule>();
  type.Field("StartContext", &HumanoidBotCutIdleModule::StartContext);
  type.Field("EnterEvent", &HumanoidBotCutIdleModule::EnterEvent);
  type.Field("EndEvent", &HumanoidBotCutIdleModule::EndEvent);
}
