#pragma once

#include "engine/ui/widgets/Button.h"

namespace engine {

class Text;

struct DropdownOption {
  std::string Text;
  Ref<Texture> Icon;
  static void Describe(Type<DropdownOption>& type);
};

// Shows one of several options; a tap opens the list of them, a tap elsewhere closes it. The list is made when it
// opens.
class Dropdown : public Selectable {
 public:
  std::vector<DropdownOption> Options;
  Ref<engine::Text> Caption;  // shows the chosen option; a child
  SceneEvent<int> Changed;    // with the place of the chosen option

  int Value() const { return _value; }
  void SetValue(int value);
  void SetValueWithoutNotify(int value) { _value = value; }
  void SetOptions(const std::vector<std::string>& texts);

  void Open();
  void Close();

  bool TakeChanges() override;
  static void Describe(Type<Dropdown>& type);

 protected:
  void OnPointerClick(const PointerEvent&) override;
  void OnDisable() override;

 private:
  int _value = 0;
  Ref<Object> _list;
};

}  // namespace engine
