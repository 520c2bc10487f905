#pragma once

#include "Common.h"

// Facts about the program that the device's system keeps.
class AppUtility {
 public:
  // The system's own preferences, where consent platforms leave their answers ("IABTCF_TCString"). Missing: "" and -1.
  std::string GetCachedStringValue(const std::string& key) const;
  int GetCachedIntValue(const std::string& key) const;

  int GetApiLevel() const;  // of the system
  int GetRamUsedByAppMb() const;
  void ForceCrash() const;  // to test crash reports; nothing in a release build
};

class AppNativePauseUtility {
 public:
  static void SetNativePause(bool paused);
};
