#pragma once

#include "Common.h"

class EnumerationsUtility {
 public:
  // The value's name, or its number when it has none.
  template <class E>
  static std::string GetName(E value) {
    for (const EnumName& each : EnumNames(E{}))
      if (each.Value == int(value)) return std::string(each.Name);
    return std::to_string(int(value));
  }
  // Takes exact names only, unless told otherwise.
  template <class E>
  static bool TryParse(std::string_view name, E& value, bool ignoreCase = false) {
    for (const EnumName& each : EnumNames(E{}))
      if (each.Name == name || (ignoreCase && engine::EqualsIgnoreCase(each.Name, name))) {
        value = E(each.Value);
        return true;
      }
    return false;
  }
};
