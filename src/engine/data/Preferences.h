#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// Small values that outlive the program, one file a player folder. A missing key, or one that holds another kind, gives
// the default.
//
// Changes stay in memory until a Flush. All flushes of one frame become one write at its end, so that what belongs
// together, a charge and its goods, is stored together. The write is atomic and durable, and another thread waits for
// the disk. The file before it is kept as the last good one, unless a key was deleted: that must not come back.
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
  static void Flush();
  // Makes the write that a Flush asked for now, and waits for it: before going to the background, closing or opening.
  // False, with a message, when it failed; everything stays in memory and the next flush tries again.
  static bool Finish();

  // For an owner who finds his text damaged or gone: what the last good file has under that key; else empty.
  static std::string LastGoodText(std::string_view key);
  static void KeepLastGood(bool keep);  // as it is, whatever is written, while he hasn't looked yet

  // Reads the file of that folder, made when missing. One that can't be read is set aside, never overwritten, and the
  // last good one takes its place.
  static void Open(std::filesystem::path folder);
  static std::filesystem::path Folder();

  static void EndFrame();  // for the frame loop
};

}  // namespace engine
