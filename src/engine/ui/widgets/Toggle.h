#pragma once

#include "engine/ui/widgets/Button.h"

namespace engine {

class ToggleGroup;

// A switch that is on or off.
class Toggle : public Selectable {
 public:
  Ref<Object> Mark;        // active while it is on
  Ref<Object> OffMark;     // active while it is off
  Ref<ToggleGroup> Group;  // of which one at a time is on
  SceneEvent<bool> Changed;
  Event<> Tapped;  // by a finger, whether that changes it or not

  bool IsOn() const { return _isOn; }
  void SetIsOn(bool on) { Set(on, true); }
  void SetIsOnWithoutNotify(bool on) { Set(on, false); }  // nor do those that it switches off

  static void Describe(Type<Toggle>& type);

 protected:
  void OnValidate() override;
  void OnPointerClick(const PointerEvent&) override;

 private:
  friend class ToggleGroup;
  void Join();
  void Set(bool on, bool notify);
  void ShowMarks();

  bool _isOn = false;
};

// Lets one of its toggles be on at a time: switching one on switches the others off.
class ToggleGroup : public Component {
 public:
  bool AllowNone = false;  // whether the one that is on can be switched off

  Toggle* Active() const;  // the one that is on, or null

  static void Describe(Type<ToggleGroup>& type);

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> _toggles;
};

}  // namespace engine
