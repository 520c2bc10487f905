/*
 * Wraps the engine's JSON reader and writer, adjusting the values after reading and the text after
 * writing.
 */
#include "sdk/data/JsonUtility.h"

#include <stdexcept>

using engine::Value;

namespace {

// Goes through lists and objects in place, narrowing fractional numbers to float precision;
// integers stay exact.
void RoundToFloats(Value& value) {
  if (value.IsList())
    for (Value& item : value.MakeList()) RoundToFloats(item);
  else if (value.IsObject())
    for (auto& [name, member] : value.MakeObject()) RoundToFloats(member);
  else if (value.IsNumber() && !value.IsInteger()) value = value.Float();
}

}  // namespace

Value JsonUtility::Deserialize(std::string_view json) {
  try {
    Value value = engine::ReadJson(json);
    RoundToFloats(value);
    return value;
  } catch (const std::runtime_error&) {
    return {};
  }
}

std::string JsonUtility::Serialize(const Value& value) {
  std::string json = engine::WriteJson(value, {.AsciiOnly = true});
  // JSON has slashes only inside strings, so the whole text can be searched. The insertion moves
  // the slash one place on, and + 2 steps past it.
  for (size_t slash = json.find('/'); slash != json.npos; slash = json.find('/', slash + 2))
    json.insert(slash, 1, '\\');
  return json;
}
