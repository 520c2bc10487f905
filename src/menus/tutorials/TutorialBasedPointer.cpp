/*
 * Lays a pointer button and a darkening frame over controls, each with a target of its own that
 * OnLateFrame follows. A tap runs the button's listeners: OnPointerTapped notes it in _clicked and
 * puts the pointer away, then the tutorial's own callback comes. A routine can wait for the same
 * tap with WaitForPointerClick, which uses the note up.
 */
#include "menus/tutorials/TutorialBasedPointer.h"

#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"

using engine::RectTransform;

namespace {

// Copies neither scale nor pivot, so the two match exactly only where these agree.
void Cover(RectTransform& area, const RectTransform& target) {
  area.SetWidth(target.Width());
  area.SetHeight(target.Height());
  area.Self()->SetPosition(target.Self()->Position());
}

}  // namespace

void TutorialPointer::Describe(Type<TutorialPointer>& type) {
  type.Field("State", &TutorialPointer::State);
  type.Field("GetButton", &TutorialPointer::GetButton);
  type.Operation("Ready", &TutorialPointer::Ready);
  type.Operation("Wait", &TutorialPointer::Wait);
}

void TutorialBasedPointer::ShowPointer(RectTransform* target, std::function<void()> onClick) {
  _pointerTarget = target;
  // A tap on an earlier pointer must not end the wait for this one.
  _clicked = false;
  SceneEvent<>& click = Pointer->GetButton->Click;
  // Drops the callback of the previous ShowPointer, and with it whatever else was listening to
  // this button.
  click.Clear();
  click.Add(this, &TutorialBasedPointer::OnPointerTapped);
  if (onClick) click.Add(this, std::move(onClick));
  Pointer->Self()->SetActive(true);
  Pointer->Ready();
}

void TutorialBasedPointer::OnPointerTapped() {
  _clicked = true;
  PutPointerAway();
}

void TutorialBasedPointer::HidePointer() {
  // The callback given to ShowPointer will not run now, and a routine that is waiting for the tap
  // goes on waiting.
  Pointer->GetButton->Click.Clear();
  PutPointerAway();
  _clicked = false;
}

void TutorialBasedPointer::PutPointerAway() {
  Pointer->Wait();
  Pointer->Self()->SetActive(false);
  _pointerTarget = nullptr;
}

// A tap made before the wait began ends it at once. If the callback shows the pointer again, the
// note is cleared, and the wait lasts until the next tap.
Routine TutorialBasedPointer::WaitForPointerClick() {
  while (!_clicked) co_await NextFrame();
  _clicked = false;
}

void TutorialBasedPointer::ShowCutout(RectTransform* target, bool immediate) {
  // With a null target the frame is switched on but stays clear, since OnLateFrame fades it in
  // only for a target.
  _cutoutTarget = target;
  CutoutFrame->Self()->SetActive(true);
  SetCutoutAlpha(0);
  if (immediate && target) Cover(*CutoutFrame, *target);
}

void TutorialBasedPointer::HideCutout() {
  CutoutFrame->Self()->SetActive(false);
  SetCutoutAlpha(0);
  _cutoutTarget = nullptr;
}

void TutorialBasedPointer::SetCutoutAlpha(float alpha) {
  _cutoutAlpha = alpha;
  // A CutoutImage multiplies this by its Strength, so at 1 its tint has an opacity of 0.6 by
  // default.
  if (auto* image = CutoutFrame->Get<engine::Image>()) image->Color = Color::Black.WithAlpha(alpha);
}

void TutorialBasedPointer::OnLateFrame() {
  if (_pointerTarget && Pointer->Self()->ActiveSelf()) Cover(*RectTransform::Of(Pointer->Self()), *_pointerTarget);
  if (!_cutoutTarget || !CutoutFrame->Self()->ActiveSelf()) return;
  Cover(*CutoutFrame, *_cutoutTarget);
  // An even fade: with 0.25 seconds and a step of 0.05 the opacity grows by 0.2 a frame and is
  // full after five. The floor avoids a division by zero.
  SetCutoutAlpha(engine::MoveTowards(_cutoutAlpha, 1, Clock::GameStep() / std::max(CutoutFrameFadeTime, 0.0001f)));
}

void TutorialBasedPointer::Describe(Type<TutorialBasedPointer>& type) {
  type.Field("Pointer", &TutorialBasedPointer::Pointer);
  type.Field("CutoutFrame", &TutorialBasedPointer::CutoutFrame);
  type.Field("CutoutFrameFadeTime", &TutorialBasedPointer::CutoutFrameFadeTime);
  type.Operation("HidePointer", &TutorialBasedPointer::HidePointer);
  type.Operation("HideCutout", &TutorialBasedPointer::HideCutout);
}
