/*
 * Switches toggles on and off and keeps a group to one at a time. Clicks and both setters end in
 * Set, which updates the marks, switches off the rest of the group and raises Changed. A toggle
 * enters its group's list through Join, on validation and before a change.
 */
#include "engine/ui/widgets/Toggle.h"

#include <algorithm>

namespace engine {

void Toggle::OnValidate() {
  Selectable::OnValidate();
  Join();
  ShowMarks();
}

void Toggle::Join() {
  if (!Group) return;
  std::vector<Ref<Toggle>>& all = Group->_toggles;
  if (std::find(all.begin(), all.end(), Ref<Toggle>(this)) == all.end()) all.push_back(this);
}

void Toggle::ShowMarks() {
  if (Mark) Mark->SetActive(_isOn);
  if (OffMark) OffMark->SetActive(!_isOn);
}

void Toggle::Set(bool on, bool notify) {
  if (on == _isOn) return;
  Join();
  ToggleGroup* group = Group.Get();
  // Without AllowNone the one that is on stays on until another toggle takes over.
  if (!on && group && !group->AllowNone && group->Active() == this) return;
  _isOn = on;
  ShowMarks();
  if (on && group) {
    // A copy, as a handler of Changed may make toggles join and grow the list during the loop.
    std::vector<Ref<Toggle>> others = group->_toggles;
    for (const Ref<Toggle>& other : others) {
      if (!other || other == this || !other->_isOn) continue;
      other->_isOn = false;
      other->ShowMarks();
      if (notify) other->Changed.Raise(false);
    }
  }
  if (notify) Changed.Raise(on);
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (!IsInteractable()) return;
  // Raised before the change, so handlers still see the old state, and even when the group then
  // refuses it.
  Tapped.Raise();
  SetIsOn(!_isOn);
}

Toggle* ToggleGroup::Active() const {
  for (const Ref<Toggle>& toggle : _toggles)
    if (toggle && toggle->_isOn) return toggle.Get();
  return nullptr;
}

void Toggle::Describe(Type<Toggle>& type) {
  type.Base<Selectable>();
  type.Field("IsOn", &Toggle::_isOn);
  type.Field("Mark", &Toggle::Mark);
  type.Field("OffMark", &Toggle::OffMark);
  type.Field("Group", &Toggle::Group);
  type.Field("Changed", &Toggle::Changed);
  type.Operation("SetIsOn", &Toggle::SetIsOn);
  type.Operation("SetIsOnWithoutNotify", &Toggle::SetIsOnWithoutNotify);
}

void ToggleGroup::Describe(Type<ToggleGroup>& type) { type.Field("AllowNone", &ToggleGroup::AllowNone); }

}  // namespace engine
