#pragma once

#include "sdk/kernel/SettingsAsset.h"
#include "sdk/watchdog/IAnrChecker.h"

// How the main thread is watched. Times are milliseconds.
struct CheckerSettings {
  int CheckInterval = 1500;
  int CheckTimeout = 2000;                            // standing still for this long is a possible stall
  int HealthCheckTimeout = 800;                       // going on within this much more makes it a false alarm
  bool UseAutoKilling = true, UseAutoRestart = true;  // for a phone's watchdog; a desktop's ends nothing
  bool LogAllThreads = false;
  int MaxLinesNumberForStackTraceCache = 3;  // of each thread, for the next run; a negative number means 3
  AnrCheckerAnalyticsVerbosityLevel AnalyticsVerbosityLevel = AnrCheckerAnalyticsVerbosityLevel::Minimal;
  int LogLevel = 1;  // the watchdog's own, 0 in detail; set at the start

  void EnableLogging(bool enable) { LogLevel = enable ? 0 : 1; }
  void SetAnalyticsVerbosityLevel(AnrCheckerAnalyticsVerbosityLevel level) { AnalyticsVerbosityLevel = level; }

  static void Describe(Type<CheckerSettings>& type);
};

class AnrCheckerSettings : public SingletonSettingsAsset<AnrCheckerSettings> {
 public:
  bool IsEnabled = true;
  ::CheckerSettings CheckerSettings;

  static void Describe(Type<AnrCheckerSettings>& type);
};
