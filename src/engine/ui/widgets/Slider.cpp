/*
 * Turns a finger's place along the rectangle into a value, and the value into anchors for Fill and
 * Handle. Touches go through SetValue, which raises Changed only if the rounded and clamped value
 * differs; TakeChanges places the children again when value, bounds or direction have changed.
 */
#include "engine/ui/widgets/Slider.h"

#include <algorithm>

#include "engine/input/Input.h"

namespace engine {

void Slider::SetValueWithoutNotify(float value) {
  if (WholeNumbers) value = std::nearbyint(value);
  // Clamped after rounding, so a Max of 2.5 holds even for whole numbers. Should Min exceed Max,
  // Min wins.
  _value = std::max(std::min(value, Max), Min);
}

void Slider::SetValue(float value) {
  float before = _value;
  SetValueWithoutNotify(value);
  if (_value != before) Changed.Raise(_value);
}

bool Slider::TakeChanges() {
  Selectable::TakeChanges();
  if (!_seen.Differs(_value, Min, Max, Vertical)) return false;
  // Bounds may have moved since the value was set; it is fitted in again without raising Changed.
  SetValueWithoutNotify(_value);
  float part = InverseLerp(Min, Max, _value);
  Vec2 at = Vertical ? Vec2{0.5f, part} : Vec2{part, 0.5f};
  if (Fill) Fill->SetAnchors({0, 0}, Vertical ? Vec2{1, part} : Vec2{part, 1});
  if (Handle) Handle->SetAnchors(at, at);
  return true;
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  OnDrag(event);
}

void Slider::OnDrag(const PointerEvent& event) {
  if (!IsInteractable()) return;
  Rect rect = Area()->Rect();
  Vec2 point = Area()->FromScreen(event.Position);
  float length = Vertical ? rect.height : rect.width;
  // On a width of 200 from 0 to 10, a finger 60 from the left gives 3; beyond the ends SetValue
  // clamps.
  if (length > 0) SetValue(Lerp(Min, Max, (Vertical ? point.y - rect.y : point.x - rect.x) / length));
}

void Slider::Describe(Type<Slider>& type) {
  type.Base<Selectable>();
  type.Field("Min", &Slider::Min);
  type.Field("Max", &Slider::Max);
  type.Field("WholeNumbers", &Slider::WholeNumbers);
  type.Field("Value", &Slider::_value);
  type.Field("Vertical", &Slider::Vertical);
  type.Field("Fill", &Slider::Fill);
  type.Field("Handle", &Slider::Handle);
  type.Field("Changed", &Slider::Changed);
  type.Operation("SetValue", &Slider::SetValue);
  type.Operation("SetValueWithoutNotify", &Slider::SetValueWithoutNotify);
}

}  // namespace engine
