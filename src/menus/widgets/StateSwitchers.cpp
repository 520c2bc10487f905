/*
 * Moves a view between named states by telling the states in list order whether they are the
 * chosen one. The base class resolves the name or number, remembers the choice and runs that loop;
 * the derived switchers supply the list and turn the yes or no into active objects with optional
 * events, or into enabled components.
 */
#include "menus/widgets/StateSwitchers.h"

void ActiveStateSwitcher::Describe(Type<ActiveStateSwitcher>& type) {
  using Switcher = ActiveStateSwitcher;
  type.Operation("SelectState", static_cast<void (Switcher::*)(std::string_view)>(&Switcher::SelectState));
  type.Operation("SelectStateAt", static_cast<void (Switcher::*)(int)>(&Switcher::SelectState));
}

// Of two states with the same name the first is chosen; an unknown name changes nothing.
void ActiveStateSwitcher::SelectState(std::string_view name) {
  for (int i = 0; i < Count(); ++i)
    if (NameOf(i) == name) return SelectState(i);
  Log::Error(format("State {} not exist", name), this);
}

void ActiveStateSwitcher::SelectState(int index) {
  if (index >= Count()) return Log::Info(format("State {} not exist", index), this);
  // Stored before the loop, so a listener that asks for SelectedState gets the new choice.
  _selectedState = index;
  const int choice = ++_choices;
  // With three states and index 1 this calls Apply(0, false), Apply(1, true), Apply(2, false); an
  // object that states 1 and 2 both enable therefore ends up off. A listener may select again from
  // inside Apply. That inner call has by then run its own round and changed _choices, so this one
  // stops rather than overwrite it.
  for (int i = 0; choice == _choices && i < Count(); ++i) Apply(i, i == index);
}

void ObjectsActiveStateSwitcher::StateEvents::Describe(Type<StateEvents>& type) {
  type.Field("CallOnActive", &StateEvents::CallOnActive);
  type.Field("CallOnDisable", &StateEvents::CallOnDisable);
}

void ObjectsActiveStateSwitcher::State::Describe(Type<State>& type) {
  type.Field("Name", &State::Name);
  type.Field("EnableOnActive", &State::EnableOnActive);
  type.Field("DisableOnActive", &State::DisableOnActive);
  type.Field("EventsEnabled", &State::EventsEnabled);
  type.Field("Events", &State::Events);
}

void ObjectsActiveStateSwitcher::Describe(Type<ObjectsActiveStateSwitcher>& type) {
  type.Base<ActiveStateSwitcher>();
  type.Field("States", &ObjectsActiveStateSwitcher::States);
}

void ObjectsActiveStateSwitcher::Apply(int index, bool selected) {
  const State& state = States[size_t(index)];
  for (Ref<Object> object : state.EnableOnActive) object->SetActive(selected);
  for (Ref<Object> object : state.DisableOnActive) object->SetActive(!selected);
  // Raised last, so that listeners find this state's objects already switched; later states in the
  // list are still to come.
  if (state.EventsEnabled) (selected ? state.Events.CallOnActive : state.Events.CallOnDisable).Raise();
}

void ComponentsActiveStateSwitcher::State::Describe(Type<State>& type) {
  type.Field("Name", &State::Name);
  type.Field("EnableOnActive", &State::EnableOnActive);
  type.Field("DisableOnActive", &State::DisableOnActive);
}

void ComponentsActiveStateSwitcher::Describe(Type<ComponentsActiveStateSwitcher>& type) {
  type.Base<ActiveStateSwitcher>();
  type.Field("States", &ComponentsActiveStateSwitcher::States);
}

void ComponentsActiveStateSwitcher::Apply(int index, bool selected) {
  const State& state = States[size_t(index)];
  for (Ref<Component> component : state.EnableOnActive)
    if (component) component->SetEnabled(selected);
  for (Ref<Component> component : state.DisableOnActive)
    if (component) component->SetEnabled(!selected);
}
