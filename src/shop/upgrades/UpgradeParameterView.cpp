/*
 * Fills one row of an upgrade dialog and turns parameter values into text. The dialog gets the
 * wording from the static helpers and passes finished strings to SetData, which also picks the
 * colour of the next value.
 */
#include "shop/upgrades/UpgradeParameterView.h"

#include "engine/ui/Text.h"
#include "items/upgrades/UpgradeTableSO.h"

void UpgradeParameterView::SetData(std::string_view name, std::string_view valueText, std::string_view nextValueText) {
  NameView->SetText(engine::ToUpper(name));
  ValueView->SetText(valueText);
  NextValueView->SetText(nextValueText);
  // The authored colour is saved before the first overwrite; taken later, it could be
  // UnchangedColor itself.
  if (!_changedColor) _changedColor = NextValueView->Color;
  // The texts are compared, not the numbers, so values that round to the same text count as
  // unchanged.
  NextValueView->Color = UnchangedColor && nextValueText == valueText ? *UnchangedColor : *_changedColor;
}

std::string UpgradeParameterView::NameOf(const UpgradeableParameter& parameter) {
  return parameter.Name.empty() ? parameter.PPKey : parameter.Name;
}

std::string UpgradeParameterView::ValueText(const UpgradeableParameter& parameter, int level) {
  switch (parameter.ValueType) {
    case UpgradeableParameter::ValueTypes::Int: return std::to_string(parameter.GetValueI(level));
    case UpgradeableParameter::ValueTypes::Float: return NumberText(parameter.GetValueF(level));
    case UpgradeableParameter::ValueTypes::String: return parameter.GetValueS(level);
  }
  return "";
}

std::string UpgradeParameterView::NumberText(float value) {
  // 0.12345678 becomes 1234.5678, is rounded to 1235 and comes out as 0.1235.
  return format("{}", float(std::nearbyint(double(value) * 10000) / 10000));
}

void UpgradeParameterView::Describe(Type<UpgradeParameterView>& type) {
  using Me = UpgradeParameterView;
  type.Field("NameView", &Me::NameView);
  type.Field("ValueView", &Me::ValueView);
  type.Field("NextValueView", &Me::NextValueView);
  type.Field("SelectionFrame", &Me::SelectionFrame);
  type.Field("UnchangedColor", &Me::UnchangedColor);
}
