/*
 * Reads numbers and truth values from loosely written text, and writes floats with a fixed number
 * of places. The parsers trim first and return nothing when the text doesn't fit. TryGetTypedValue
 * builds on them: it takes a value of the wanted kind directly and otherwise, except for strings,
 * parses its text.
 */
#include "sdk/data/ValueUtility.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"

using engine::Value;

// The result points into the caller's text and must not outlive it. Blanks alone give an empty
// view.
std::string_view ValueUtility::Trim(std::string_view text) {
  constexpr std::string_view Blanks = " \t\r\n\v\f";
  size_t first = text.find_first_not_of(Blanks);
  return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

std::optional<double> ValueUtility::ParseNumber(std::string_view text) {
  text = Trim(text);
  // A plus is dropped before parsing, but "+-5" keeps its own, so it can't turn into -5.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  double value = 0;
  return engine::ParseDouble(text, value) ? std::optional(value) : std::nullopt;
}

std::optional<int64_t> ValueUtility::ParseWhole(std::string_view text) {
  int64_t whole = 0;
  // Tried first because a double loses digits above 2^53: 9007199254740993 would become
  // 9007199254740992.
  if (engine::ParseInt64(Trim(text), whole)) return whole;
  std::optional<double> value = ParseNumber(text);  // "1e3", "7.0", "+5"
  // 7.5 and NaN fail the trunc test, and the limit keeps infinity and numbers beyond int64_t away
  // from the cast.
  return value && std::trunc(*value) == *value && std::abs(*value) < 9e18 ? std::optional(int64_t(*value))
                                                                          : std::nullopt;
}

std::optional<bool> ValueUtility::ParseBool(std::string_view text) {
  text = Trim(text);
  if (engine::EqualsIgnoreCase(text, "true")) return true;
  if (engine::EqualsIgnoreCase(text, "false")) return false;
  return {};
}

// Halves go to the even neighbour in the default rounding mode: 0.125 with 2 decimals becomes
// 12.5, then 12, then 0.12. Negative decimals round before the point, so 1234 with -2 gives 1200.
float ValueUtility::RoundToDecimal(float value, int decimals) {
  double scale = std::pow(10.0, decimals);
  return float(std::nearbyint(double(value) * scale) / scale);
}

std::string ValueUtility::ToStringInvariant(float value, int decimals, bool round) {
  return engine::format("{:.{}f}", round ? RoundToDecimal(value, decimals) : value, std::max(decimals, 0));
}

ValueUtility::Dictionary ValueUtility::ToDictionary(const Dictionary& pairs) {
  Value dictionary;
  dictionary.MakeObject();
  for (const auto& [key, value] : pairs) dictionary.Set(key, value);
  return dictionary.Fields();
}

template <class T>
bool ValueUtility::TryGetTypedValue(const Dictionary& values, std::string_view key, T& value) {
  for (const auto& [name, found] : values) {
    // The first entry with this key decides, even if its value can't be converted.
    if (name != key) continue;
    const std::string& text = found.Text();
    if constexpr (std::is_same_v<T, std::string>) {
      if (found.IsText()) return value = text, true;
    } else if constexpr (std::is_same_v<T, bool>) {
      if (found.IsBool()) return value = found.Bool(), true;
      if (std::optional<bool> parsed = ParseBool(text)) return value = *parsed, true;
    } else if constexpr (std::is_integral_v<T>) {
      std::optional<int64_t> whole = found.IsInteger() ? std::optional(found.Int64()) : ParseWhole(text);
      // 3000000000 is refused for an int instead of being cut to fit.
      if (whole && std::in_range<T>(*whole)) return value = T(*whole), true;
    } else {
      bool same = found.IsNumber() && !found.IsInteger() && found.IsFloat() == std::is_same_v<T, float>;
      if (std::optional<double> number = same ? found.Double() : ParseNumber(text)) return value = T(*number), true;
    }
    return false;
  }
  return false;
}

// The template's body is in this source file, so a type that callers elsewhere use needs its line
// here to link.
template bool ValueUtility::TryGetTypedValue(const Dictionary&, std::string_view, std::string&);
template bool ValueUtility::TryGetTypedValue(const Dictionary&, std::string_view, bool&);
template bool ValueUtility::TryGetTypedValue(const Dictionary&, std::string_view, int&);
template bool ValueUtility::TryGetTypedValue(const Dictionary&, std::string_view, int64_t&);
template bool ValueUtility::TryGetTypedValue(const Dictionary&, std::string_view, float&);
template bool ValueUtility::TryGetTypedValue(const Dictionary&, std::string_view, double&);
