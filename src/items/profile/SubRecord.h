#pragma once

#include <optional>

// A sub-record of the save is absent until its owner first needs it, and again after another save was taken in. It then
// reads like a new one, and the first change makes it.
template <class T>
const T& ReadPart(const std::optional<T>& part) {
  static const T empty;
  return part ? *part : empty;
}

template <class T>
T& OwnPart(std::optional<T>& part) {
  return part ? *part : part.emplace();
}
