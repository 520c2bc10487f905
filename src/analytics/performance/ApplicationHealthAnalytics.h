/*
 * Declares the path of a health report: the handler hears a signal, the service filters it, and
 * each entered listener sends it to its provider under a fixed event name. Service and listeners
 * share the same four notices, so a report keeps its method and its parameters all the way.
 */
#pragma once

#include "analytics/framework/AnalyticsFamily.h"
#include "sdk/watchdog/IAnrChecker.h"

// The family of events on low memory and on stalls.

class IApplicationHealthNotices {
 public:
  virtual ~IApplicationHealthNotices() = default;
  virtual void LogLowMemoryEvent(const EventProperties& parameters) = 0;
  virtual void LogAnrDetected(const EventProperties& parameters) = 0;
  virtual void LogAnrFalsePositive(const EventProperties& parameters) = 0;
  virtual void LogAnrPreviousSession(const EventProperties& parameters) = 0;
};
// Adds nothing but a type to enter listeners under, which the service itself does not have.
class IApplicationHealthAnalytics : public IApplicationHealthNotices {};

class IApplicationHealthAnalyticsService : public IApplicationHealthNotices {
 public:
  // Only the service has this, because the level is applied once, before the listeners are told.
  virtual void SetAnrCheckerEventVerbosityLevel(AnrCheckerAnalyticsVerbosityLevel level) = 0;
};

class ApplicationHealthAnalyticsService : public IApplicationHealthAnalyticsService {
 public:
  void SetAnrCheckerEventVerbosityLevel(AnrCheckerAnalyticsVerbosityLevel level) override {
    _analyticsSendingVerbosityLevel = level;
  }
  void LogLowMemoryEvent(const EventProperties& parameters) override;
  void LogAnrDetected(const EventProperties& parameters) override;
  void LogAnrFalsePositive(const EventProperties& parameters) override;
  void LogAnrPreviousSession(const EventProperties& parameters) override;

 private:
  // Until a level is set, the three stall notices are dropped.
  AnrCheckerAnalyticsVerbosityLevel _analyticsSendingVerbosityLevel = AnrCheckerAnalyticsVerbosityLevel::None;
};

// Gives each of the four notices its event name and sends the parameters unchanged. A provider
// that wants another name can override that one method.
class AbstractApplicationHealthAnalytics : public ProviderAnalytics, public IApplicationHealthAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void LogLowMemoryEvent(const EventProperties& parameters) override { Send("low_memory_detected", parameters); }
  void LogAnrDetected(const EventProperties& parameters) override { Send("anr_detected", parameters); }
  void LogAnrFalsePositive(const EventProperties& parameters) override {
    Send("anr_false_positive_detected", parameters);
  }
  void LogAnrPreviousSession(const EventProperties& parameters) override {
    Send("anr_previous_session_error", parameters);
  }
};

// Listens to the device and to the watchdog, if there is one, for as long as it lives.
class ApplicationHealthAnalyticsEventHandler {
 public:
  ApplicationHealthAnalyticsEventHandler();
  ~ApplicationHealthAnalyticsEventHandler();

  // The constructor doesn't do this; the owner calls it when the listeners are ready to be told.
  void CheckPreviousSession();
  // Static, as it needs nothing but the data.
  static EventProperties HandleAnrStackTrace(const IAnrCheckerData& data);

 private:
  void Application_OnLowMemory();
  void AnrChecker_OnPossibleAnrDetected(const IAnrCheckerData& data);
  void AnrChecker_OnFalseAnrDetected(const IAnrCheckerData& data);

  IApplicationHealthAnalyticsService& _applicationHealthService;
  // Null when there is no watchdog. Neither this nor the service is owned, so both have to outlive
  // the handler.
  IAnrChecker* _anrChecker;
};
