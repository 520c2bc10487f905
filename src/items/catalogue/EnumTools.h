#pragma once

#include "Common.h"

// The name of an enumeration's value as content spells it; its number when it has none.
template <class E>
std::string NameOf(E value) {
  for (const EnumName& entry : EnumNames(value))
    if (entry.Value == int(value)) return std::string(entry.Name);
  return std::to_string(int(value));
}

// Whether the flag is among those that are set.
template <class E>
constexpr bool HasFlag(E flags, E flag) {
  return (int(flags) & int(flag)) != 0;
}
