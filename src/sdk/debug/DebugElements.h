#pragma once

#include <functional>

#include "Common.h"

namespace engine {
class Button;
class Dropdown;
class Image;
class InputField;
class Slider;
class Text;
}  // namespace engine

// The rows of the debug panel. TSSDKDebug makes them from their templates and calls Init.
namespace TessaroSDK::Module::Debug {

using Check = std::function<bool()>;

// A row that follows something in the game.
class DebugObjectWithStateUpdate : public Component {
 public:
  Check ActivityCheck;  // what it shows; may be empty
  Check IsUpdateNeeded = [] { return false; };

  void InitUpdate(Check updateCheck, Check activityCheck);  // either may be empty; checks at once
  void RunActivityCheck();
  void Refresh();  // runs it while the row is active and an update is needed
  virtual void UpdateActivity(bool value) = 0;

  static void Describe(Type<DebugObjectWithStateUpdate>&) {}

 protected:
  void OnEnable() override { Refresh(); }
};

class DebugButton : public DebugObjectWithStateUpdate {
 public:
  void Init(const std::string& label, std::function<void()> action);
  void UpdateActivity(bool value) override;  // whether it can be pressed
  void Remove();                             // a click does nothing any more

  static void Describe(Type<DebugButton>& type);

 private:
  Ref<engine::Text> _label;
  Ref<engine::Button> _button;
};

// A label, which may be empty, above a rich text. Either gets automatic sizing while it has more than one line.
class DebugInfo : public DebugObjectWithStateUpdate {
 public:
  void Init(const std::string& label, std::function<std::string()> info);
  void UpdateActivity(bool) override;  // reads the text again

  static void Describe(Type<DebugInfo>& type);

 protected:
  void OnEnable() override { CheckSizingSoon(); }

 private:
  void CheckSizingSoon();
  Routine CheckSizing();

  Ref<engine::Text> _label, _info;
  std::function<std::string()> _getInfo;
  RoutineHandle _sizing;
};

struct SliderSetup {
  SliderSetup(float min, float max, float initial, bool isIntValue = false, bool isApplyValueFromStart = false)
      : Min(min),
        Max(max),
        Initial(engine::Clamp(initial, min, max)),
        IsIntValue(isIntValue),
        IsApplyValueFromStart(isApplyValueFromStart) {}

  float Min, Max, Initial;
  bool IsIntValue;
  bool IsApplyValueFromStart;  // the action gets the initial value too
};

class DebugSlider : public DebugObjectWithStateUpdate {
 public:
  void Init(const std::string& label, const SliderSetup& setup, std::function<void(float)> action);
  void UpdateActivity(bool value) override;  // whether it is shown; hidden, it goes on checking

  static void Describe(Type<DebugSlider>& type);

 private:
  void ShowValue(float value);

  Ref<Object> _body;  // all that is seen of it
  Ref<engine::Text> _label, _value;
  Ref<engine::Slider> _slider;
};

// A lamp.
class DebugStatus : public DebugObjectWithStateUpdate {
 public:
  void Init(const std::string& label, bool state);
  void UpdateActivity(bool value) override;
  bool State() const { return _state; }

  static void Describe(Type<DebugStatus>& type);

 private:
  Ref<engine::Text> _label, _value;  // the second may be missing
  Ref<engine::Image> _image;
  Color _onColor{0, 1, 0, 1}, _offColor{1, 0, 0, 1};
  bool _state = false;
};

// A lamp that a tap switches.
class DebugToggle : public DebugStatus {
 public:
  void Init(const std::string& label, bool state, std::function<void(bool)> action);

  static void Describe(Type<DebugToggle>& type);

 private:
  Ref<engine::Button> _button;
};

class DebugDropdown : public Component {
 public:
  void Init(const std::string& label, const std::vector<std::string>& options, int index,
            std::function<void(int)> action);

  static void Describe(Type<DebugDropdown>& type);

 private:
  Ref<engine::Text> _label;
  Ref<engine::Dropdown> _dropdown;
};

class DebugInputField : public Component {
 public:
  void Init(const std::string& label, const std::string& text, std::function<void(std::string)> action);

  static void Describe(Type<DebugInputField>& type);

 private:
  Ref<engine::Text> _label;
  Ref<engine::InputField> _inputField;
};

}  // namespace TessaroSDK::Module::Debug
