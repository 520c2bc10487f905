#pragma once

#include <optional>
#include <string>
#include <string_view>

// The parts of an absolute address: scheme://user@host:port/path?query#fragment.
struct Uri {
  std::string Scheme, Host;  // in small letters
  std::string Path;          // as written; "/" where nothing follows the host
  std::string Query;         // as written, without its "?"

  // Nothing for a text without a scheme, or with a letter that should have been escaped.
  static std::optional<Uri> Parse(std::string_view text);
  std::string LocalPath() const { return Unescape(Path); }

  static std::string Escape(std::string_view text);    // so that it stays one segment, key or value
  static std::string Unescape(std::string_view text);  // a "%" that escapes nothing stays, and so does "+"
};
