/*
 * Parses, formats, compares and hashes text without asking the locale. Letters change case byte by
 * byte, numbers go through from_chars and to_chars, and Suggest builds the tail of an error
 * message from the edit distance between a name and the known ones.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>
#include <vector>

namespace engine {

// Colons are looked for only before the first '<', so those in a template argument don't count: "T
// = engine::Box<a::B>]" gives "Box<a::B>". A spelling without "T = " comes back whole.
std::string_view TypeNameIn(std::string_view spelling) {
  size_t start = spelling.find("T = ");
  if (start == std::string_view::npos) return spelling;
  std::string_view name = spelling.substr(start + 4);
  name = name.substr(0, name.find_first_of(";]"));
  std::string_view bare = name.substr(0, name.find('<'));
  size_t colons = bare.rfind("::");
  return colons == std::string_view::npos ? name : name.substr(colons + 2);
}

std::string ToLower(std::string_view text) {
  std::string result(text);
  for (char& c : result)
    if (c >= 'A' && c <= 'Z') c = char(c + 32);
  return result;
}

std::string ToUpper(std::string_view text) {
  std::string result(text);
  // Works on UTF-8 pairs and keeps the length. C3 B7 is left out because it is the division sign.
  // From р on the lead byte changes too: D1 80 becomes D0 A0. The second byte of a pair matches no
  // case on its own turn.
  for (size_t i = 0; i < result.size(); ++i) {
    auto byte = [&](size_t at) { return at < result.size() ? uint8_t(result[at]) : uint8_t(0); };
    uint8_t a = byte(i), b = byte(i + 1);
    if (a >= 'a' && a <= 'z') result[i] = char(a - 32);
    else if (a == 0xC3 && b >= 0xA0 && b <= 0xBE && b != 0xB7) result[i + 1] = char(b - 0x20);             // à to þ
    else if (a == 0xD0 && b >= 0xB0 && b <= 0xBF) result[i + 1] = char(b - 0x20);                          // а to п
    else if (a == 0xD1 && b >= 0x80 && b <= 0x8F) result[i] = char(0xD0), result[i + 1] = char(b + 0x20);  // р to я
    else if (a == 0xD1 && b >= 0x90 && b <= 0x9F) result[i] = char(0xD0), result[i + 1] = char(b - 0x10);  // ѐ to џ
  }
  return result;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) { return ToLower(a) == ToLower(b); }

namespace {

template <class T>
bool Parse(std::string_view text, T& value) {
  // from_chars takes a minus but no plus.
  if (text.starts_with('+')) text.remove_prefix(1);
  T parsed{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
  // The end must be reached as well, or "12px" would pass as 12.
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return false;
  value = parsed;
  return true;
}

template <class T>
std::string ShortestOf(T value) {
  char buffer[64];
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

}  // namespace

bool ParseInt(std::string_view text, int& value) { return Parse(text, value); }
bool ParseInt64(std::string_view text, int64_t& value) { return Parse(text, value); }
bool ParseFloat(std::string_view text, float& value) { return Parse(text, value); }
bool ParseDouble(std::string_view text, double& value) { return Parse(text, value); }
std::string Shortest(float value) { return ShortestOf(value); }
std::string Shortest(double value) { return ShortestOf(value); }

std::string Grouped(int64_t value) {
  std::string digits = std::to_string(value);
  // Stops before the sign: -12500 becomes "-12 500", while -500 gets no space behind its minus.
  for (int at = int(digits.size()) - 3, first = value < 0 ? 1 : 0; at > first; at -= 3)
    digits.insert(size_t(at), 1, ' ');
  return digits;
}

static std::string_view Nearest(std::string_view text, std::span<const std::string_view> candidates) {
  std::string wanted = ToLower(text);
  std::string_view best;
  // Allows slips in a third of the name's length, but at least two: nine letters may differ by 3.
  // The strict comparison below keeps the first of equally near candidates.
  size_t least = std::max<size_t>(2, text.size() / 3) + 1;
  for (std::string_view candidate : candidates) {
    std::string other = ToLower(candidate);
    std::vector<size_t> row(other.size() + 1);
    for (size_t j = 0; j <= other.size(); ++j) row[j] = j;
    for (size_t i = 1; i <= wanted.size(); ++i) {
      size_t corner = row[0];
      row[0] = i;
      for (size_t j = 1; j <= other.size(); ++j) {
        // One row serves the whole table, so the old value is saved before it is overwritten: it
        // is the diagonal neighbour of the next column.
        size_t above = row[j];
        row[j] = std::min({row[j] + 1, row[j - 1] + 1, corner + (wanted[i - 1] != other[j - 1])});
        corner = above;
      }
    }
    if (row[other.size()] < least) least = row[other.size()], best = candidate;
  }
  return best;
}

std::string Suggest(std::string_view name, std::span<const std::string_view> known) {
  constexpr size_t few = 12;
  if (const std::string_view near = Nearest(name, known); !near.empty()) return format("; did you mean \"{}\"?", near);
  if (known.empty() || known.size() > few) return "";
  std::string all;
  for (std::string_view each : known) all += format("{}{}", all.empty() ? "" : ", ", each);
  return format("; there {} {}", known.size() > 1 ? "are" : "is only", all);
}

uint32_t HashOf(std::string_view text) {
  uint32_t hash = 2166136261u;
  // FNV-1a. Without the cast a signed char above 127 would flip the upper bits too.
  for (char c : text) hash = (hash ^ uint8_t(c)) * 16777619u;
  hash &= 0x7fffffff;
  return hash ? hash : 1;
}

}  // namespace engine
