#pragma once

#include <stdexcept>

#include "items/catalogue/EnumTools.h"

// A value of an item that never changes. Only the field that ValueType names counts.
struct StaticParameter {
  enum class ValueTypes { Int = 0, Float = 1, String = 2 };

  std::string Key;
  ValueTypes ValueType = ValueTypes::Int;
  int ValueI = 0;
  float ValueF = 0;
  std::string ValueS;

  // Of int, float or std::string. Throws when the parameter holds another type.
  template <class T>
  T GetValue() const {
    auto check = [this](ValueTypes wanted, const char* name) {
      if (ValueType != wanted)
        throw std::logic_error(format("Incorrect type, get {} when type is {}", name, NameOf(ValueType)));
    };
    if constexpr (std::is_same_v<T, int>) return check(ValueTypes::Int, "Int"), ValueI;
    else if constexpr (std::is_same_v<T, float>) return check(ValueTypes::Float, "Float"), ValueF;
    else if constexpr (std::is_same_v<T, std::string>) return check(ValueTypes::String, "String"), ValueS;
    else throw std::logic_error("Unsupported type " + std::string(engine::TypeNameIn(engine::detail::Spelling<T>())));
  }

  static void Describe(Type<StaticParameter>& type);
};
constexpr auto EnumNames(StaticParameter::ValueTypes) {
  return std::to_array<EnumName>({{"Int", 0}, {"Float", 1}, {"String", 2}});
}

// A data asset that belongs to an item.
struct StaticData {
  std::string Key;
  Ref<DataAsset> Value;

  static void Describe(Type<StaticData>& type);
};
