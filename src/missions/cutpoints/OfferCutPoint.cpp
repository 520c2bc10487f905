/*
 * Carries a scripted moment from the actor's entering to its completion. Play takes hold of the
 * actor and performs PlayIE; the keys of his clips and the answer to the offer come back through
 * virtual hooks. Either completion stops the moment before it raises its events, since Release
 * does nothing while the moment runs.
 */
#include "missions/cutpoints/OfferCutPoint.h"

#include "characters/humanoid/HumanoidParts.h"
#include "missions/level/LevelManager.h"

void OfferCutPoint::OnCreate() {
  CutPoint::OnCreate();
  _offer.Answered.Add(this, &OfferCutPoint::OnOfferResult);
}

void OfferCutPoint::OnActorEnter() {
  if (!_isComplete) Play();
}

void OfferCutPoint::Play() {
  if (!_actor) return;
  // Played again before Release, the moment keeps the hold it has.
  if (!_held) _held.emplace(_actor.Get(), &_moment);
  Perform(PlayIE());
}

void OfferCutPoint::TakeBody() {
  _held->TakeBody(0.45f);
  _held->ClipKeys().Add(&*_held, [this](const std::string& key) { OnAnimationEvent(key); });
}

void OfferCutPoint::Release() {
  if (!_moment.Running() && !LevelOffer::IsLevelOver()) _held.reset();
}

void OfferCutPoint::Complete() {
  _moment.Stop();  // only its listeners are left of it, and they may call Release
  // Set before both events, so a listener that makes the actor enter again starts nothing.
  _isComplete = true;
  EndEvent.Raise();
  ConditionEvent.Raise(this);
}

void OfferCutPoint::CompleteAfterEndEvent() {
  _moment.Stop();
  EndEvent.Raise();
  _isComplete = true;
  ConditionEvent.Raise(this);
}

// --- the offer -------------------------------------------------------------------------------------------------------

void OfferCutPoint::AddRewardModule(IDynamicRewardModule* module) {
  if (LevelManager::Current) LevelManager::Current->RegisterRewardModule(module);
}

void OfferCutPoint::StopLevelTimer() {
  if (LevelManager::Current) LevelManager::Current->StopLevelTimer();
}

void OfferCutPoint::Describe(Type<OfferCutPoint>& type) {
  type.Base<CutPoint>();
  type.Implements<ICondition>();
  type.Field("EndEvent", &OfferCutPoint::EndEvent);
  type.Operation("Release", &OfferCutPoint::Release);
}
