#include "missions/cutpoints/OfferCutPoint.h"

#include "characters/humanoid/HumanoidParts.h"
#include "core/screens/DialogPopupBuilder.h"
#include "menus/layout/Followers.h"
#include "missions/level/LevelManager.h"
#include "player/cameras/MainCameraSM.h"

using Vask::UISystem::DialogPopup;
using Vask::UISystem::DialogPopupBuilder;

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
  if (!_response) _response = ResponseTypes::Cancel;
  if (_dialog) _dialog->Hide();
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
  _isComplete = true;
  EndEvent.Raise();
  ConditionEvent.Raise(this);
}

void OfferCutPoint::CompleteAfterEndEvent() {
  EndEvent.Raise();
  _isComplete = true;
  ConditionEvent.Raise(this);
}

// --- the offer -------------------------------------------------------------------------------------------------------

Routine OfferCutPoint::OfferIE(Offer offer) {
  _response.reset();
  if (offer.Build == Offer::AtOnce) {
    DialogPopup* dialog = nullptr;
    DialogPopupBuilder::TryBuild(*offer.Dialog, dialog);
    ShowOffer(dialog, offer);
  } else {
    DialogPopupBuilder::TryBuildAsync(*offer.Dialog, nullptr, [self = Ref(this), offer](bool, DialogPopup* dialog) {
      if (self) self->ShowOffer(dialog, offer);
    });
  }
  while (!_response) co_await NextFrame();
}

void OfferCutPoint::ShowOffer(DialogPopup* dialog, const Offer& offer) {
  auto* body = dialog ? dialog->Self()->GetInChildren<SpecialOfferDialog_VideoReward>(true) : nullptr;
  if (!body || _response) {
    if (dialog) dialog->Destroy();
    return Answer(ResponseTypes::Failure);
  }
  _dialog = dialog;
  body->ResultEvent.Add(this, &OfferCutPoint::Answer);
  dialog->HideEvent.Add(this, [this] { Answer(ResponseTypes::Cancel); });
  body->WorldObjectPointer->UseWorldTarget = true;
  body->SetPointerTarget(offer.PointsAt.Get());
  if (offer.IsFree) body->SetFree();
  else body->SetRewarded(offer.Placement);
  dialog->Show();
}

void OfferCutPoint::Answer(ResponseTypes response) {
  if (_response) return;
  _response = response;
  OnOfferResult(response);
}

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
