/*
 * Splits an absolute address into scheme, host, path and query, and escapes or unescapes single
 * parts. Parse checks the scheme and the escaping of the whole text before it cuts anything off,
 * then takes away fragment, query and host until the path is left. Checking and unescaping both
 * rely on EscapedByte, so they agree on what an escape is.
 */
#include "analytics/deeplinks/Uri.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Text.h"

namespace {

bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsOneOf(char c, std::string_view these) { return these.find(c) != these.npos; }

// The byte that a text like "%2F..." begins with.
std::optional<char> EscapedByte(std::string_view text) {
  if (text.size() < 3 || text[0] != '%') return {};
  uint8_t byte = 0;
  const char* end = text.data() + 3;
  // Both digits must be read for ptr to reach end, so "%2F" gives "/" and "%2G" gives nothing.
  return std::from_chars(text.data() + 1, end, byte, 16).ptr == end ? std::optional(char(byte)) : std::nullopt;
}

bool IsEscapedWell(std::string_view text) {
  for (size_t i = 0; i < text.size(); ++i) {
    // Without the cast, a signed char from 0x80 up would be negative and count as a control
    // character.
    if (uint8_t(text[i]) <= ' ' || IsOneOf(text[i], "\"<>\\^`{|}\x7F")) return false;
    if (text[i] == '%' && !EscapedByte(text.substr(i))) return false;
  }
  return true;
}

bool IsScheme(std::string_view text) {
  return !text.empty() && IsLetter(text[0]) &&
         std::ranges::all_of(text, [](char c) { return IsLetter(c) || IsDigit(c) || IsOneOf(c, "+-."); });
}

// Without user and port; nothing when the port is no number.
std::optional<std::string_view> HostOf(std::string_view authority) {
  if (size_t at = authority.rfind('@'); at != authority.npos) authority.remove_prefix(at + 1);
  // In "[::1]:80" the search starts at the "]", so the colons inside the brackets aren't taken for
  // the port's.
  const size_t colon = authority.find(':', authority.starts_with('[') ? authority.find(']') : 0);
  if (colon != authority.npos && !std::ranges::all_of(authority.substr(colon + 1), IsDigit)) return {};
  return authority.substr(0, colon);
}

}  // namespace

std::optional<Uri> Uri::Parse(std::string_view text) {
  const size_t colon = text.find(':');
  if (colon == text.npos || !IsScheme(text.substr(0, colon)) || !IsEscapedWell(text)) return {};
  Uri uri;
  uri.Scheme = engine::ToLower(text.substr(0, colon));
  // The fragment goes first, so a "?" inside it starts no query; colon still fits, since a valid
  // scheme holds no "#".
  text = text.substr(0, text.find('#')).substr(colon + 1);
  if (size_t mark = text.find('?'); mark != text.npos) {
    uri.Query = text.substr(mark + 1);
    text = text.substr(0, mark);
  }
  if (text.starts_with("//")) {
    const size_t slash = text.find('/', 2);
    const std::optional<std::string_view> host = HostOf(text.substr(0, slash).substr(2));
    if (!host) return {};
    uri.Host = engine::ToLower(*host);
    text = slash == text.npos ? "/" : text.substr(slash);
  }
  uri.Path = text;
  if (uri.Host.empty() && (uri.Scheme == "http" || uri.Scheme == "https")) return {};
  return uri;
}

std::string Uri::Escape(std::string_view text) {
  std::string escaped;
  for (char c : text)
    if (IsLetter(c) || IsDigit(c) || IsOneOf(c, "-._~")) escaped += c;
    else escaped += engine::format("%{:02X}", uint8_t(c));
  return escaped;
}

std::string Uri::Unescape(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    const std::optional<char> byte = EscapedByte(text);
    // Decodes in one pass: "%2541" becomes "%41", not "A".
    plain += byte.value_or(text[0]);
    text.remove_prefix(byte ? 3 : 1);
  }
  return plain;
}
