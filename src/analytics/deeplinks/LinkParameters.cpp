#include "analytics/deeplinks/LinkParameters.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "sdk/data/ValueUtility.h"

using engine::Value;

namespace {

int CapitalCode(char c) { return c >= 'a' && c <= 'z' ? c - 'a' + 'A' : uint8_t(c); }

int PlaceInWords(char c) {
  const int code = CapitalCode(c);
  const bool isPunctuation = code < 128 && !(code >= '0' && code <= '9') && !(code >= 'A' && code <= 'Z');
  return isPunctuation ? code : 128 + code;
}

Value::Members Sorted(const Value::Members& parameters, int (*place)(char)) {
  const auto sorted = ValueUtility::ToSortedDictionary(parameters, [place](const std::string& a, const std::string& b) {
    return std::ranges::lexicographical_compare(a, b, {}, place, place);
  });
  return {sorted.begin(), sorted.end()};
}

bool IsAdvertisingId(std::string_view key) {
  return engine::EqualsIgnoreCase(key, "idfa") || engine::EqualsIgnoreCase(key, "advertising_id");
}

void DropIds(Value& value) {
  if (value.IsText()) value = LinkParameters::WithoutIdsInQuery(value.Text());
  else if (value.IsList()) std::ranges::for_each(value.MakeList(), DropIds);
  else if (value.IsObject()) value = LinkParameters::WithoutAdvertisingIds(std::move(value.MakeObject()));
}

}  // namespace

Value::Members LinkParameters::SortedAsWords(const Members& parameters) { return Sorted(parameters, PlaceInWords); }
Value::Members LinkParameters::SortedByCode(const Members& parameters) { return Sorted(parameters, CapitalCode); }

Value::Members LinkParameters::WithoutAdvertisingIds(Members parameters) {
  std::erase_if(parameters, [](const auto& each) { return IsAdvertisingId(each.first); });
  for (auto& [key, value] : parameters) DropIds(value);
  return parameters;
}

std::string LinkParameters::WithoutIdsInQuery(std::string_view link) {
  std::string kept(link.substr(0, link.find('?')));
  link.remove_prefix(kept.size());
  char separator = '?';
  while (!link.empty() && link[0] != '#') {
    const std::string_view pair = link.substr(0, link.find_first_of("&#", 1)).substr(1);
    link.remove_prefix(pair.size() + 1);
    if (!IsAdvertisingId(pair.substr(0, pair.find('=')))) (kept += std::exchange(separator, '&')) += pair;
  }
  return kept += link;
}

Value::Members LinkParameters::Without(Members parameters, std::string_view key) {
  std::erase_if(parameters, [key](const auto& each) { return engine::EqualsIgnoreCase(each.first, key); });
  return parameters;
}
