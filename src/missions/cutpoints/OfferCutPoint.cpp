#include "missions/cutpoints/OfferCutPoint.h"

#include "characters/humanoid/HumanoidParts.h"
#include "missions/level/LevelManager.h"
#include "player/cameras/MainCameraSM.h"

void OfferCutPoint::OnCreate() {
  CutPoint::OnCreate();
  _offer.Answered.Add(this, &OfferCutPoint::OnOfferResult);
}

void OfferCutPoint::OnActorEnter() {
  if (!_isComplete) Play();
}

void OfferCutPoint::Play() {
  if (!_actor) return;
  if (!std::exchange(_holdsActor, true)) _weapon = _actor->EquipController->SelectedWeapon();
  StopRoutine(_play);
  _play = StartRoutine(PlayIE());
}

// No later shot may cover the death camera, and no offer the fail screen.
void OfferCutPoint::OnFrame() {
  if (!_play.Running() || ActorLives()) return;
  StopRoutine(_play);
  _offer.Withdraw();
  LetGo();
}

void OfferCutPoint::Release() {
  if (_play.Running() || (LevelManager::Current && LevelManager::Current->State() == LevelManager::States::End)) return;
  LetGo();
}

void OfferCutPoint::LetGo() {
  if (!std::exchange(_holdsActor, false)) return;
  ListenToAnimation(false);
  if (ActorLives()) MainCameraSM::Instance->ClearLayer(MainCameraSM::CameraGroups::Cinematic, 0);
  GiveControlsBack();
  if (!_actor) return;
  _actor->Motion->Enable();
  if (!_actor->IsInCutScene() || !LeaveCutsceneMode(true)) return;
  CrossFade("Idle", 0.45f);
  Draw(_weapon.Get());
}

void OfferCutPoint::Complete() {
  _play = {};  // only its listeners are left of it, and they may call Release
  _isComplete = true;
  EndEvent.Raise();
  ConditionEvent.Raise(this);
}

void OfferCutPoint::CompleteAfterEndEvent() {
  _play = {};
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
