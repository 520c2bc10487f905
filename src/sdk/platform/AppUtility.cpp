/*
 * Passes questions about the program and its system on to AppBridge and the engine's Device;
 * AppUtility keeps no state of its own.
 */
#include "sdk/platform/AppUtility.h"

#include "engine/device/Device.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "standins/AppBridge.h"

std::string AppUtility::GetCachedStringValue(const std::string& key) const {
  return AppBridge::GetPreferenceString(key);
}
// A stored -1 can't be told from a missing key.
int AppUtility::GetCachedIntValue(const std::string& key) const { return AppBridge::GetPreferenceInt(key, -1); }

int AppUtility::GetApiLevel() const {
  int level = AppBridge::ApiLevel;
  Tessaro::Logger().LogInfo(format("Android API Level: {}", level));
  return level;
}

int AppUtility::GetRamUsedByAppMb() const { return engine::Device::UsedMemoryMb(); }

void AppUtility::ForceCrash() const {
#ifndef NDEBUG
  // Ends the process at once: it can't be caught like an exception, and no destructors run.
  std::abort();
#endif
}

void AppNativePauseUtility::SetNativePause(bool paused) {
  static bool isPaused = false;
  if (std::exchange(isPaused, paused) != paused)
    Tessaro::Logger().LogError("Native pausing on Android not implemented");
}
