#pragma once

#include <optional>

#include "engine/data/Value.h"

// Fills the parameters of reports. What is missing is left out, with an error unless it is optional.
class DictionaryExtensions {
 public:
  static void AddIfNotEmpty(engine::Value& map, const std::string& key, const engine::Value& value,
                            bool isOptional = false);
  template <class T>
  static void AddIfNotEmpty(engine::Value& map, const std::string& key, const std::optional<T>& value,
                            bool isOptional = false) {
    AddIfNotEmpty(map, key, value ? engine::Value(*value) : engine::Value(), isOptional);
  }
  static void AddIfNotEmptyOrMinusOne(engine::Value& map, const std::string& key, std::optional<int> value,
                                      bool isOptional = false);
};
