/*
 * Fills the rows of the debug panel and keeps those with a state in step with the game. Init sets
 * a row's texts and handlers, while InitUpdate stores two checks and runs the activity check at
 * once. Later, Refresh asks IsUpdateNeeded and passes the activity result to UpdateActivity, which
 * a row turns into its own effect, such as a locked button, a hidden slider or a lamp's colour.
 * Dropdowns and input fields have no such checks.
 */
#include "sdk/debug/DebugElements.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Dropdown.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Slider.h"

namespace TessaroSDK::Module::Debug {

void DebugObjectWithStateUpdate::InitUpdate(Check updateCheck, Check activityCheck) {
  // An empty check leaves the default, which returns false, because Refresh calls IsUpdateNeeded
  // without testing it.
  if (updateCheck) IsUpdateNeeded = std::move(updateCheck);
  ActivityCheck = std::move(activityCheck);
  RunActivityCheck();
}

void DebugObjectWithStateUpdate::RunActivityCheck() {
  if (ActivityCheck) UpdateActivity(ActivityCheck());
}

void DebugObjectWithStateUpdate::Refresh() {
  // The order matters: an inactive row doesn't even have its update check called.
  if (Self()->Active() && IsUpdateNeeded()) RunActivityCheck();
}

// --- DebugButton ---
void DebugButton::Init(const std::string& label, std::function<void()> action) {
  _label->SetText(label);
  if (action) _button->Click.Add(this, std::move(action));
}

void DebugButton::UpdateActivity(bool value) { _button->Interactable = value; }
void DebugButton::Remove() { _button->Click.Clear(); }

void DebugButton::Describe(Type<DebugButton>& type) {
  type.Base<DebugObjectWithStateUpdate>();
  type.Field("_label", &DebugButton::_label);
  type.Field("_button", &DebugButton::_button);
}

// --- DebugInfo ---
void DebugInfo::Init(const std::string& label, std::function<std::string()> info) {
  _label->SetText(label);
  _label->Self()->SetActive(!label.empty());
  _getInfo = std::move(info);
  UpdateActivity(true);
}

// The value is ignored and the text is read anew. RunActivityCheck gets here only if an
// ActivityCheck is set, so a live text needs one even though its result doesn't matter.
void DebugInfo::UpdateActivity(bool) {
  if (!_getInfo) return;
  const std::string text = _getInfo();
  // Unchanged text is not set again, which also spares the sizing routine.
  if (text == _info->Value) return;
  _info->SetText(text);
  CheckSizingSoon();
}

void DebugInfo::CheckSizingSoon() {
  // Calls made while a measurement is waiting join it, and it then sees the latest text.
  if (!_sizing.Running()) _sizing = StartRoutine(CheckSizing());
}

Routine DebugInfo::CheckSizing() {
  co_await NextFrame();
  for (engine::Text* text : {_label.Get(), _info.Get()}) {
    text->AutoSize = false;  // lines are counted at the full size
    text->AutoSize = text->LineCount() > 1;
  }
}

void DebugInfo::Describe(Type<DebugInfo>& type) {
  type.Base<DebugObjectWithStateUpdate>();
  type.Field("_label", &DebugInfo::_label);
  type.Field("_info", &DebugInfo::_info);
}

// --- DebugSlider ---
void DebugSlider::Init(const std::string& label, const SliderSetup& setup, std::function<void(float)> action) {
  _slider->Min = setup.Min;
  _slider->Max = setup.Max;
  _slider->WholeNumbers = setup.IsIntValue;
  // Set without notice and before the handlers are added, so the action hears of the initial value
  // only through the Raise below.
  _slider->SetValueWithoutNotify(setup.Initial);
  _label->SetText(label);
  _slider->Changed.Add(this, &DebugSlider::ShowValue);
  if (action) _slider->Changed.Add(this, std::move(action));
  // Read back from the slider, so that the text shows the value it really holds.
  ShowValue(_slider->Value());
  if (setup.IsApplyValueFromStart) _slider->Changed.Raise(_slider->Value());
}

void DebugSlider::ShowValue(float value) { _value->SetText(format("{:.1f}", value)); }

void DebugSlider::UpdateActivity(bool value) {
  _slider->Interactable = value;
  // Only the body is hidden. The row's own object stays active, which Refresh requires, so a later
  // check can show it again; IgnoreLayout closes the gap meanwhile.
  _body->SetActive(value);
  Get<engine::LayoutElement>()->IgnoreLayout = !value;
}

void DebugSlider::Describe(Type<DebugSlider>& type) {
  type.Base<DebugObjectWithStateUpdate>();
  type.Field("_body", &DebugSlider::_body);
  type.Field("_label", &DebugSlider::_label);
  type.Field("_value", &DebugSlider::_value);
  type.Field("_slider", &DebugSlider::_slider);
}

// --- DebugStatus ---
void DebugStatus::Init(const std::string& label, bool state) {
  _label->SetText(label);
  UpdateActivity(state);
}

void DebugStatus::UpdateActivity(bool value) {
  _state = value;
  if (_value) _value->SetText(value ? "Active" : "Inactive");
  _image->Color = value ? _onColor : _offColor;
}

void DebugStatus::Describe(Type<DebugStatus>& type) {
  type.Base<DebugObjectWithStateUpdate>();
  type.Field("_label", &DebugStatus::_label);
  type.Field("_value", &DebugStatus::_value);
  type.Field("_image", &DebugStatus::_image);
  type.Field("_onColor", &DebugStatus::_onColor);
  type.Field("_offColor", &DebugStatus::_offColor);
}

// --- DebugToggle ---
void DebugToggle::Init(const std::string& label, bool state, std::function<void(bool)> action) {
  DebugStatus::Init(label, state);
  // The lamp changes first, so the action receives the new state: a tap on an inactive toggle
  // passes true. Without an action the lamp still switches.
  _button->Click.Add(this, [this, action = std::move(action)] {
    UpdateActivity(!State());
    if (action) action(State());
  });
}

void DebugToggle::Describe(Type<DebugToggle>& type) {
  type.Base<DebugStatus>();
  type.Field("_button", &DebugToggle::_button);
}

// --- DebugDropdown ---
void DebugDropdown::Init(const std::string& label, const std::vector<std::string>& options, int index,
                         std::function<void(int)> action) {
  _label->SetText(label);
  _dropdown->SetOptions(options);
  // Chosen once the options are in place, and without notice, so the action hears only of later
  // changes.
  _dropdown->SetValueWithoutNotify(index);
  if (action) _dropdown->Changed.Add(this, std::move(action));
}

void DebugDropdown::Describe(Type<DebugDropdown>& type) {
  type.Field("_label", &DebugDropdown::_label);
  type.Field("_dropdown", &DebugDropdown::_dropdown);
}

// --- DebugInputField ---
void DebugInputField::Init(const std::string& label, const std::string& text, std::function<void(std::string)> action) {
  _label->SetText(label);
  _inputField->SetValueWithoutNotify(text);
  if (action) _inputField->Changed.Add(this, std::move(action));
}

void DebugInputField::Describe(Type<DebugInputField>& type) {
  type.Field("_label", &DebugInputField::_label);
  type.Field("_inputField", &DebugInputField::_inputField);
}

}  // namespace TessaroSDK::Module::Debug
