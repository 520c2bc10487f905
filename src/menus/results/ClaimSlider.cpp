/*
 * Moves a pointer by a folded clock and finds the segment under it. OnStart sets it going, OnFrame
 * advances Value and places the pointer, and Select freezes Value before looking up the segment.
 */
#include "menus/results/ClaimSlider.h"

#include "engine/ui/RectTransform.h"

void ClaimSlider::Segment::Describe(Type<Segment>& type) {
  type.Field("View", &Segment::View);
  type.Field("Value", &Segment::Value);
}

void ClaimSlider::Describe(Type<ClaimSlider>& type) {
  type.Field("SlideArea", &ClaimSlider::SlideArea);
  type.Field("Pointer", &ClaimSlider::Pointer);
  type.Field("PointerSpeedMin", &ClaimSlider::PointerSpeedMin);
  type.Field("PointerSpeedMax", &ClaimSlider::PointerSpeedMax);
  type.Field("PointerSpeedCurve", &ClaimSlider::PointerSpeedCurve);
  type.Field("Segments", &ClaimSlider::Segments);
  type.Operation("Select", &ClaimSlider::Select);
}

void ClaimSlider::OnStart() {
  Value = 0;
  _isPlaying = true;
}

void ClaimSlider::OnFrame() {
  if (_isPlaying) {
    float speed = engine::Lerp(PointerSpeedMin, PointerSpeedMax, PointerSpeedCurve.Evaluate(Value));
    _time = engine::Repeat(_time + Clock::GameStep() * speed, 2);
    // _time runs from 0 to 2 and is folded into there and back, so 1.3 gives 0.7 on the way back.
    Value = engine::PingPong(_time, 1);
  }
  // The pointer's own width is taken off to keep it inside: 20 wide on a slide of 200, it goes
  // from -90 to 90.
  Pointer->SetAnchoredPosition({(Value - 0.5f) * (SlideArea->Width() - Pointer->Width()), 0});
}

int ClaimSlider::GetSelectedSegment() const {
  float position = Value * SlideArea->Width();
  for (size_t i = 0; i < Segments.size(); ++i) {
    float width = Segments[i].View->Width(), left = Segments[i].View->AnchoredPosition().x - width / 2;
    // Both edges count, so a shared edge belongs to the earlier segment.
    if (position >= left && position <= left + width) return int(i);
  }
  Log::Error("Select Segment Error", this);
  return 0;
}

ClaimSlider::Segment ClaimSlider::Select() {
  _isPlaying = false;
  size_t index = size_t(GetSelectedSegment());
  // With no segments the index 0 is out of range, and the caller gets an empty Segment worth 0.
  return index < Segments.size() ? Segments[index] : Segment();
}
