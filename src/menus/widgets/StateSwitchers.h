#pragma once

#include "Common.h"

// Switches a view between named looks. Until the first choice the view is as it was authored. What several states list
// ends up as the last of them leaves it. Scenes call SelectState with a name, or SelectStateAt with a number.
class ActiveStateSwitcher : public Component {
 public:
  int SelectedState() const { return _selectedState; }  // -1: none
  void SelectState(std::string_view name);
  void SelectState(int index);  // below 0 selects none

  static void Describe(Type<ActiveStateSwitcher>& type);

 protected:
  virtual int Count() const = 0;
  virtual const std::string& NameOf(int index) const = 0;
  virtual void Apply(int index, bool selected) = 0;

 private:
  int _selectedState = -1;
  int _choices = 0;  // tells when a listener has chosen anew
};

// By switching objects on and off:
//
//   { "type": "ObjectsActiveStateSwitcher", "States": [
//     { "Name": "locked", "EnableOnActive": ["Lock"], "DisableOnActive": ["Price"] }, { "Name": "unlocked" } ] }
class ObjectsActiveStateSwitcher : public ActiveStateSwitcher {
 public:
  struct StateEvents {
    SceneEvent<> CallOnActive, CallOnDisable;  // one of the two at every choice
    static void Describe(Type<StateEvents>& type);
  };
  struct State {
    std::string Name;
    std::vector<Ref<Object>> EnableOnActive, DisableOnActive;  // the other way round while another is selected
    bool EventsEnabled = false;
    StateEvents Events;
    static void Describe(Type<State>& type);
  };

  std::vector<State> States;

  static void Describe(Type<ObjectsActiveStateSwitcher>& type);

 protected:
  int Count() const override { return int(States.size()); }
  const std::string& NameOf(int index) const override { return States[size_t(index)].Name; }
  void Apply(int index, bool selected) override;
};

// By enabling and disabling components.
class ComponentsActiveStateSwitcher : public ActiveStateSwitcher {
 public:
  struct State {
    std::string Name;
    std::vector<Ref<Component>> EnableOnActive, DisableOnActive;
    static void Describe(Type<State>& type);
  };

  std::vector<State> States;

  static void Describe(Type<ComponentsActiveStateSwitcher>& type);

 protected:
  int Count() const override { return int(States.size()); }
  const std::string& NameOf(int index) const override { return States[size_t(index)].Name; }
  void Apply(int index, bool selected) override;
};
