#pragma once

#include <functional>
#include <memory>
#include <string>

// The calls that are made on the phone's watchdog, "com.tessaro.anrchecker.AnrChecker".
class INativeAnrChecker {
 public:
  // "com.tessaro.anrchecker.ICallback": gets a report (see AnrCheckerData.h) on the watchdog's own thread.
  using ICallback = std::function<void(const std::string& message)>;
  using Activity = const void*;  // the system's handle of the running program

  // Times are milliseconds.
  static std::unique_ptr<INativeAnrChecker> Create(int checkInterval, int checkTimeout, int healthCheckTimeout,
                                                   int logLevel, bool useAutoKilling, bool useAutoRestart,
                                                   bool logAllThreads, int maxStackLines, ICallback onPossibleAnr,
                                                   ICallback onFalseAnr);
  static Activity CurrentActivity();
  // Any thread but the main one must be made known to the system before it calls there.
  static void AttachCurrentThread();
  static void DetachCurrentThread();

  virtual ~INativeAnrChecker() = default;  // no callback runs once it has returned
  virtual void setContext(Activity activity) = 0;
  virtual void start() = 0;
  virtual void stop() = 0;
  virtual void generateTestAnr() = 0;
  virtual std::string getCashedStackTrace() = 0;  // the last run's stall; empty when it had none
  virtual void setStackTraceMaxLinesNumber(int lines) = 0;
  virtual void setLogAllThreads(bool all) = 0;
};
