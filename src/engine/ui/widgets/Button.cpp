/*
 * Gives controls their pressed and disabled look, and buttons their click. Pointer handlers and
 * TakeChanges only note that a look is out of date and enter the control in one shared list.
 * Animate steps the controls in that list and drops those that have arrived, so a resting control
 * costs nothing there. Step works out how far it has sunk and faded, and Show lays that on the
 * RectTransform and the Image.
 */
#include "engine/ui/widgets/Button.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/widgets/TapGuard.h"

namespace engine {

namespace {

constexpr float SinkTime = 0.06f, SpringTime = 0.22f, FadeTime = 0.1f;  // seconds of real time

std::vector<Ref<Selectable>>& Moving() {
  static std::vector<Ref<Selectable>> all;
  return all;
}

}  // namespace

bool Selectable::IsInteractable() const {
  if (!Interactable || !EnabledAndActive()) return false;
  // Goes from the nearest group upwards: a group with IgnoreParents ends the walk, but only after
  // its own Interactable has been checked.
  for (const Object* at = Self(); at; at = at->Parent())
    if (const auto* group = at->Get<CanvasGroup>(); group && group->Enabled()) {
      if (!group->Interactable) return false;
      if (group->IgnoreParents) return true;
    }
  return true;
}

void Selectable::OnPointerDown(const PointerEvent&) {
  _pressed = IsInteractable();
  if (!_pressed) return;
  _down = true;
  // Starts from wherever it stands, so a tap during the spring back doesn't make it jump.
  _from = _press;
  _time = 0;
  Change();
}

void Selectable::OnPointerUp(const PointerEvent&) {
  if (std::exchange(_pressed, false)) Change();
}

void Selectable::OnDisable() {
  _pressed = _down = _moving = _shown = false;
  _press = _from = 0;
  _off = Interactable ? 0 : 1;
  Show();
}

bool Selectable::TakeChanges() {
  if (!std::exchange(_shown, true)) {
    // Off() heeds a TapGuard only while _off is above 0. Starting from 1 lets a control that comes
    // up under a holding guard begin dim, while one that has lit up isn't dimmed by a later hold.
    _off = 1;
    _off = Off();
    Show();
  } else if (_off != Off()) {
    Change();
  }
  return false;
}

float Selectable::Off() const {
  if (!Interactable) return 1;
  return _off > 0 && TapGuard::HoldsFor(Self()) > 0 ? 1 : 0;
}

void Selectable::Change() {
  if (!std::exchange(_moving, true)) Moving().push_back(this);
}

void Selectable::Animate() {
  std::vector<Ref<Selectable>>& all = Moving();
  for (Ref<Selectable>& each : all)
    if (!each || !each->_moving || each->Step(Clock::RealStep())) each = nullptr;
  std::erase_if(all, [](const Ref<Selectable>& each) { return !each; });
}

bool Selectable::Step(float seconds) {
  // Down to the bottom first, however short the tap was.
  bool down = _pressed || (_down && _press < 1);
  if (down != _down) {
    _down = down;
    _from = _press;
    _time = 0;
  }
  _time = Advance(_time, seconds, _down ? SinkTime : SpringTime);
  // back runs from -1 to 0. Halfway through the spring, eased is 1 - 0.3375 + 0.425 = 1.0875, so
  // from 1 _press reaches -0.0875 and the control is drawn slightly larger than normal before it
  // settles.
  float back = _time - 1,
        eased = _down ? 1 - back * back : 1 + 2.7f * back * back * back + 1.7f * back * back;  // a little too far
  _press = _from + ((_down ? 1.f : 0.f) - _from) * eased;
  const float off = Off();
  _off = MoveTowards(_off, off, seconds / FadeTime);
  Show();
  // A finger lifted early leaves _down set and _pressed clear; the control must stay in the list
  // then, or it would never come back up.
  _moving = _time < 1 || _down != _pressed || _off != off;
  return !_moving;
}

void Selectable::Show() {
  RectTransform* area = Self()->Get<RectTransform>();
  if (!area) return;
  area->DrawScale = 1 + (PressedScale - 1) * _press;
  Color pressed = Lerp(Color::White, PressedColor, _press), off = Lerp(Color::White, DisabledColor, _off);
  area->DrawTint = {pressed.r * off.r, pressed.g * off.g, pressed.b * off.b, pressed.a * off.a};
  if (!PressedSprite && !DisabledSprite) return;
  if (auto* image = Self()->Get<Image>())
    image->Override = !Interactable ? DisabledSprite : _down ? PressedSprite : Ref<Texture>();
}

void Selectable::Describe(Type<Selectable>& type) {
  type.Base<UiPart>();
  type.Field("Interactable", &Selectable::Interactable);
  type.Field("PressedScale", &Selectable::PressedScale);
  type.Field("PressedColor", &Selectable::PressedColor);
  type.Field("DisabledColor", &Selectable::DisabledColor);
  type.Field("PressedSprite", &Selectable::PressedSprite);
  type.Field("DisabledSprite", &Selectable::DisabledSprite);
  type.Operation("SetInteractable", &Selectable::SetInteractable);
}

void Button::OnPointerClick(const PointerEvent&) {
  if (IsInteractable()) Click.Raise();
}

void Button::Describe(Type<Button>& type) {
  type.Base<Selectable>();
  type.Field("Click", &Button::Click);
  type.Operation("Invoke", &Button::Invoke);
}

}  // namespace engine
