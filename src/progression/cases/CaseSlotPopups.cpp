/*
 * Drives the dialogs for a case that is blocked by another one, can be started, or is being
 * unlocked. Each fills its views from the case's kind and sends its clicks on to the controller or
 * the manager, which change the slot. The case can change while a dialog is open, so the click
 * handlers that start, buy or shorten a wait look at its state again first. Purchases share
 * TryUnlockNow, which charges before it unlocks.
 */
#include "progression/cases/CaseSlotPopups.h"

#include "core/time/TimeManager.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "menus/results/RewardsBlockView.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/cases/CaseStorageController.h"
#include "shop/pages/Till.h"

void CaseSlotPopup::Describe(Type<CaseSlotPopup>& type) {
  type.Base<CasePopup>();
  type.Field("CaseNameView", &CaseSlotPopup::CaseNameView);
  type.Field("CaseIconView", &CaseSlotPopup::CaseIconView);
}

void CaseSlotPopup::ShowCase() {
  CaseNameView->SetText(Kind().GetName());
  CaseNameView->Color = Kind().GetRarityColor();
  CaseIconView->Sprite = Kind().Icon;
  ShowPossibleRewards();
}

bool CaseSlotPopup::TryUnlockNow() {
  // The wait may have ended since the dialog opened, and then nothing is charged. A free slot has
  // to be turned away here, as Kind would throw on it.
  if (!GetCaseData() || GetCaseData()->State == CaseData::States::Unlocked) return false;
  const GamePurchases::PriceItem price = Kind().OpenNowPrice;
  // The charge comes before the unlock, so a refused one leaves the case as it was.
  if (!Till::TryCharge(price, Kind().Key, Placement, Till::SpendActions::unlock_now)) return false;
  _controller->UnlockNow(_slotIndex, price.Value);
  return true;
}

void CasePopupBlocked::Describe(Type<CasePopupBlocked>& type) {
  type.Base<CaseSlotPopup>();
  type.Field("OpenTimeView", &CasePopupBlocked::OpenTimeView);
  type.Operation("OnClick", &CasePopupBlocked::OnClick);
}

void CasePopupBlocked::OnInit() {
  if (!GetCaseData()) return;
  OpenTimeView->SetText(TimeUtils::SecondsToStringTime(Kind().UnlockTime));
  ShowCase();
}

void CasePopupBlocked::OnClick() {
  _controller->HiglightUnlockingView();
  HidePopup();
}

void CasePopupStartOpening::Describe(Type<CasePopupStartOpening>& type) {
  type.Base<CaseSlotPopup>();
  type.Field("OpenTimeView", &CasePopupStartOpening::OpenTimeView);
  type.Field("OpenTime2View", &CasePopupStartOpening::OpenTime2View);
  type.Field("OpenNowPriceView", &CasePopupStartOpening::OpenNowPriceView);
  type.Field("UnlockButton", &CasePopupStartOpening::UnlockButton);
  type.Field("OfflineMark", &CasePopupStartOpening::OfflineMark);
  type.Operation("StartOpenClick", &CasePopupStartOpening::StartOpenClick);
  type.Operation("OpenNowClick", &CasePopupStartOpening::OpenNowClick);
}

void CasePopupStartOpening::OnInit() {
  if (!GetCaseData()) return OpenTimeView->SetText("Empty slot");
  OpenTimeView->SetText(TimeUtils::SecondsToStringTime(Kind().UnlockTime));
  OpenTime2View->SetText(OpenTimeView->Value);
  OpenNowPriceView->SetNumber(Kind().OpenNowPrice.Value);
  RewardsBlock->Self()->SetActive(true);
  ShowCase();
}

void CasePopupStartOpening::OnFrame() {
  // The slot may be free by now, and Kind throws without a case.
  if (!GetCaseData()) return;
  UnlockButton->Interactable = Kind().OfflineCase;
  OfflineMark->SetActive(!Kind().OfflineCase);
}

void CasePopupStartOpening::StartOpenClick() {
  // A second finger may just have bought it open.
  if (GetCaseData() && GetCaseData()->State == CaseData::States::Locked)
    _controller->GetManager->StartUnlock(_slotIndex);
  HidePopup();
}

void CasePopupStartOpening::OpenNowClick() {
  // The unlock has already refreshed the slot's view through the manager's update event, so the
  // highlight falls on the unlocked look. The locked look has none.
  if (TryUnlockNow()) _controller->HiglightSlotView(_slotIndex);
  HidePopup();
}

void CasePopupUnlocking::Describe(Type<CasePopupUnlocking>& type) {
  type.Base<CaseSlotPopup>();
  type.Field("OpenNowPriceView", &CasePopupUnlocking::OpenNowPriceView);
  type.Field("OpenProgressTimeView", &CasePopupUnlocking::OpenProgressTimeView);
  type.Field("OpenProgressView", &CasePopupUnlocking::OpenProgressView);
  type.Field("RewardTimeMinutesShift", &CasePopupUnlocking::RewardTimeMinutesShift);
  type.Operation("OpenNowClick", &CasePopupUnlocking::OpenNowClick);
  type.Operation("StartVideo", &CasePopupUnlocking::StartVideo);
}

void CasePopupUnlocking::OnInit() {
  // The event tells only of later changes, so the first filling is done by hand below.
  _controller->UpdateEvent.Add(this, &CasePopupUnlocking::OnUpdate);
  OnUpdate();
}

void CasePopupUnlocking::OnUpdate() {
  // A purchase made in this dialog ends up here as well: the unlock raises the update, the case is
  // no longer Unlocking, and the dialog closes.
  if (!IsUnlocking()) return HidePopup();
  OpenNowPriceView->SetNumber(Kind().OpenNowPrice.Value);
  ShowCase();
}

void CasePopupUnlocking::OnFrame() {
  if (!IsUnlocking()) return HidePopup();  // its time may have run out while the dialog was built
  const auto countdown = _controller->GetManager->GetCountdown(*GetCaseData());
  // Progress can leave the range 0 to 1, so it is clamped for the bar. Without a countdown the
  // case's clock isn't known, and the bar stays empty.
  OpenProgressView->FillAmount = countdown ? engine::Clamp01(countdown->Progress) : 0;
  OpenProgressTimeView->SetText(countdown ? TimeUtils::SecondsToStringTime(countdown->SecondsLeft) : "OFFLINE");
}

void CasePopupUnlocking::OpenNowClick() {
  // Only a refusal has to close the dialog here, because a purchase closes it through OnUpdate.
  if (!TryUnlockNow()) HidePopup();
}

void CasePopupUnlocking::StartVideo() {
  // Slot and seconds are captured by value and the dialog isn't captured at all, as it may be gone
  // when the reward comes. The default 30 minutes give 1800 seconds.
  Get<RewardedVideoController>()->ShowFor([slot = _slotIndex, seconds = int64_t(RewardTimeMinutesShift) * 60] {
    if (auto* manager = Scenes::FindFirst<CasesManager>()) return OnRewarded(*manager, slot, seconds);
    Object* away = Object::Create("Cases");  // he has left the menu, and its manager
    // ShiftTime saves the slots, so the shorter wait outlives this temporary manager.
    OnRewarded(*away->Add<CasesManager>(), slot, seconds);
    Object::Destroy(away);
  });
}

void CasePopupUnlocking::OnRewarded(CasesManager& manager, int slot, int64_t seconds) {
  const CaseData* item = manager.GetFromSlot(slot);
  // The case may have been unlocked or taken out while the video ran, and ShiftTime throws on a
  // free slot.
  if (item && item->IsUnlocking()) manager.ShiftTime(slot, seconds);
}
