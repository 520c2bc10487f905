/*
 * Animates a panel's height between zero and the size that TryInit measures once. Show and Hide
 * make sure of that size, stop the running routines, and then either jump to the end or start
 * AnimateIE; both ways finish in OnShowed or OnHided, which subclasses can override.
 */
#include "menus/widgets/ShowableView.h"

#include "engine/ui/RectTransform.h"

using engine::RectTransform;

void ShowableView::Describe(Type<ShowableView>& type) {
  type.Field("AnimSpeed", &ShowableView::AnimSpeed);
  type.Operation("Show", &ShowableView::Show);
  type.Operation("Hide", &ShowableView::Hide);
}

void ShowableView::TryInit() {
  if (!std::exchange(_isInited, true)) OnInit();
}

void ShowableView::OnInit() { _fullSize = RectTransform::Of(Self())->Rect().Size(); }

void ShowableView::Show(bool immediate) {
  TryInit();
  StopAllRoutines();
  immediate ? OnShowed() : OnAnimatedShow();
}

void ShowableView::Hide(bool immediate) {
  TryInit();
  StopAllRoutines();
  immediate ? OnHided() : OnAnimatedHide();
}

void ShowableView::Open(float part) {
  RectTransform* rect = RectTransform::Of(Self());
  rect->SetWidth(_fullSize.x);
  rect->SetHeight(_fullSize.y * part);
}

void ShowableView::Animate(bool show) { StartRoutine(AnimateIE(show)); }

Routine ShowableView::AnimateIE(bool show) {
  const float target = show ? 1 : 0;
  // Begins at the present height, so a change of direction goes on from there: 150 of 200 starts
  // at 0.75 and, at a speed of 4, closes in about 0.19 seconds.
  for (float open = engine::InverseLerp(0, _fullSize.y, RectTransform::Of(Self())->Height()); open != target;) {
    open = engine::MoveTowards(open, target, Clock::GameStep() * AnimSpeed);
    Open(open);
    co_await NextFrame();
  }
  show ? OnShowed() : OnHided();
}
