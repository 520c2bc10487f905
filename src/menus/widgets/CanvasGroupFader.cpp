/*
 * Drives the opacity of a canvas group with one routine at a time. The Show and Hide calls come
 * together in Fade, which starts that routine if the object is active and otherwise goes straight
 * to the end state; the forced calls skip the routine. HeadFor sets the direction and the touch
 * blocking, SetAlpha the opacity, and Land does both. When the object is disabled, a fade under
 * way is stopped and finished on the spot.
 */
#include "menus/widgets/CanvasGroupFader.h"

#include "engine/ui/Canvas.h"

void CanvasGroupFader::Describe(Type<CanvasGroupFader>& type) {
  type.Field("Target", &CanvasGroupFader::Target);
  type.Field("FadeTime", &CanvasGroupFader::FadeTime);
  type.Field("InteractiveControl", &CanvasGroupFader::InteractiveControl);
  type.Field("ObjectActiveControl", &CanvasGroupFader::ObjectActiveControl);
  type.Field("UseInitShowedState", &CanvasGroupFader::UseInitShowedState);
  type.Field("InitShowedState", &CanvasGroupFader::InitShowedState);
  type.Field("ShowOnAwake", &CanvasGroupFader::ShowOnAwake);
  type.Field("ShowOnEnable", &CanvasGroupFader::ShowOnEnable);
  type.Field("InvokeWhenNotActive", &CanvasGroupFader::InvokeWhenNotActive);
  type.Field("ShowEndEvent", &CanvasGroupFader::ShowEndEvent);
  type.Field("HideEndEvent", &CanvasGroupFader::HideEndEvent);
  // The casts pick one overload each, since these names also exist with a time.
  type.Operation("Show", static_cast<void (CanvasGroupFader::*)()>(&CanvasGroupFader::Show));
  type.Operation("Hide", static_cast<void (CanvasGroupFader::*)()>(&CanvasGroupFader::Hide));
  type.Operation("ShowDelay", static_cast<void (CanvasGroupFader::*)(float)>(&CanvasGroupFader::ShowDelay));
  type.Operation("HideDelay", static_cast<void (CanvasGroupFader::*)(float)>(&CanvasGroupFader::HideDelay));
  type.Operation("ShowForce", &CanvasGroupFader::ShowForce);
  type.Operation("HideForce", &CanvasGroupFader::HideForce);
  type.Operation("SetAlpha", &CanvasGroupFader::SetAlpha);
}

void CanvasGroupFader::SetAlpha(float value) {
  Target->Alpha = value;
  if (InteractiveControl) Target->Interactable = value == 1;
}

void CanvasGroupFader::OnCreate() {
  // A Show or Hide that came before creation wins over the initial state. A group that is to fade
  // in by itself starts hidden, even with InitShowedState set.
  if (UseInitShowedState && !_told) Land(InitShowedState && !ShowOnAwake && !ShowOnEnable);
  if (ShowOnAwake) Show();
}

void CanvasGroupFader::OnEnable() {
  if (ShowOnEnable) Show();
}

void CanvasGroupFader::OnDisable() {
  StopRoutine(_fade);
  if (_told) Land(IsShowed);  // in the middle of a fade
}

void CanvasGroupFader::HeadFor(bool shown) {
  // Read once, before the first write below: after a hide the group's own setting could no longer
  // be told. A group authored not to block touches thus stays that way when shown.
  if (!_takesTouches) _takesTouches = Target->BlocksTouches;
  IsShowed = shown;
  Target->BlocksTouches = shown && *_takesTouches;
}

void CanvasGroupFader::Land(bool shown) {
  HeadFor(shown);
  SetAlpha(shown ? 1 : 0);
}

bool CanvasGroupFader::SetShowed(bool shown) {
  if (IsShowed == shown) return false;
  Fade(shown, FadeTime, 0);
  return true;
}

void CanvasGroupFader::Fade(bool show, float time, float delay) {
  _told = true;
  if (show && ObjectActiveControl) Self()->SetActive(true);
  StopRoutine(_fade);
  if (Self()->Active()) {
    SetAlpha(show ? 0 : 1);
    HeadFor(show);
    _fade = StartRoutine(FadeIE(show, time, delay));
  } else {
    Land(show);
    if (InvokeWhenNotActive) (show ? ShowEndEvent : HideEndEvent).Raise();
  }
}

void CanvasGroupFader::Force(bool show) {
  _told = true;
  StopRoutine(_fade);
  Land(show);
  if (ObjectActiveControl) Self()->SetActive(show);
  (show ? ShowEndEvent : HideEndEvent).Raise();
}

Routine CanvasGroupFader::FadeIE(bool show, float time, float delay) {
  co_await RealSeconds(delay);
  // A time of 0.25 gives a speed of 4, so a frame of 0.05 seconds moves the opacity by 0.2. The
  // lower bound keeps a time of 0 from dividing by zero.
  const float target = show ? 1 : 0, speed = 1 / std::max(time, 0.001f);
  while (Target->Alpha != target) {
    SetAlpha(engine::MoveTowards(Target->Alpha, target, speed * Clock::RealStep()));
    // There is no wait after the last step, so the end event comes in the same frame as the final
    // opacity.
    if (Target->Alpha != target) co_await NextFrame();
  }
  (show ? ShowEndEvent : HideEndEvent).Raise();
  if (!show && !IsShowed && ObjectActiveControl)
    Target->Self()->SetActive(false);  // a listener may have shown it again
}
