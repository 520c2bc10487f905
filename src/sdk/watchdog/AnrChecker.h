#pragma once

#include "sdk/watchdog/AnrCheckerSettings.h"
#include "sdk/watchdog/INativeAnrChecker.h"

// The bridge to the phone's watchdog.
class AnrCheckerAndroid {
 public:
  using Callback = INativeAnrChecker::ICallback;
  AnrCheckerAndroid(const CheckerSettings& settings, Callback onPossibleAnr, Callback onFalseAnr);

  INativeAnrChecker& Native() { return *_native; }
  const std::string& CachedStackTrace();  // asks only the first time

 private:
  std::unique_ptr<INativeAnrChecker> _native;
  std::optional<std::string> _cachedStackTrace;
};

// Reads the watchdog's reports on the watchdog's thread and raises them on the main one. There is one at a time: a
// second logs an error and does nothing.
class AnrChecker : public IAnrChecker {
 public:
  explicit AnrChecker(const CheckerSettings& settings);
  AnrChecker(const AnrChecker&) = delete;
  ~AnrChecker() override;

  void StartChecking() override;
  void StopChecking() override;
  bool WasAnrInPreviousSession(std::shared_ptr<IAnrCheckerData>& data) override;
  void SetStackTraceMaxLinesNumber(int lines) override;
  void SetLogAllThreads(bool all) override;
  AnrCheckerAnalyticsVerbosityLevel GetEventSettings() const override { return _verbosityLevel; }
  void GenerateTestAnr() override;
  void SetEventSettings(AnrCheckerAnalyticsVerbosityLevel level) override { _verbosityLevel = level; }
  void GenerateFalsePositiveEvents(const std::string& stackTrace) override;

 private:
  void OnPossibleAnr(const std::string& stackTrace);
  void OnFalseAnr(const std::string& stackTrace);
  void HandOver(const std::string& stackTrace, Event<const IAnrCheckerData&>& event);

  static inline bool _isAnyActive = false;
  AnrCheckerAnalyticsVerbosityLevel _verbosityLevel = AnrCheckerAnalyticsVerbosityLevel::None;
  const std::shared_ptr<bool> _alive = std::make_shared<bool>();  // reports on their way end with it
  std::optional<AnrCheckerAndroid> _bridge;
};

class AnrCheckerInitializer {
 public:
  static void BeforeSceneLoaded();  // starts the watchdog and binds it, unless its settings switch it off
};
