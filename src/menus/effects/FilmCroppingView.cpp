/*
 * Slides two bars in and out by their height. Show and Hide set the goal, and OnFrame moves
 * _showValue towards it from wherever it stands, so turning round midway makes no jump.
 */
#include "menus/effects/FilmCroppingView.h"

#include "engine/ui/RectTransform.h"

void FilmCroppingView::Describe(Type<FilmCroppingView>& type) {
  type.Field("UpSide", &FilmCroppingView::UpSide);
  type.Field("DownSide", &FilmCroppingView::DownSide);
  type.Field("ShowSize", &FilmCroppingView::ShowSize);
  type.Field("ShowTime", &FilmCroppingView::ShowTime);
  type.Operation("Show", &FilmCroppingView::Show);
  type.Operation("Hide", &FilmCroppingView::Hide);
}

void FilmCroppingView::HeadFor(bool shown) {
  _isShowing = shown;
  if (!EnabledAndActive()) Apply(shown);
}

void FilmCroppingView::OnFrame() {
  Apply(engine::MoveTowards(_showValue, _isShowing, engine::Advance(0, Clock::GameStep(), ShowTime)));
}

// The value is the share of ShowSize: 0.4 of 250 makes each bar 100 high.
void FilmCroppingView::Apply(float value) {
  _showValue = value;
  UpSide->SetHeight(value * ShowSize);
  DownSide->SetHeight(value * ShowSize);
}
