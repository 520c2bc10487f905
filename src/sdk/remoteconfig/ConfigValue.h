#pragma once

#include <map>
#include <memory>
#include <optional>
#include <span>

#include "Common.h"
#include "engine/data/Value.h"

// A remote value: a text that is read as what is wanted. What doesn't read gives false, 0 or nothing.
class ConfigValue {
 public:
  ConfigValue() = default;
  ConfigValue(std::string text) : Value(text), StringValue(std::move(text)) {}
  ConfigValue(const char* text) : ConfigValue(std::string(text)) {}
  ConfigValue(engine::Value value);

  engine::Value Value;
  std::string StringValue;

  bool BoolValue() const;
  int IntValue() const;
  int64_t LongValue() const;
  float FloatValue() const { return float(DoubleValue()); }
  double DoubleValue() const;                                         // takes a comma for the point
  std::vector<uint8_t> BytesValue() const;                            // from Base64
  std::optional<int> GetEnum(std::span<const EnumName> names) const;  // exact names only
  template <class E>
  E GetEnum() const {
    return E(GetEnum(EnumNames(E{})).value_or(0));
  }
};

using ConfigValues = std::map<std::string, ConfigValue>;  // by key
