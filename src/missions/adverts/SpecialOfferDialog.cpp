/*
 * Turns the player's choice in an offer dialog into a reply on its popup and events for listeners,
 * and then hides the popup, unless a failure may keep it open. SendResponse is the one way through
 * which success, failure and cancelling go. The video variant feeds the two endings of a rewarded
 * video into that same way. It also switches between a free button and a video button, which is to
 * be settled before the dialog is shown.
 */
#include "missions/adverts/SpecialOfferDialog.h"

#include "core/screens/DialogPopup.h"
#include "engine/ui/widgets/Button.h"
#include "menus/layout/Followers.h"
#include "menus/widgets/NotificationView.h"
#include "missions/adverts/RewardedVideoController.h"

// --- SpecialOfferDialog ---
void SpecialOfferDialog::OnCreate() { OwnerPopup->ResultEvent.Add(this, &SpecialOfferDialog::OnReply); }

// The int overload casts whatever number it gets, so the range is checked here: 2 or -2 leaves
// before anything is replied or raised.
void SpecialOfferDialog::SendResponse(ResponseTypes response) {
  if (response < ResponseTypes::Cancel || response > ResponseTypes::Success) return;
  // The popup gets its reply before the events are raised, and Hide comes after them, so listeners
  // run before the dialog is told to close.
  OwnerPopup->Reply(int(response));
  (response == ResponseTypes::Success ? SuccessEvent : FailureEvent).Raise();
  ResultEvent.Raise(response);
  // Success and Cancel close the dialog whatever the flag says. With DontHideAfterFail set, a
  // Failure (0) makes both halves of the condition false, and the dialog stays open.
  if (response != ResponseTypes::Failure || !DontHideAfterFail) OwnerPopup->Hide();
  else if (FailureNotification) FailureNotification->Self()->SetActive(false);
}

void SpecialOfferDialog::Describe(Type<SpecialOfferDialog>& type) {
  using Me = SpecialOfferDialog;
  type.Field("OwnerPopup", &Me::OwnerPopup);
  type.Field("TimeView", &Me::TimeView);
  type.Field("CloseButton", &Me::CloseButton);
  type.Field("FailureNotification", &Me::FailureNotification);
  type.Field("SuccessfulNotification", &Me::SuccessfulNotification);
  type.Field("DontHideAfterFail", &Me::DontHideAfterFail);
  type.Field("SuccessEvent", &Me::SuccessEvent);
  type.Field("FailureEvent", &Me::FailureEvent);
  type.Field("ResultEvent", &Me::ResultEvent);
  // SendResponse is overloaded, so the cast is needed to pick the one that takes an int.
  type.Operation("SendResponse", static_cast<void (Me::*)(int)>(&Me::SendResponse));
  type.Operation("SendSuccess", &Me::SendSuccess);
  type.Operation("SendFailure", &Me::SendFailure);
  type.Operation("SendCancel", &Me::SendCancel);
}

// --- SpecialOfferDialog_VideoReward ---
void SpecialOfferDialog_VideoReward::OnCreate() {
  // The base binds OnReply here; without this call SubResponse would stay at -1.
  SpecialOfferDialog::OnCreate();
  // A show ends with one of these two events, so each show gives one response. SendSuccess and
  // SendFailure go through the virtual SendResponse, so an override gets them too.
  _rewardedVideoController->EndVideoComplete.Add(this, &SpecialOfferDialog::SendSuccess);
  _rewardedVideoController->EndVideoFailed.Add(this, &SpecialOfferDialog::SendFailure);
}

// Needs a free button, while SetRewarded can do without one.
void SpecialOfferDialog_VideoReward::SetFree() {
  _freeButton->Self()->SetActive(true);
  _rewardedButton->Self()->SetActive(false);
  _rewardedVideoController->Self()->SetActive(false);
}

void SpecialOfferDialog_VideoReward::SetRewarded(std::string_view placement) {
  if (_freeButton) _freeButton->Self()->SetActive(false);
  _rewardedButton->Self()->SetActive(true);
  // Set before the object is switched on, so that whatever runs on enabling already finds the new
  // placement.
  _rewardedVideoController->Placement = placement;
  _rewardedVideoController->Self()->SetActive(true);
}

void SpecialOfferDialog_VideoReward::SetPointerTarget(Object* target) { WorldObjectPointer->SetWorldTarget(target); }
void SpecialOfferDialog_VideoReward::DisablePointer() { WorldObjectPointer->Self()->SetActive(false); }

// Falls back to the video button both when there is no free button and when that one is switched
// off.
engine::Button* SpecialOfferDialog_VideoReward::AcceptButton() const {
  return (_freeButton && _freeButton->Self()->ActiveSelf() ? _freeButton : _rewardedButton).Get();
}

void SpecialOfferDialog_VideoReward::Describe(Type<SpecialOfferDialog_VideoReward>& type) {
  using Me = SpecialOfferDialog_VideoReward;
  type.Base<SpecialOfferDialog>();
  type.Field("_rewardedVideoController", &Me::_rewardedVideoController);
  type.Field("_rewardedButton", &Me::_rewardedButton);
  type.Field("_freeButton", &Me::_freeButton);
  type.Field("WorldObjectPointer", &Me::WorldObjectPointer);
  type.Operation("SetFree", &Me::SetFree);
  type.Operation("SetRewarded", &Me::SetRewarded);
  type.Operation("SetPointerTarget", &Me::SetPointerTarget);
  type.Operation("DisablePointer", &Me::DisablePointer);
  type.Operation("OnFree", &Me::OnFree);
}
