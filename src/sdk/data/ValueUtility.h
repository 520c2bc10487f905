#pragma once

#include <map>
#include <optional>

#include "engine/data/Value.h"

// Numbers and maps of values, read and written the same everywhere.
class ValueUtility {
 public:
  using Dictionary = engine::Value::Members;

  static std::string_view Trim(std::string_view text);  // without blanks around it

  // Numbers in any usual style: blanks around, a sign, a point, an exponent. Nothing for other texts, those with a
  // comma among them.
  static std::optional<int64_t> ParseWhole(std::string_view text);
  static std::optional<double> ParseNumber(std::string_view text);
  static std::optional<bool> ParseBool(std::string_view text);  // "true" or "false", in any letters

  // With that many places behind the point. Rounded to even first, if wanted.
  static std::string ToStringInvariant(float value, int decimals, bool round = false);
  static float RoundToDecimal(float value, int decimals);

  // Later values replace earlier ones of the same key.
  static Dictionary ToDictionary(const Dictionary& pairs);
  template <class Less = std::less<>>
  static std::map<std::string, engine::Value, Less> ToSortedDictionary(const Dictionary& pairs, Less less = {}) {
    std::map<std::string, engine::Value, Less> sorted(less);
    for (const auto& [key, value] : pairs) sorted.insert_or_assign(key, value);
    return sorted;
  }

  // False when there is no such key, or its value is neither a T nor a text that reads as one.
  template <class T>
  static bool TryGetTypedValue(const Dictionary& values, std::string_view key, T& value);
};
