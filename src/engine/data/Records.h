#pragma once

#include "engine/data/Type.h"

namespace engine {

// Saved records as JSON text: members in the order that Describe lists them, exact names, enumerations as numbers; a
// text that is none is "", an absent optional record null. Reading ignores unknown members and leaves missing ones as
// they are.
template <class T>
std::string ToJson(const T& record, const JsonStyle& style = {}) {
  return WriteJson(WriteRecord(*detail::RecordOf<T>(), &record), style);
}

// Throws a text when it is no JSON or no object; the record is then as it was.
template <class T>
void FromJson(std::string_view text, T& record) {
  Value value = ReadJson(text);
  if (!value.IsObject()) throw std::runtime_error("an object is wanted, not " + std::string(value.KindName()));
  ReadRecord(*detail::RecordOf<T>(), &record, value, {});
}

}  // namespace engine
