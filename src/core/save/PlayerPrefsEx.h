/*
 * Stores a bool as the number 1 or 0 and a 64-bit integer as decimal text, on top of the plain
 * preferences.
 */
#pragma once

#include "Common.h"
#include "engine/data/Preferences.h"

// Preferences of two more kinds. Neither setter flushes.
class PlayerPrefsEx {
 public:
  static bool GetBool(std::string_view key, bool fallback = false) {
    // Only 1 is true: a stored 2 reads as false.
    return engine::Preferences::GetInt(key, fallback) == 1;
  }
  static void SetBool(std::string_view key, bool value) { engine::Preferences::SetInt(key, value); }
  static int64_t GetLong(std::string_view key, int64_t fallback = 0) {
    int64_t value = fallback;
    engine::ParseInt64(engine::Preferences::GetText(key), value);
    return value;
  }
  static void SetLong(std::string_view key, int64_t value) { engine::Preferences::SetText(key, std::to_string(value)); }
};
