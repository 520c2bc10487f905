/*
 * Asks the player one offer and waits for the answer. AskIE has the dialog built, at once or in
 * the background; Show ties its result and its closing to Answer, and the routine waits until
 * _response is set or the level is over. An empty _response means that the question is open, and
 * the first to fill it wins.
 */
#include "missions/cutpoints/LevelOffer.h"

#include "core/control/Finally.h"
#include "core/screens/DialogPopupBuilder.h"
#include "menus/layout/Followers.h"
#include "menus/pause/GameMenu.h"
#include "missions/level/LevelManager.h"

using Vask::UISystem::DialogPopup;
using Vask::UISystem::DialogPopupBuilder;

// The offer is see-through, but takes every touch: the button would look as if it worked.
static void HidePauseButtonUnder(DialogPopup& dialog) {
  auto* menu = Scenes::FindFirst<GameMenu>();
  // A button that is already off is left alone, or closing the offer would bring it back.
  if (!menu || !menu->HomeButton || !menu->HomeButton->ActiveSelf()) return;
  menu->HomeButton->SetActive(false);
  dialog.HideEvent.Add(menu, [menu] { menu->HomeButton->SetActive(true); });
}

bool LevelOffer::IsLevelOver() {
  return LevelManager::Current && LevelManager::Current->State() == LevelManager::States::End;
}

Routine LevelOffer::AskIE(Ref<Component> owner, Terms terms) {
  _response.reset();
  // Runs however the routine ends, even if it is destroyed while it waits. After an answer it
  // changes nothing.
  const Finally over([this] { Withdraw(); });
  if (terms.Build == Terms::AtOnce) {
    DialogPopup* dialog = nullptr;
    DialogPopupBuilder::TryBuild(*terms.Dialog, dialog);
    Show(owner.Get(), dialog, terms);
  } else {
    // The owner may be gone by the time the dialog is built, so it is checked first; the terms are
    // copied for the same reason.
    DialogPopupBuilder::TryBuildAsync(*terms.Dialog, nullptr, [this, owner, terms](bool, DialogPopup* dialog) {
      if (owner) Show(owner.Get(), dialog, terms);
    });
  }
  while (!_response && !IsLevelOver()) co_await NextFrame();
}

void LevelOffer::Withdraw() {
  if (_response) return;
  // Set before Hide, so that the Cancel from HideEvent finds an answer and Answered isn't raised.
  _response = ResponseTypes::Cancel;
  if (_dialog) _dialog->Hide();
}

void LevelOffer::Show(Component* owner, DialogPopup* dialog, const Terms& terms) {
  auto* body = dialog ? dialog->Self()->GetInChildren<SpecialOfferDialog_VideoReward>(true) : nullptr;
  // A background dialog can arrive after the offer was withdrawn. It is destroyed unseen, and
  // Answer then ignores the Failure.
  if (!body || _response) {
    if (dialog) dialog->Destroy();
    return Answer(ResponseTypes::Failure);
  }
  _dialog = dialog;
  body->ResultEvent.Add(owner, [this](ResponseTypes response) { Answer(response); });
  // Closing counts as a refusal unless a result came first.
  dialog->HideEvent.Add(owner, [this] { Answer(ResponseTypes::Cancel); });
  body->WorldObjectPointer->UseWorldTarget = true;
  body->SetPointerTarget(terms.PointsAt.Get());
  if (terms.IsFree) body->SetFree();
  else body->SetRewarded(terms.Placement);
  HidePauseButtonUnder(*dialog);
  dialog->Show();
}

void LevelOffer::Answer(ResponseTypes response) {
  if (_response) return;
  _response = response;
  Answered.Raise(response);
}
