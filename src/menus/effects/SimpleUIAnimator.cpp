/*
 * Drives one number, AnimValue, and derives position, rotation, scale and alpha from it. Show and
 * Hide only set the state that OnFrame works from: _playing says whether it moves, _hiding which
 * way, and _delay how long a show still waits. Every change of the value goes through Apply, so
 * the element's look follows at once. Each of Show, Hide and OnEnable may come first, so each
 * begins with TryInit.
 */
#include "menus/effects/SimpleUIAnimator.h"

#include "engine/ui/Canvas.h"

using engine::Lerp;

void SimpleUIAnimator::Describe(Type<SimpleUIAnimator>& type) {
  type.Field("AnimValue", &SimpleUIAnimator::AnimValue);
  type.Field("AnimTime", &SimpleUIAnimator::AnimTime);
  type.Field("PlayType", &SimpleUIAnimator::PlayType);
  type.Field("PlayOnStart", &SimpleUIAnimator::PlayOnStart);
  type.Field("PlayOnEnable", &SimpleUIAnimator::PlayOnEnable);
  type.Field("StartDelay", &SimpleUIAnimator::StartDelay);
  type.Field("HideOnDisable", &SimpleUIAnimator::HideOnDisable);
  type.Field("Pos", &SimpleUIAnimator::Pos);
  type.Field("pos_start", &SimpleUIAnimator::pos_start);
  type.Field("pos_end", &SimpleUIAnimator::pos_end);
  type.Field("pos_curve", &SimpleUIAnimator::pos_curve);
  type.Field("Rot", &SimpleUIAnimator::Rot);
  type.Field("rot_start", &SimpleUIAnimator::rot_start);
  type.Field("rot_end", &SimpleUIAnimator::rot_end);
  type.Field("rot_curve", &SimpleUIAnimator::rot_curve);
  type.Field("Scale", &SimpleUIAnimator::Scale);
  type.Field("scale_start", &SimpleUIAnimator::scale_start);
  type.Field("scale_end", &SimpleUIAnimator::scale_end);
  type.Field("scale_curve", &SimpleUIAnimator::scale_curve);
  type.Field("Alpha", &SimpleUIAnimator::Alpha);
  type.Field("alpha_start", &SimpleUIAnimator::alpha_start);
  type.Field("alpha_end", &SimpleUIAnimator::alpha_end);
  type.Field("alpha_curve", &SimpleUIAnimator::alpha_curve);
  type.Field("_Target", &SimpleUIAnimator::_Target);
  type.Field("_CanvGroup", &SimpleUIAnimator::_CanvGroup);
  type.Field("OnStartShow", &SimpleUIAnimator::OnStartShow);
  type.Field("OnEndShow", &SimpleUIAnimator::OnEndShow);
  type.Field("OnStartHide", &SimpleUIAnimator::OnStartHide);
  type.Field("OnEndHide", &SimpleUIAnimator::OnEndHide);
  type.Operation("Show", &SimpleUIAnimator::Show);
  type.Operation("Hide", &SimpleUIAnimator::Hide);
}

void SimpleUIAnimator::TryInit() {
  if (std::exchange(_inited, true)) return;
  if (!_Target) _Target = engine::RectTransform::Of(Self());
  if (!_CanvGroup) _CanvGroup = Get<engine::CanvasGroup>();
  AnimUpdate();
}

void SimpleUIAnimator::Apply(float value) {
  AnimValue = value;
  AnimUpdate();
}

void SimpleUIAnimator::AnimUpdate() {
  if (!_Target) return;
  // The clamped value is written back, as Showed and the steps below compare it with exactly 0 and
  // 1.
  const float t = AnimValue = engine::Clamp01(AnimValue);
  if (Pos) _Target->SetAnchoredPosition(Lerp(pos_start, pos_end, pos_curve.Evaluate(t)));
  // Only the rotation's curve is clamped; position and scale may shoot past their ends if their
  // curves do.
  if (Rot) _Target->Self()->SetLocalRotation(engine::Nlerp(rot_start, rot_end, engine::Clamp01(rot_curve.Evaluate(t))));
  if (Scale) _Target->Self()->SetLocalScale(Lerp(scale_start, scale_end, scale_curve.Evaluate(t)));
  if (Alpha && _CanvGroup) {
    _CanvGroup->Alpha = Lerp(alpha_start, alpha_end, alpha_curve.Evaluate(t));
    _CanvGroup->BlocksTouches = Showed();
  }
}

void SimpleUIAnimator::Show(float delay) {
  TryInit();
  if (!_Target) return;
  _Target->Self()->SetActive(true);
  _playing = true;
  _hiding = false;
  _direction = 1;
  _delay = std::max(delay, 0.f);
  // With a delay, OnFrame raises this once the delay has run out.
  if (_delay == 0) OnStartShow.Raise();
}

void SimpleUIAnimator::Hide() {
  TryInit();
  if (!_Target) return;
  _delay = 0;
  // An element that is already off gets no frames to fade in, so it is put at 0 at once, without
  // events.
  _playing = _hiding = _Target->Self()->Active();
  if (_playing) OnStartHide.Raise();
  else Apply(0);
}

void SimpleUIAnimator::Replay() {
  Apply(0);
  Show(StartDelay);
}

void SimpleUIAnimator::OnEnable() {
  TryInit();
  if (PlayOnEnable) Replay();
}

void SimpleUIAnimator::OnStart() {
  if (PlayOnStart) Replay();
}

void SimpleUIAnimator::OnDisable() {
  // A run that was cut off doesn't go on at the next enabling; only PlayOnEnable begins a new one.
  _playing = false;
  if (HideOnDisable) Apply(0);
}

void SimpleUIAnimator::OnFrame() {
  if (_playing && _delay > 0) {
    if ((_delay -= Clock::RealStep()) > 0) return;
    OnStartShow.Raise();
  }
  // Read after the event, since a listener of OnStartShow may have disabled this or turned it to
  // hiding.
  if (!_playing || !_Target) return;
  // The share of the way for this frame: 0.1 seconds at an AnimTime of 0.5 give 0.2. An AnimTime
  // of 0 does it all in one step.
  float step = AnimTime > 0 ? Clock::RealStep() / AnimTime : 1;
  _hiding ? StepHiding(step) : StepShowing(step);
}

void SimpleUIAnimator::StepHiding(float step) {
  Apply(AnimValue - step);
  if (AnimValue > 0) return;
  // Cleared before the event, so that a Show called by a listener stays in force.
  _playing = false;
  OnEndHide.Raise();
  if (_hiding && _Target) _Target->Self()->SetActive(false);  // unless a listener has shown it again
}

void SimpleUIAnimator::StepShowing(float step) {
  switch (PlayType) {
    case PlayTypes::Single:
      Apply(AnimValue + step);
      _playing = !Showed();
      if (!_playing) OnEndShow.Raise();
      break;
    // Wraps round: 0.9 and a step of 0.25 give 0.15. Neither this nor PingPong ends by itself, so
    // OnEndShow comes only with Single.
    case PlayTypes::Loop: Apply(engine::Repeat(AnimValue + step, 1)); break;
    case PlayTypes::PingPong:
      Apply(AnimValue + _direction * step);
      // Apply has clamped the value, so the ends are met exactly: 0.9 and a step of 0.2 stop at 1,
      // and the next step leads down to 0.8.
      _direction = AnimValue == 1 ? -1 : AnimValue == 0 ? 1 : _direction;
      break;
  }
}
