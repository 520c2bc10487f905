/*
 * Corrects layouts and scroll positions at moments when the layout alone doesn't. Two of the
 * components wait a frame in a routine before they touch sizes; the scroll resetter acts at once,
 * on enabling or when called.
 */
#include "menus/layout/LayoutFixes.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/ScrollView.h"

Routine RebuildUILayoutsOnEnable::RebuildIE() {
  co_await NextFrame();
  // Rebuilds this element's layout first, then updates the canvases, so the result shows without
  // another frame's delay.
  engine::Ui::ForceRebuildImmediate(engine::RectTransform::Of(Self()));
  engine::Ui::ForceUpdateCanvases();
}

void ScrollRectResetter::Describe(Type<ScrollRectResetter>& type) {
  type.Field("ScrollRectView", &ScrollRectResetter::ScrollRectView);
  type.Field("ResetVertical", &ScrollRectResetter::ResetVertical);
  type.Field("VerticalValue", &ScrollRectResetter::VerticalValue);
  type.Field("ResetHorizontal", &ScrollRectResetter::ResetHorizontal);
  type.Field("HorizontalValue", &ScrollRectResetter::HorizontalValue);
  type.Field("ResetOnEnable", &ScrollRectResetter::ResetOnEnable);
  type.Operation("ResetManual", &ScrollRectResetter::ResetManual);
}

void ScrollRectResetter::OnEnable() {
  if (ResetOnEnable) ResetManual();
}

void ScrollRectResetter::ResetManual() {
  if (!ScrollRectView) return;
  // Each axis has its own switch; one that is off keeps the player's scroll position.
  if (ResetVertical) ScrollRectView->SetVerticalNormalizedPosition(VerticalValue);
  if (ResetHorizontal) ScrollRectView->SetHorizontalNormalizedPosition(HorizontalValue);
}

void TextPreferredResizer::Describe(Type<TextPreferredResizer>& type) {
  type.Field("Root", &TextPreferredResizer::Root);
  type.Field("SizeOfRoot", &TextPreferredResizer::SizeOfRoot);
}

Routine TextPreferredResizer::ResizeIE() {
  co_await NextFrame();
  // Set once: a Root 1000 wide gives 612 by default, and later changes of its width are not
  // followed.
  Ref(Get<engine::LayoutElement>())->PreferredWidth = Root->Width() * SizeOfRoot;
}
