#pragma once

#include "items/upgrades/UpgradeTableSO.h"

// Holds one authored value for others on the object.
class VariableType : public Component {
 public:
  UpgradeableParameter::ValueTypes ValueType = UpgradeableParameter::ValueTypes::Int;
  int ValueI = 0;
  float ValueF = 0;
  std::string ValueS;

  int GetInt() const { return ValueI; }
  float GetFloat() const { return ValueF; }
  std::string GetString() const { return ValueS; }
  template <class T>
  T GetValue() const {  // the field of that type, whatever ValueType says
    if constexpr (std::is_same_v<T, int>) return ValueI;
    else if constexpr (std::is_same_v<T, float>) return ValueF;
    else if constexpr (std::is_same_v<T, std::string>) return ValueS;
    else return T{};
  }

  static void Describe(Type<VariableType>& type);
};
