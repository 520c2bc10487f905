#pragma once

#include "engine/data/Value.h"

// The SDK's form of JSON, for reports and for what outside services send: numbers with a point are floats, all letters
// outside ASCII are escaped, and so are slashes.
class JsonUtility {
 public:
  static engine::Value Deserialize(std::string_view json);  // null for what is no JSON
  static std::string Serialize(const engine::Value& value);
};
