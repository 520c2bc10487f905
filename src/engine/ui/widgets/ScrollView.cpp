/*
 * Moves Content within the view by finger, wheel, glide or request. OnBeginDrag notes where finger
 * and content stand, and OnDrag places the content from there; OnLateFrame measures the speed
 * meanwhile and afterwards glides or springs back with it. Hidden and Correction measure the
 * bounds in the view's coordinates, with axis 0 for horizontal and 1 for vertical.
 */
#include "engine/ui/widgets/ScrollView.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"

namespace engine {

using detail::Along;

namespace {

constexpr float SpringTime = 0.1f, WheelStep = 160;

// The further it is pulled over the end, the less it gives way.
float Stretch(float over, float length) {
  // Pulled 400 over the end of a view 400 long, it gives way by about 142; it never gets as far as
  // the full length.
  return length <= 0 ? 0 : std::copysign((1 - 1 / (std::abs(over) * 0.55f / length + 1)) * length, over);
}

}  // namespace

void ScrollView::OnCreate() {
  if (!View()->Self()->Get<RectMask>()) View()->Self()->Add<RectMask>();
}

void ScrollView::OnDisable() {
  _dragging = false;
  StopMovement();
}

float ScrollView::Hidden(int axis) const {
  return Content ? Along(Content->RectIn(*View()).Size(), axis) - Along(View()->Rect().Size(), axis) : 0;
}

float ScrollView::Correction(int axis, float moved) const {
  Rect content = Content->RectIn(*View()), view = View()->Rect();
  float low = (axis ? content.y : content.x) + moved, length = Along(content.Size(), axis), high = low + length;
  float first = axis ? view.y : view.x, room = Along(view.Size(), axis), last = first + room;
  if (length <= room) {  // it stays at the side that it is anchored to
    // Anchored to the top, side is 1: content of 60 in a view of 100 gets its lower edge 40 above
    // the view's.
    float side = (Along(Content->AnchorMin(), axis) + Along(Content->AnchorMax(), axis)) / 2;
    return first + (room - length) * side - low;
  }
  // In a view from 0 to 100, content that would span 10 to 210 gets -10, and content from -150 to
  // 50 gets 50.
  return low > first ? first - low : high < last ? last - high : 0;
}

float ScrollView::Normalized(int axis) const {
  float hidden = Hidden(axis);
  if (hidden <= 0.01f) return 1;
  const Exact& exact = _exact[axis];
  // Gives back exactly the number that was set, without rounding from the rectangles, as long as
  // neither size nor place has changed. Hidden starts at -1, which can't match here.
  if (exact.Hidden == hidden && exact.At == Along(Content->AnchoredPosition(), axis)) return exact.Position;
  Rect content = Content->RectIn(*View()), view = View()->Rect();
  return (axis ? view.y - content.y : view.x - content.x) / hidden;
}

void ScrollView::SetNormalized(int axis, float position) {
  float hidden = Hidden(axis);
  if (hidden <= 0.01f) return;
  Rect content = Content->RectIn(*View()), view = View()->Rect();
  Vec2 at = Content->AnchoredPosition();
  // With a view from 0 to 100 and content 300 high, position 1 puts the content's lower edge at
  // -200, so the upper edges meet.
  Along(at, axis) += (axis ? view.y - content.y : view.x - content.x) - position * hidden;
  Content->SetAnchoredPosition(at);
  Along(_speed, axis) = 0;
  _exact[axis] = {position, Along(at, axis), hidden};
}

void ScrollView::ScrollTo(const RectTransform* element, float below) {
  if (!Content || !element) return;
  Ui::ForceRebuildImmediate(Content.Get());
  // If 600 are hidden and the element's top lies 300 below the content's, a margin of 60 gives 1 -
  // 240 / 600 = 0.6.
  float hidden = Hidden(1);
  if (hidden > 0.01f)
    SetNormalized(1, 1 - Clamp(Content->Rect().Top() - element->RectIn(*Content).Top() - below, 0.f, hidden) / hidden);
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  if (!Content) return;
  _dragging = true;
  _grabbed = View()->FromScreen(event.Position);
  _start = _last = Content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!_dragging || !Content) return;
  // Reckoned from the start of the drag, not from the last move, so the stretch at an end doesn't
  // add up and the content stays with the finger on the way back.
  Vec2 now = Content->AnchoredPosition(), wanted = _start + View()->FromScreen(event.Position) - _grabbed;
  for (int axis : {0, 1}) {
    if (!Scrolls(axis)) {
      Along(wanted, axis) = Along(now, axis);
      continue;
    }
    float& to = Along(wanted, axis);
    // Correction measures from where the content stands now, so it needs the difference and not
    // the target. Adding the result puts the target at the end; only Elastic then lets it out
    // again, by less than the finger went.
    float back = Correction(axis, to - Along(now, axis));
    to += back;
    if (Ends == ScrollEnds::Elastic) to -= Stretch(back, Along(View()->Rect().Size(), axis));
  }
  Content->SetAnchoredPosition(wanted);
}

