/*
 * Sorts link parameters by key without regard to case, and removes chosen keys. Both orders share
 * one sort and differ only in the function that gives each character its place.
 */
#include "analytics/deeplinks/LinkParameters.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "sdk/data/ValueUtility.h"

using engine::Value;

namespace {

// Only a to z are folded. Other bytes are read as unsigned, so those above 127 don't turn negative
// and sort first.
int CapitalCode(char c) { return c >= 'a' && c <= 'z' ? c - 'a' + 'A' : uint8_t(c); }

int PlaceInWords(char c) {
  const int code = CapitalCode(c);
  const bool isPunctuation = code < 128 && !(code >= '0' && code <= '9') && !(code >= 'A' && code <= 'Z');
  // Adding 128 lifts digits and letters above all ASCII punctuation: "_" stays 95, "0" goes from
  // 48 to 176, and "a", counted as "A", from 65 to 193.
  return isPunctuation ? code : 128 + code;
}

Value::Members Sorted(const Value::Members& parameters, int (*place)(char)) {
  const auto sorted = ValueUtility::ToSortedDictionary(parameters, [place](const std::string& a, const std::string& b) {
    // Keys that compare equal share one entry, which is how "Id" and "ID" become one.
    return std::ranges::lexicographical_compare(a, b, {}, place, place);
  });
  return {sorted.begin(), sorted.end()};
}

}  // namespace

Value::Members LinkParameters::SortedAsWords(const Members& parameters) { return Sorted(parameters, PlaceInWords); }
Value::Members LinkParameters::SortedByCode(const Members& parameters) { return Sorted(parameters, CapitalCode); }

// Works on its own copy, so the caller's parameters stay as they are unless they are moved in.
Value::Members LinkParameters::Without(Members parameters, std::string_view key) {
  std::erase_if(parameters, [key](const auto& each) { return engine::EqualsIgnoreCase(each.first, key); });
  return parameters;
}

Value::Members LinkParameters::WithoutAdvertisingIds(Members parameters) {
  return Without(Without(std::move(parameters), "idfa"), "advertising_id");
}
