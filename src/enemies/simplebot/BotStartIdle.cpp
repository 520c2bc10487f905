/*
 * Puts a bot into an idle animation under cutscene control and hands him back when something wakes
 * him. StartIE waits for him to become active and calls ToIdleState, which subscribes to the
 * alarms. ToNormalState then restores his weapon and starts his brain, while death and catching
 * fire go straight to the shared clean-up in ToNormalStateWithoutAnim. _isIdle guards both
 * directions, so repeated calls do nothing.
 */
#include "enemies/simplebot/BotStartIdle.h"

#include "characters/humanoid/HumanoidParts.h"
#include "core/events/GameEvents.h"
#include "enemies/burning/BotBodyFire.h"
#include "enemies/common/BotEventDetector.h"
#include "enemies/common/IdleProp.h"
#include "enemies/simplebot/SimpleBot.h"

void BotIdleBase::OnCreate() {
  // SimpleBot reads this in its OnStart, so it has to be cleared while things are still being
  // created.
  if (canActive()) _bot->PlayOnStart = false;
  _bot->DeadEvent.Add(this, &BotIdleBase::OnDead);
  if (_bot->Ignition && !_bot->Ignition->DeathAnimations.empty())  // or a noise would wake him from burning to death
    _bot->Ignition->IgnitionEvent.Add(this, &BotIdleBase::ToNormalStateWithoutAnim);
}

void BotIdleBase::OnStart() {
  if (canActive()) StartRoutine(StartIE());
}

Routine BotIdleBase::StartIE() {
  while (!_bot->Self()->Active()) co_await NextFrame();
  // One more frame lets the bot's own start, which selects his weapon, go first.
  co_await NextFrame();
  ToIdleState();
}

void BotIdleBase::ToIdleState() {
  // A second call while he idles would subscribe to the alarms twice and raise EnterEvent again.
  if (_isIdle || !canActive() || !_bot->IsAlive()) return;
  // A BotStartIdle has nothing to halt, since its bot was kept from playing. An IdleBotController
  // may find him in the middle of a fight.
  Halt();
  Humanoid& he = *_bot->Controlled;
  he.PrepareToCutscene();
  he.Animation->GetAnimator()->Play(IdleName, 0, 0);
  if (DetectPlayerShooting) {
    GameEvents::Explosion.Add(this, &BotIdleBase::OnExplosion);
    GameEvents::PlayerShoot.Add(this, &BotIdleBase::OnPlayerShoot);
  }
  IdleProp::Take(he, ObjectInHand.Get(), LeftHanded);
  _isIdle = true;
  EnterEvent.Raise();
}

void BotIdleBase::OnPlayerShoot(PlayerHumanoid* player) {
  // A shot that is out of his hearing leaves him idle, while an explosion wakes him wherever it
  // is.
  if (BotEventDetector::IsHeard(player)) ToNormalState();
}

void BotIdleBase::ToNormalState() {
  if (!_isIdle || !_bot) return;
  Humanoid& he = *_bot->Controlled;
  he.EquipController->SetEnabled(true);
  he.Animation->GetAnimator()->CrossFade("Idle", 0.2f);
  he.RestoreFromCutsceneWithWeapon();
  _bot->Play();
  // Comes last, so that listeners to EndEvent find him armed and already playing.
  ToNormalStateWithoutAnim();
}

void BotIdleBase::ToNormalStateWithoutAnim() {
  // Cleared before anything else, so his death after waking drops nothing and raises no second
  // EndEvent.
  if (!std::exchange(_isIdle, false)) return;
  UnsubscribeEvents();
  DropObjectInHand();
  EndEvent.Raise();
}

void BotIdleBase::UnsubscribeEvents() {
  GameEvents::Explosion.Remove(this, &BotIdleBase::OnExplosion);
  GameEvents::PlayerShoot.Remove(this, &BotIdleBase::OnPlayerShoot);
}

void BotIdleBase::DropObjectInHand() { IdleProp::Drop(ObjectInHand.Get()); }

void BotIdleBase::Describe(Type<BotIdleBase>& type) {
  type.Field("IdleName", &BotIdleBase::IdleName);
  type.Field("DetectPlayerShooting", &BotIdleBase::DetectPlayerShooting);
  type.Field("LeftHanded", &BotIdleBase::LeftHanded);
  type.Field("ObjectInHand", &BotIdleBase::ObjectInHand);
  type.Field("EnterEvent", &BotIdleBase::EnterEvent);
  type.Field("EndEvent", &BotIdleBase::EndEvent);
  type.Operation("ToIdleState", &BotIdleBase::ToIdleState);
  type.Operation("ToNormalState", &BotIdleBase::ToNormalState);
  type.Operation("ToNormalStateWithoutAnim", &BotIdleBase::ToNormalStateWithoutAnim);
  type.Operation("DropObjectInHand", &BotIdleBase::DropObjectInHand);
}

void BotStartIdle::OnCreate() {
  // Needed before the base's OnCreate, which uses _bot at once.
  _bot = Get<SimpleBot>();
  BotIdleBase::OnCreate();
}

void IdleBotController::OnCreate() {
  BotIdleBase::OnCreate();
  // Stopped here already, so that he doesn't act in the frames before StartIE poses him.
  if (canActive()) Halt();
}

void IdleBotController::Halt() { _bot->Stop(); }

void IdleBotController::Describe(Type<IdleBotController>& type) {
  type.Base<BotIdleBase>();
  type.Field("Bot", &IdleBotController::_bot);
}
