/*
 * Collects typed text frame by frame while the field is being typed in. OnFrame first sees whether
 * typing ends, then edits a copy of the text and hands it to SetValue, so letters, deletions and
 * the limit together raise Changed once at most. TakeChanges brings the result to Label and
 * Placeholder.
 */
#include "engine/ui/widgets/InputField.h"

#include <algorithm>

#include "engine/device/Platform.h"
#include "engine/input/Input.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"

namespace engine {

void InputField::SetValue(std::string_view value) {
  if (value == _value) return;
  _value.assign(value);
  Changed.Raise(_value);
}

void InputField::SetTyping(bool typing) {
  if (std::exchange(_typing, typing) != typing) Platform::Current().ShowKeyboard(typing);
}

bool InputField::TakeChanges() {
  if (Label) {
    _shown = _value;
    // The cursor shows for the first 0.6 of each second and is added to _shown only, so it never
    // gets into the value.
    if (_typing && std::fmod(_blink, 1.f) < 0.6f) _shown += '|';
    Label->Rich = Label->Wrap = false;
    Label->SetText(_shown);
  }
  if (Placeholder) Placeholder->SetActive(_value.empty() && !_typing);
  return Selectable::TakeChanges();
}

void InputField::OnFrame() {
  if (!_typing) return;
  std::span<const Finger> fingers = Input::Fingers();
  bool touched = std::any_of(fingers.begin(), fingers.end(), [](const Finger& finger) { return finger.WentDown; });
  if (Input::KeyDown("Escape") || (touched && Ui::LastPressed() != this)) SetTyping(false);
  if (Input::KeyDown("Return")) {
    SetTyping(false);
    Submitted.Raise(_value);
  }
  _blink += Clock::RealStep();

  // Copied after Submitted was raised, so a handler that empties the field isn't overwritten.
  std::string value = _value + Input::Text();
  // False for the continuation bytes of UTF-8. A two-byte letter thus counts once towards Limit,
  // and shorten removes both its bytes.
  auto begins = [](char c) { return (uint8_t(c) & 0xc0) != 0x80; };
  auto shorten = [&] {
    while (!value.empty() && !begins(value.back())) value.pop_back();
    if (!value.empty()) value.pop_back();
  };
  // Held down, it goes on after a moment.
  _repeat = Input::KeyHeld("Backspace") ? _repeat + Clock::RealStep() : 0;
  // Past 0.4 seconds this takes away one letter every frame.
  if (Input::KeyDown("Backspace") || _repeat > 0.4f) shorten();
  while (Limit > 0 && std::count_if(value.begin(), value.end(), begins) > Limit) shorten();
  SetValue(value);
}

void InputField::OnDisable() {
  Selectable::OnDisable();
  SetTyping(false);
}

void InputField::Describe(Type<InputField>& type) {
  type.Base<Selectable>();
  type.Field("Value", &InputField::_value);
  type.Field("Label", &InputField::Label);
  type.Field("Placeholder", &InputField::Placeholder);
  type.Field("Limit", &InputField::Limit);
  type.Field("Changed", &InputField::Changed);
  type.Field("Submitted", &InputField::Submitted);
  type.Operation("SetValue", &InputField::SetValue);
}

}  // namespace engine
