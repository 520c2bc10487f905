#pragma once

#include <optional>

#include "engine/data/Records.h"

// Reads remote values that hold JSON. Nothing for what can't be read.
class RemoteConfigJsonHelper {
 public:
  static std::optional<std::vector<std::string>> DeserializeListString(std::string_view json);  // ["a", "b"]

  template <class T>
  static std::optional<T> Deserialize(std::string_view json) {
    if constexpr (std::is_same_v<T, std::vector<std::string>>) {
      return DeserializeListString(json);
    } else {
      try {
        T value;
        engine::FromJson(json, value);
        return value;
      } catch (const std::runtime_error&) {
        return {};
      }
    }
  }
};
