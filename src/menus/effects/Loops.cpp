/*
 * Three endless animations. The ring and the basket are routines, started on enabling and stopped
 * on disabling, while the arrow counts its own time in OnFrame and goes on from there when it is
 * enabled again.
 */
#include "menus/effects/Loops.h"

#include "engine/ui/Image.h"
#include "menus/widgets/CanvasGroupFader.h"

void LoaderView::Describe(Type<LoaderView>& type) {
  type.Field("Speed", &LoaderView::Speed);
  type.Field("Loader", &LoaderView::Loader);
}

void LoaderView::Show(float fill, float degrees) {
  // The last step of a pass may overshoot, to 1.02 or -0.02 say, so the fill is clamped.
  Loader->FillAmount = engine::Clamp01(fill);
  Loader->Self()->SetLocalAngles({0, 0, degrees * fill});
}

// Fills in one direction and empties in the other, each in 1 / Speed seconds, 1.25 at 0.8. The
// angles at the change, -360 and 720, are both whole turns, so the ring doesn't jump there.
Routine LoaderView::LoadIE() {
  for (;;) {
    Loader->Clockwise = true;
    for (float fill = 0; fill < 1;) {
      Show(fill += Clock::GameStep() * Speed, -360);
      co_await NextFrame();
    }
    Loader->Clockwise = false;
    for (float fill = 1; fill > 0;) {
      Show(fill -= Clock::GameStep() * Speed, 720);
      co_await NextFrame();
    }
  }
}

void TutorialArrow::Describe(Type<TutorialArrow>& type) {
  type.Field("Arrow", &TutorialArrow::Arrow);
  type.Field("Point1", &TutorialArrow::Point1);
  type.Field("Point2", &TutorialArrow::Point2);
  type.Field("MoveCurve", &TutorialArrow::MoveCurve);
  type.Field("MoveSpeed", &TutorialArrow::MoveSpeed);
}

void TutorialArrow::OnFrame() {
  // Both points are read each frame, so the arrow follows them if they move.
  Arrow->SetPosition(engine::Lerp(Point1->Position(), Point2->Position(), MoveCurve.Evaluate(_t)));
  _t += Clock::GameStep() * MoveSpeed;
  if (_t > 1) _t = 0;
}

void ShoppingBasketAnim::Describe(Type<ShoppingBasketAnim>& type) {
  type.Field("Item", &ShoppingBasketAnim::Item);
  type.Field("StartPos", &ShoppingBasketAnim::StartPos);
  type.Field("EndPos", &ShoppingBasketAnim::EndPos);
  type.Field("FallTime", &ShoppingBasketAnim::FallTime);
}

void ShoppingBasketAnim::Place(float fallen) {
  Item->SetAnchoredPosition(engine::Lerp(StartPos->AnchoredPosition(), EndPos->AnchoredPosition(), fallen));
  Item->Self()->SetLocalAngles({0, 0, -360 * fallen});
}

Routine ShoppingBasketAnim::FallIE() {
  Item->Self()->SetActive(false);
  for (;;) {
    // The item goes back to the start while it is off, so nobody sees it jump there from the
    // basket.
    Place(0);
    Item->Self()->SetActive(true);
    co_await Seconds(0.5f);
    for (float fallen = 0; fallen < 1;) {
      Place(fallen = engine::Advance(fallen, Clock::GameStep(), FallTime));
      co_await NextFrame();
    }
    Item->Self()->SetActive(false);
    if (auto* fader = Item->Get<CanvasGroupFader>()) fader->Hide();
    co_await NextFrame();
  }
}
