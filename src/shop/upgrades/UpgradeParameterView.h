#pragma once

#include "Common.h"

struct UpgradeableParameter;
namespace engine {
class Text;
}

// A row of a dialog: what a figure is called, what it is now, and what it becomes. See templates/shop/parameter-row.
class UpgradeParameterView : public Component {
 public:
  Ref<engine::Text> NameView, ValueView, NextValueView;
  Ref<Object> SelectionFrame;
  std::optional<Color> UnchangedColor;  // of a next value that is the present one

  void SetData(std::string_view name, std::string_view valueText, std::string_view nextValueText);
  void Select() { SelectionFrame->SetActive(true); }
  void Deselect() { SelectionFrame->SetActive(false); }

  // How rows word things. Fractions have at most four places.
  static std::string NameOf(const UpgradeableParameter& parameter);
  static std::string ValueText(const UpgradeableParameter& parameter, int level);
  static std::string NumberText(float value);

  static void Describe(Type<UpgradeParameterView>& type);

 private:
  std::optional<Color> _changedColor;  // as it was authored
};
