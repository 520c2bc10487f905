/*
 * Lets a controller select one object out of a group. An object's Select and Deselect only ask its
 * Owner; the controller deselects the group and calls back ISelect or IDeselect, which change the
 * flag, raise the object's event and switch its Activated objects. The controller's own event
 * follows after that. Owner is set by Init or RegItem, and without one those requests do nothing.
 */
#include "menus/selection/SelectableObject.h"

void SelectableObject::Describe(Type<SelectableObject>& type) {
  type.Implements<ISelectableObject>();
  type.Field("SelectEvent", &SelectableObject::SelectEvent);
  type.Field("DeselectEvent", &SelectableObject::DeselectEvent);
  type.Field("Activated", &SelectableObject::Activated);
  type.Field("CanSelect", &SelectableObject::CanSelect);
  type.Operation("Select", &SelectableObject::Select);
  type.Operation("Deselect", &SelectableObject::Deselect);
}

void SelectableObject::Select() {
  if (Owner && CanSelect) Owner->Select(this);
}

void SelectableObject::Deselect() {
  if (Owner) Owner->Deselect(this);
}

void SelectableObject::ISelect() {
  _isSelected = true;
  SelectEvent.Raise();
  OnSelected();
  ShowActivated();
}

void SelectableObject::IDeselect() {
  _isSelected = false;
  DeselectEvent.Raise();
  OnDeselected();
  ShowActivated();
}

// Reads the flag as it is now, so if a listener has already reversed the selection, the last state
// is the one shown.
void SelectableObject::ShowActivated() {
  for (const Ref<Object>& object : Activated)
    if (object) object->SetActive(_isSelected);
}

void SelectableObjectsController::Describe(Type<SelectableObjectsController>& type) {
  type.Field("_isEnabled", &SelectableObjectsController::_isEnabled);
  type.Field("AutoFind", &SelectableObjectsController::AutoFind);
  type.Field("DeselectOnDisable", &SelectableObjectsController::DeselectOnDisable);
  type.Field("Objects", &SelectableObjectsController::Objects);
  type.Field("SelectEvent", &SelectableObjectsController::SelectEvent);
  type.Field("DeselectEvent", &SelectableObjectsController::DeselectEvent);
  type.Operation("Select", &SelectableObjectsController::Select);
  type.Operation("DeselectsAll", &SelectableObjectsController::DeselectsAll);
  type.Operation("EnableSelection", &SelectableObjectsController::EnableSelection);
}

void SelectableObjectsController::OnCreate() {
  if (AutoFind) {
    std::vector<SelectableObject*> found = Self()->GetAllInChildren<SelectableObject>(true);
    Objects.assign(found.begin(), found.end());
  }
  Init();
}

void SelectableObjectsController::OnDisable() {
  if (DeselectOnDisable) DeselectsAll();
}

void SelectableObjectsController::Init() {
  for (const Ref<SelectableObject>& object : Objects)
    if (object) object->Owner = this;
}

void SelectableObjectsController::RegItem(SelectableObject* object) {
  if (IndexOf(object) < 0) {
    // This reaches the owner the object had before, so it must come before Owner changes below.
    object->Deselect();
    Objects.push_back(object);
  }
  object->Owner = this;
}

void SelectableObjectsController::DeleteObjects() {
  for (const Ref<SelectableObject>& object : std::exchange(Objects, {}))
    if (object) Object::Destroy(object->Self());
}

int SelectableObjectsController::IndexOf(const SelectableObject* object) const {
  for (size_t i = 0; object && i < Objects.size(); ++i)
    if (Objects[i].Get() == object) return int(i);
  return -1;
}

void SelectableObjectsController::Select(SelectableObject* object) {
  if (!_isEnabled) return;
  // Each choice takes a number, so that a listener who selects another during the deselecting
  // wins: this call holds 5, the inner one makes it 6, and this one gives up. Null, or an object
  // outside Objects, only clears the selection.
  const int choice = ++_choices;
  DeselectsAll();
  if (choice != _choices || IndexOf(object) < 0) return;
  object->ISelect();
  if (choice == _choices && object->IsSelected()) SelectEvent.Raise(object);
}

void SelectableObjectsController::Deselect(SelectableObject* object) {
  if (!object) return;
  object->IDeselect();
  DeselectEvent.Raise(object);
}

void SelectableObjectsController::DeselectsAll() {
  const int choice = _choices;
  // Goes by index because listeners may change Objects, and stops at a newer choice, which it
  // would otherwise undo. Objects that weren't selected raise their event too.
  for (size_t i = 0; i < Objects.size() && choice == _choices; ++i) Deselect(Objects[i].Get());
}

// Leaves out the controller's event only; the object still raises its own.
void SelectableObjectsController::DeselectWithoutNotify(SelectableObject* object) {
  if (object) object->IDeselect();
}

void SelectableObjectsController::DeselectAllWithoutNotify() {
  for (size_t i = 0; i < Objects.size(); ++i) DeselectWithoutNotify(Objects[i].Get());
}

void SelectableObjectsController::EnableSelection(bool enabled) {
  _isEnabled = enabled;
  // The flag is off already, so a Select that a listener calls during this is refused.
  if (!enabled) DeselectsAll();
}
