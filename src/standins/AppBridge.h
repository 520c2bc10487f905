#pragma once

#include <map>
#include <string>

#include "Common.h"
#include "engine/data/Value.h"

// What the SDK asks of a phone's system directly.
class AppBridge {
 public:
  static inline int ApiLevel = 30;

  // Preferences that all programs' parts share; a consent platform leaves its answers there. They last for one run.
  static inline std::map<std::string, engine::Value> Preferences;
  static std::string GetPreferenceString(const std::string& key) {
    return Preferences.contains(key) ? Preferences[key].Text() : "";
  }
  static int GetPreferenceInt(const std::string& key, int fallback) {
    return Preferences.contains(key) ? Preferences[key].Int() : fallback;
  }
};
