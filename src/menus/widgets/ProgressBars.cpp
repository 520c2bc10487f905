/*
 * Lays out two kinds of bar. The setters of ProgressView only store numbers, which its frame
 * update clamps and turns into a position and a width; LoadbarUI writes to its views at once.
 */
#include "menus/widgets/ProgressBars.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

void ProgressView::Describe(Type<ProgressView>& type) {
  type.Field("Content", &ProgressView::Content);
  type.Field("Bar", &ProgressView::Bar);
  type.Field("LeftSideOffset", &ProgressView::LeftSideOffset);
  type.Field("RightSideOffset", &ProgressView::RightSideOffset);
  type.Field("LeftValue", &ProgressView::LeftValue);
  type.Field("RightValue", &ProgressView::RightValue);
  type.Field("Min", &ProgressView::Min);
  type.Field("Max", &ProgressView::Max);
  type.Operation("SetRange", &ProgressView::SetRange);
  type.Operation("SetLeftValue", &ProgressView::SetLeftValue);
  type.Operation("SetValue", &ProgressView::SetValue);
}

void ProgressView::OnFrame() {
  LeftValue = std::max(std::min(LeftValue, Max), Min);
  RightValue = std::max(std::min(RightValue, Max), Min);
  float usable = Content->Width() - LeftSideOffset - RightSideOffset;
  // With a track of 220, offsets of 10 and a range from 0 to 1, values of 0.25 and 0.75 put the
  // left edge at 50 of 200 usable units and make the bar 150 - 50 = 100 wide.
  float left = engine::InverseLerp(Min, Max, LeftValue) * usable;
  // With the pivot at its left edge, the bar grows only to the right of the position set next.
  Bar->SetPivot({0, Bar->Pivot().y});
  Bar->SetAnchoredPosition({left + LeftSideOffset, Bar->AnchoredPosition().y});
  Bar->SetWidth(engine::InverseLerp(Min, Max, RightValue) * usable - left);
}

void LoadbarUI::Describe(Type<LoadbarUI>& type) {
  type.Field("ProgressView", &LoadbarUI::ProgressView);
  type.Field("ProgressSFIView", &LoadbarUI::ProgressSFIView);
  type.Field("PercentsView", &LoadbarUI::PercentsView);
  type.Operation("SetValue", &LoadbarUI::SetValue);
}

void LoadbarUI::SetValue(float value) {
  _value = value;
  if (ProgressView) ProgressView->FillAmount = value;
  if (ProgressSFIView) ProgressSFIView->FillAmount = value;
  if (PercentsView) PercentsView->SetText(format("{}%", engine::RoundToInt(std::ceil(value * 100))));
}
