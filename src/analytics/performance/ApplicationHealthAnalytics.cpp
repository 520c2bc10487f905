/*
 * Turns signals from the device and from the stall watchdog into reports for the analytics
 * providers. The handler subscribes when built, packs what it hears into properties and calls the
 * service, which passes on what its verbosity level allows. The service has to be registered
 * before the handler is built.
 */
#include "analytics/performance/ApplicationHealthAnalytics.h"

#include "engine/device/Device.h"

using Handler = ApplicationHealthAnalyticsEventHandler;
using Members = engine::Value::Members;
using Notices = IApplicationHealthNotices;
using Verbosity = AnrCheckerAnalyticsVerbosityLevel;

// No level is checked here, so low memory is reported even at None.
void ApplicationHealthAnalyticsService::LogLowMemoryEvent(const EventProperties& parameters) {
  NotifyProviders<IApplicationHealthAnalytics>(&Notices::LogLowMemoryEvent, parameters);
}

void ApplicationHealthAnalyticsService::LogAnrDetected(const EventProperties& parameters) {
  if (_analyticsSendingVerbosityLevel == Verbosity::All)
    NotifyProviders<IApplicationHealthAnalytics>(&Notices::LogAnrDetected, parameters);
}

void ApplicationHealthAnalyticsService::LogAnrFalsePositive(const EventProperties& parameters) {
  if (_analyticsSendingVerbosityLevel == Verbosity::All)
    NotifyProviders<IApplicationHealthAnalytics>(&Notices::LogAnrFalsePositive, parameters);
}

// Any level but None will do, so one between None and All reports stalls of the last session and
// holds back the two live notices.
void ApplicationHealthAnalyticsService::LogAnrPreviousSession(const EventProperties& parameters) {
  if (_analyticsSendingVerbosityLevel != Verbosity::None)
    NotifyProviders<IApplicationHealthAnalytics>(&Notices::LogAnrPreviousSession, parameters);
}

// The service is dereferenced at once and must exist; the watchdog is kept as a pointer because it
// may be absent.
Handler::ApplicationHealthAnalyticsEventHandler()
    : _applicationHealthService(*Tessaro::ServiceLocator().Resolve<IApplicationHealthAnalyticsService>()),
      _anrChecker(Tessaro::ServiceLocator().Resolve<IAnrChecker>()) {
  engine::Device::MemoryLow.Add(this, &Handler::Application_OnLowMemory);
  if (!_anrChecker) return;
  // Set before subscribing, since the service starts at None and would drop the first stall
  // notices.
  _applicationHealthService.SetAnrCheckerEventVerbosityLevel(_anrChecker->GetEventSettings());
  _anrChecker->OnPossibleAnrDetected.Add(this, &Handler::AnrChecker_OnPossibleAnrDetected);
  _anrChecker->OnFalseAnrDetected.Add(this, &Handler::AnrChecker_OnFalseAnrDetected);
}

// Mirrors the constructor: the events hold a pointer to this object, so each subscription has to
// go before it does.
ApplicationHealthAnalyticsEventHandler::~ApplicationHealthAnalyticsEventHandler() {
  engine::Device::MemoryLow.Remove(this, &Handler::Application_OnLowMemory);
  if (!_anrChecker) return;
  _anrChecker->OnPossibleAnrDetected.Remove(this, &Handler::AnrChecker_OnPossibleAnrDetected);
  _anrChecker->OnFalseAnrDetected.Remove(this, &Handler::AnrChecker_OnFalseAnrDetected);
}

void Handler::CheckPreviousSession() {
  std::shared_ptr<IAnrCheckerData> data;
  // The call fills data, so data can be tested only after it, as the last condition.
  if (_anrChecker && _anrChecker->WasAnrInPreviousSession(data) && data)
    _applicationHealthService.LogAnrPreviousSession(HandleAnrStackTrace(*data));
}

// The three stall reports share this packing and so have the same keys.
EventProperties Handler::HandleAnrStackTrace(const IAnrCheckerData& data) {
  return Members{{"title", data.GetTitle()}, {"device", data.GetDevice()}, {"stack_trace", data.GetStackTrace()}};
}

void Handler::Application_OnLowMemory() {
  // The key is spelled as in GameEventsConstants::TimeSinceStartupParameter; change both together.
  _applicationHealthService.LogLowMemoryEvent(Members{{"time_since_startup", float(Clock::Live())}});
}

void Handler::AnrChecker_OnPossibleAnrDetected(const IAnrCheckerData& data) {
  _applicationHealthService.LogAnrDetected(HandleAnrStackTrace(data));
}

void Handler::AnrChecker_OnFalseAnrDetected(const IAnrCheckerData& data) {
  _applicationHealthService.LogAnrFalsePositive(HandleAnrStackTrace(data));
}