void ScrollView::OnLateFrame() {
  float step = Clock::RealStep();
  if (!Content || step <= 0) return;
  Vec2 now = Content->AnchoredPosition(), to = now;
  if (float wheel = Input::Wheel(); wheel != 0 && !_dragging) {
    Object* under = Ui::At(Input::Pointer());
    // Among nested views only the innermost under the pointer answers the wheel. Vertical serves
    // as the axis index in the next line.
    if (under && under->GetInParents<ScrollView>() == this)
      Along(_speed, Vertical) = (Vertical ? -wheel : wheel) * WheelStep * 6;
  }
  for (int axis : {0, 1}) {
    if (!Scrolls(axis)) continue;
    float &speed = Along(_speed, axis), &at = Along(to, axis);
    if (_dragging) {
      // Blends in a sixth of the newest speed at 60 frames a second, so one jerk before release
      // doesn't decide the glide.
      speed = Lerp(speed, (at - Along(_last, axis)) / step, step * 10);
      continue;
    }
    float back = Correction(axis, 0);
    if (std::abs(back) > 0.01f && Ends == ScrollEnds::Elastic) {
      at = SmoothDamp(at, at + back, speed, SpringTime, step);
      if (std::abs(speed) < 1) speed = 0;
    } else if (Inertia && speed != 0) {
      // The power makes the slowing independent of the frame rate: at 60 frames a second 0.135
      // leaves about 0.967 per frame.
      speed *= std::pow(Slowdown, step);
      if (std::abs(speed) < 1) speed = 0;
      at += speed * step;
    } else {
      speed = 0;
    }
    if (Ends == ScrollEnds::Clamped) at += Correction(axis, at - Along(now, axis));
  }
  if (to != now) Content->SetAnchoredPosition(to);
  _last = to;
  Vec2 position{Normalized(0), Normalized(1)};
  // Compared with what was last told, so jumps by SetNormalized are reported here too, and rest
  // isn't.
  if (position != std::exchange(_told, position)) Moved.Raise(position);
}

void ScrollView::Describe(Type<ScrollView>& type) {
  type.Base<UiPart>();
  type.Field("Content", &ScrollView::Content);
  type.Field("Viewport", &ScrollView::Viewport);
  type.Field("Horizontal", &ScrollView::Horizontal);
  type.Field("Vertical", &ScrollView::Vertical);
  type.Field("Ends", &ScrollView::Ends);
  type.Field("Inertia", &ScrollView::Inertia);
  type.Field("Slowdown", &ScrollView::Slowdown);
  type.Field("Moved", &ScrollView::Moved);
  type.Operation("SetHorizontalNormalizedPosition", &ScrollView::SetHorizontalNormalizedPosition);
  type.Operation("SetVerticalNormalizedPosition", &ScrollView::SetVerticalNormalizedPosition);
  type.Operation("StopMovement", &ScrollView::StopMovement);
}

}  // namespace engine
