#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Remembers texts by their hashes, to see whether they have changed since.
class SaveUtility {
 public:
  static int32_t HashOf(std::string_view text);  // of its UTF-16 letters; stored, so it never changes

  static bool HashExists(const std::string& key);
  static int32_t GetHash(const std::string& key);
  static void SaveHash(const std::string& key, std::string_view text);  // without a flush
};
