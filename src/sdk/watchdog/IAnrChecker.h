#pragma once

#include "Common.h"

// Which stalls are reported to analytics: none, only those that ended the last run, or all.
enum class AnrCheckerAnalyticsVerbosityLevel { None = 0, Minimal = 1, All = 2 };
constexpr auto EnumNames(AnrCheckerAnalyticsVerbosityLevel) {
  return std::to_array<EnumName>({{"None", 0}, {"Minimal", 1}, {"All", 2}});
}

// What the watchdog saw when the main thread stood still.
class IAnrCheckerData {
 public:
  virtual ~IAnrCheckerData() = default;
  virtual std::string GetDevice() const = 0;
  virtual std::string GetTitle() const = 0;  // the first thread's name
  virtual std::string GetStackTrace() const = 0;
};

// Watches the main thread for stalls. Its events are raised on that thread, once it runs again.
class IAnrChecker {
 public:
  virtual ~IAnrChecker() = default;
  Event<const IAnrCheckerData&> OnPossibleAnrDetected, OnFalseAnrDetected;

  virtual void StartChecking() = 0;
  virtual void StopChecking() = 0;
  // The watchdog is asked once; its answer holds until the program ends. False leaves no record.
  virtual bool WasAnrInPreviousSession(std::shared_ptr<IAnrCheckerData>& data) = 0;
  virtual void SetStackTraceMaxLinesNumber(int lines) = 0;  // of each thread, in what is kept for the next run
  virtual void SetLogAllThreads(bool all) = 0;
  virtual AnrCheckerAnalyticsVerbosityLevel GetEventSettings() const = 0;
  virtual void GenerateTestAnr() = 0;  // blocks the main thread for seconds; nothing in a release build
  virtual void SetEventSettings(AnrCheckerAnalyticsVerbosityLevel level) = 0;
  // As if the watchdog had reported this JSON text as a stall and then as a false alarm.
  virtual void GenerateFalsePositiveEvents(const std::string& stackTrace) = 0;
};
