#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// Small values that outlive the program, one file a player folder. Changes stay in memory until Flush, which is atomic
// and durable; the last good file is kept beside it. A missing key, or one that holds another kind, gives the default.
class Preferences {
 public:
  static int GetInt(std::string_view key, int fallback = 0);
  static float GetFloat(std::string_view key, float fallback = 0);
  static std::string GetText(std::string_view key, std::string_view fallback = "");
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetText(std::string_view key, std::string_view value);
  static bool Has(std::string_view key);
  static void Delete(std::string_view key);
  static void DeleteAll();
  // Writes what changed. False, with a message, when it can't; everything stays in memory and the next flush tries
  // again.
  static bool Flush();

  // Reads the file of that folder, made when missing. One that can't be read is set aside, never overwritten, and the
  // last good one takes its place.
  static void Open(std::filesystem::path folder);
  static std::filesystem::path Folder();
};

}  // namespace engine
