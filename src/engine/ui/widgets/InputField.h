#pragma once

#include "engine/ui/widgets/Button.h"

namespace engine {

class Text;

// A line that is typed. A tap begins typing; Return, Escape or a tap elsewhere ends it.
class InputField : public Selectable {
 public:
  Ref<Text> Label;                    // shows what is typed; a child
  Ref<Object> Placeholder;            // shown while it is empty and not being typed
  int Limit = 0;                      // letters; 0: as many as you like
  SceneEvent<std::string> Changed;    // after every letter
  SceneEvent<std::string> Submitted;  // with Return

  const std::string& Value() const { return _value; }
  void SetValue(std::string_view value);
  void SetValueWithoutNotify(std::string_view value) { _value.assign(value); }
  bool IsTyping() const { return _typing; }

  bool TakeChanges() override;
  static void Describe(Type<InputField>& type);
  InputField() { PressedScale = 1; }

 protected:
  void OnPointerClick(const PointerEvent&) override { SetTyping(IsInteractable()); }
  void OnFrame() override;
  void OnDisable() override;

 private:
  void SetTyping(bool typing);

  std::string _value, _shown;
  bool _typing = false;
  float _blink = 0, _repeat = 0;
};

}  // namespace engine
