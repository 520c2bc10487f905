/*
 * Leads a map point through two phases: while its mission is incomplete it counts finished levels,
 * and afterwards it stands for the offer with its OfferKey. Init must come before UpdateState,
 * which takes visibility, touch and text from IsAvailable and CanPlay.
 */
#include "menus/map/OfferLevelMapPoint.h"

#include "core/control/ICondition.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "missions/campaign/LocationsService.h"
#include "progression/offers/OfferController.h"

void OfferLevelMapPoint::Describe(Type<OfferLevelMapPoint>& type) {
  type.Base<LevelMapPoint>();
  type.Field("OfferKey", &OfferLevelMapPoint::OfferKey);
  type.Field("ConditionActivator", &OfferLevelMapPoint::ConditionActivator);
}

void OfferLevelMapPoint::Init(LocationSO* location, MissionSO* mission) {
  Location = location;
  Mission = mission;
  _conditionActivator = dynamic_cast<ICondition*>(ConditionActivator.Get());
  _canvasGroup = Get<engine::CanvasGroup>();
  FindOffer();
  _inited = true;
  // Fixed until the next Init, which LocationView::Show runs, so a point completed since then
  // stops being selectable there.
  CanSelect = CanPlay();
  UpdateState();
}

void OfferLevelMapPoint::FindOffer() {
  if (OfferKey.empty()) return Log::Error("OfferKey is null", this);
  for (OfferController* offer : Scenes::FindAll<OfferController>(true)) {
    if (offer->OfferKey != OfferKey) continue;
    _offer = offer;
    _offerTimed = offer->Get<OfferController_Timed>();
    return;
  }
  Log::Error(format("OfferController {} not found", OfferKey), this);
}

bool OfferLevelMapPoint::IsAvailable() const {
  // Once the mission is complete only the offer counts, and a point whose offer wasn't found stays
  // hidden.
  if (IsComplete()) return _offer && _offer->IsAvailable();
  return !_conditionActivator || _conditionActivator->IsComplete();
}

void OfferLevelMapPoint::UpdateState() {
  if (!_inited) return Log::Error("Point not init", this);
  const bool available = IsAvailable();
  _canvasGroup->Alpha = available ? 1 : 0;
  _canvasGroup->Interactable = _canvasGroup->BlocksTouches = available;
  if (available) {
    Active->SetActive(true);
    Locked->SetActive(false);
  }
  if (CanPlay())
    ProgressTextView->SetText(
        format("{}/{}", LocationsService::GetCompletedLevelCount(Mission.Get()), Mission->Levels.size()));
  else if (available) ProgressTextView->SetText(_offerTimed ? _offerTimed->GetTimeLeftString() : "");
}

void OfferLevelMapPoint::OnFrame() {
  // A timed offer needs this each frame, for its countdown and to vanish when it is no longer
  // available.
  if (_offerTimed) UpdateState();
}

void OfferLevelMapPoint::OnClick() {
  // IsAvailable on a complete mission implies that _offer is set.
  if (IsComplete() && IsAvailable()) _offer->ShowOffer("user_click");
}
