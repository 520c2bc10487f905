/*
 * Shows a toast, vibrates with it and locks the screen around it. The toast goes through hidden,
 * showing, visible and hiding; RestartShow and Hide start its routine in one shared slot, and Stop
 * clears that slot and closes the toast. Both directions use TweenIE, which feeds a setter frame
 * by frame. The vibration listens to the toast's StartEvent, and the lock screen leaves its fading
 * to a CanvasGroupFader, whose HideEndEvent may destroy it.
 */
#include "menus/widgets/NotificationView.h"

#include "core/audio/GlobalAudio.h"
#include "core/device/VibrationController.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "menus/widgets/CanvasGroupFader.h"

// --- NotificationView ---
void NotificationView::OnCreate() {
  // Measured before Reset, which sets the width to 0; afterwards the open width could no longer be
  // read.
  _markFrameSize = Frame->Width();
  _isInitialized = true;
  Reset();
}

void NotificationView::OnEnable() {
  Stop();
  // The flag is cleared as it is read, so a waiting Show counts for one enabling; later ones
  // depend on ShowOnEnable again.
  if (std::exchange(_showAfterEnable, false) || ShowOnEnable) RestartShow();
}

void NotificationView::OnDisable() {
  Stop();
  _showAfterEnable = false;
  if (!Self()->Active()) Self()->SetActive(false);  // it must not come back with its parent
}

void NotificationView::Show() {
  if (EnabledAndActive()) return RestartShow();
  // Set before the calls below, since enabling leads to OnEnable, which reads it and starts the
  // show.
  _showAfterEnable = true;
  SetEnabled(true);
  Self()->SetActive(true);
}

void NotificationView::Hide() {
  if (!Self()->Active() || _state == State::Hidden) return HideImmediate();
  _changeViewStateCor.Start(this, HideIE());
}

void NotificationView::HideImmediate() {
  // Also drops a Show that is still waiting for the object to be enabled.
  _showAfterEnable = false;
  Stop();
  Self()->SetActive(false);
}

void NotificationView::RestartShow() {
  Stop();
  _state = State::Showing;
  _changeViewStateCor.Start(this, ShowIE());
  StartEvent.Raise();
}

void NotificationView::Stop() {
  _changeViewStateCor.Stop();
  Reset();
  _state = State::Hidden;
}

void NotificationView::Reset() {
  // Until OnCreate has measured the frame, its width must stay untouched.
  if (!_isInitialized || !Frame || !MarkView || !_canvasGroup) return;  // its parts may have gone before it
  SetOpen(0);
  SetMark(0);
}

float NotificationView::Open() const {
  const float alpha = _canvasGroup->Alpha;
  // Takes the larger of the opacity and the share of the width: a frame at 64 of 128 with an
  // opacity of 0.3 counts as 0.5. Without a measured width the opacity alone decides.
  return _markFrameSize > 0 ? engine::Clamp01(std::max(alpha, Frame->Width() / _markFrameSize)) : alpha;
}

void NotificationView::SetOpen(float value) {
  Frame->SetWidth(value * _markFrameSize);
  _canvasGroup->Alpha = value;
}

void NotificationView::SetMark(float fill) { MarkView->FillAmount = fill; }

Routine NotificationView::ShowIE() {
  if (NotificationClip && GlobalAudio::Instance) GlobalAudio::Instance->System->PlayOneShot(NotificationClip);
  co_await TweenIE(&NotificationView::SetOpen, Open(), 1, ShowTime);
  co_await TweenIE(&NotificationView::SetMark, MarkView->FillAmount, 1, MarkTime);
  _state = State::Visible;
  if (!AutoHide) co_return;
  if (StayDelay > 0) co_await Seconds(StayDelay);
  co_await HideIE();
}

Routine NotificationView::HideIE() {
  _state = State::Hiding;
  co_await TweenIE(&NotificationView::SetMark, MarkView->FillAmount, 0, MarkTime);
  co_await TweenIE(&NotificationView::SetOpen, Open(), 0, HideTime);
  Stop();
  EndEvent.Raise();
  if (_state == State::Hidden) Self()->SetActive(false);  // a listener may have shown it again
}

Routine NotificationView::TweenIE(void (NotificationView::*set)(float), float start, float target, float duration) {
  // With a duration of 0 the loop is skipped, and with it the division, and the target is set at
  // once.
  for (float elapsed = 0; elapsed < duration; co_await NextFrame()) {
    elapsed += Clock::GameStep();
    (this->*set)(start + (target - start) * engine::Clamp01(elapsed / duration));
  }
  (this->*set)(target);
}

void NotificationView::Describe(Type<NotificationView>& type) {
  using Me = NotificationView;
  type.Field("MarkView", &Me::MarkView);
  type.Field("Frame", &Me::Frame);
  type.Field("_canvasGroup", &Me::_canvasGroup);
  type.Field("ShowOnEnable", &Me::ShowOnEnable);
  type.Field("AutoHide", &Me::AutoHide);
  type.Field("ShowTime", &Me::ShowTime);
  type.Field("MarkTime", &Me::MarkTime);
  type.Field("StayDelay", &Me::StayDelay);
  type.Field("HideTime", &Me::HideTime);
  type.Field("NotificationClip", &Me::NotificationClip);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("EndEvent", &Me::EndEvent);
  type.Operation("Show", &Me::Show);
  type.Operation("Hide", &Me::Hide);
  type.Operation("HideImmediate", &Me::HideImmediate);
}

// --- ToastVibrationEffect ---
void ToastVibrationEffect::OnCreate() { _notificationView->StartEvent.Add(this, &ToastVibrationEffect::Vibrate); }

void ToastVibrationEffect::Vibrate() {
  if (!AppContext::Instance) return;
  VibrationController& vibration = *AppContext::Instance->GameConfigModule->Vibration;
  if (_isSuccess) vibration.Success();
  else vibration.Fail();
}

void ToastVibrationEffect::Describe(Type<ToastVibrationEffect>& type) {
  type.Field("_notificationView", &ToastVibrationEffect::_notificationView);
}

// --- WaitingLockScreen ---
void WaitingLockScreen::OnCreate() {
  // Both toasts stay off until HideSuccess or HideFail calls Show on one of them, which switches
  // its object on.
  SuccessView->Self()->SetActive(false);
  FailView->Self()->SetActive(false);
}

void WaitingLockScreen::Show() { Fader().Show(); }
void WaitingLockScreen::Hide() { Fader().Hide(); }

// Finds the fader on first use and subscribes to its end event in the same step, so the listener
// is added once and Show does not depend on OnCreate having run.
CanvasGroupFader& WaitingLockScreen::Fader() {
  if (!_fader) {
    _fader = Get<CanvasGroupFader>();
    _fader->HideEndEvent.Add(this, &WaitingLockScreen::OnHidden);
  }
  return *_fader;
}

void WaitingLockScreen::OnHidden() {
  // Otherwise the screen stays and can be shown again.
  if (DestroyAfterHide) Object::Destroy(Self());
}

void WaitingLockScreen::Describe(Type<WaitingLockScreen>& type) {
  using Me = WaitingLockScreen;
  type.Field("DestroyAfterHide", &Me::DestroyAfterHide);
  type.Field("SuccessView", &Me::SuccessView);
  type.Field("FailView", &Me::FailView);
  type.Operation("Show", &Me::Show);
  type.Operation("HideSuccess", &Me::HideSuccess);
  type.Operation("HideFail", &Me::HideFail);
  type.Operation("Hide", &Me::Hide);
}
