/*
 * Runs the phone's watchdog and passes its reports to listeners on the main thread. A report
 * arrives as JSON on the watchdog's thread, is logged and parsed there, and then waits in the
 * frame's queue until its event is raised. Only a checker that finds no other active gets a
 * bridge; without one, calls meant for the watchdog do nothing. At the start, the initializer
 * makes the checker, starts it and binds it for the rest of the SDK.
 */
#include "sdk/watchdog/AnrChecker.h"

#include "engine/scene/Frame.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/watchdog/AndroidCallbackDispatcher.h"
#include "sdk/watchdog/AnrCheckerData.h"

namespace {

// Null, with a message, for what is no report.
std::shared_ptr<AnrCheckerData> Parse(const std::string& stackTrace) {
  try {
    return std::make_shared<AnrCheckerData>(AnrCheckerData::Read(stackTrace));
  } catch (const std::exception& error) {
    Tessaro::Logger().LogError(format("Error parsing received ANR: {}", error.what()));
    return nullptr;
  }
}

}  // namespace

// --- AnrCheckerAndroid ---
AnrCheckerAndroid::AnrCheckerAndroid(const CheckerSettings& settings, Callback onPossibleAnr, Callback onFalseAnr) {
  const INativeAnrChecker::Activity activity = INativeAnrChecker::CurrentActivity();
  const int lines = settings.MaxLinesNumberForStackTraceCache;
  // CheckThreadAttach runs this before it returns, so the captured references are still valid and
  // _native is set for the call below.
  AndroidCallbackDispatcher::CheckThreadAttach([&] {
    _native = INativeAnrChecker::Create(settings.CheckInterval, settings.CheckTimeout, settings.HealthCheckTimeout,
                                        settings.LogLevel, settings.UseAutoKilling, settings.UseAutoRestart,
                                        settings.LogAllThreads, lines < 0 ? 3 : lines, std::move(onPossibleAnr),
                                        std::move(onFalseAnr));
  });
  _native->setContext(activity);
}

const std::string& AnrCheckerAndroid::CachedStackTrace() {
  // The optional tells "not asked yet" from "asked, and there was no stall", which is an empty
  // string.
  if (!_cachedStackTrace) _cachedStackTrace = _native->getCashedStackTrace();
  return *_cachedStackTrace;
}

// --- AnrChecker ---
AnrChecker::AnrChecker(const CheckerSettings& settings) {
  ILogger& logger = Tessaro::Logger();  // made here, before another thread asks for it
  if (std::exchange(_isAnyActive, true)) {
    logger.LogError("[Anr Checker] One Anr Checker is already active. Please delete your existing initialization");
    return;
  }
  _verbosityLevel = settings.AnalyticsVerbosityLevel;
  _bridge.emplace(
      settings, [this](const std::string& stackTrace) { OnPossibleAnr(stackTrace); },
      [this](const std::string& stackTrace) { OnFalseAnr(stackTrace); });
}

AnrChecker::~AnrChecker() {
  // Only the checker with a bridge clears the flag. If a refused second one cleared it as well, a
  // third could start beside the first.
  if (_bridge) _isAnyActive = false;
}

void AnrChecker::StartChecking() {
  if (_bridge) _bridge->Native().start();
}

void AnrChecker::StopChecking() {
  if (_bridge) _bridge->Native().stop();
}

bool AnrChecker::WasAnrInPreviousSession(std::shared_ptr<IAnrCheckerData>& data) {
  // An empty answer and one that can't be parsed both give null and false; the second also logs an
  // error.
  data = _bridge && !_bridge->CachedStackTrace().empty() ? Parse(_bridge->CachedStackTrace()) : nullptr;
  return data != nullptr;
}

void AnrChecker::SetStackTraceMaxLinesNumber(int lines) {
  if (_bridge) _bridge->Native().setStackTraceMaxLinesNumber(lines);
}

void AnrChecker::SetLogAllThreads(bool all) {
  if (_bridge) _bridge->Native().setLogAllThreads(all);
}

void AnrChecker::GenerateTestAnr() {
#ifndef NDEBUG
  if (_bridge) _bridge->Native().generateTestAnr();
#endif
}

void AnrChecker::GenerateFalsePositiveEvents(const std::string& stackTrace) {
  if (!_bridge) return;
  // Both take the way of real reports, through parsing and the queue, so listeners hear of them
  // later and not during this call.
  OnPossibleAnr(stackTrace);
  OnFalseAnr(stackTrace);
}

void AnrChecker::OnPossibleAnr(const std::string& stackTrace) {
  Tessaro::Logger().LogInfo("[Anr Checker] PossibleAnrDetected. StackTrace: " + stackTrace);
  HandOver(stackTrace, OnPossibleAnrDetected);
}

void AnrChecker::OnFalseAnr(const std::string& stackTrace) {
  Tessaro::Logger().LogInfo("[Anr Checker] FalseAnrDetected. StackTrace: " + stackTrace);
  HandOver(stackTrace, OnFalseAnrDetected);
}

// Straight into the queue behind MainThreadDispatcher: the watchdog runs before the SDK has made that.
void AnrChecker::HandOver(const std::string& stackTrace, Event<const IAnrCheckerData&>& event) {
  // A report that can't be parsed has been logged by Parse and is not queued.
  if (std::shared_ptr<AnrCheckerData> data = Parse(stackTrace))
    engine::Frame::Later([alive = std::weak_ptr(_alive), &event, data] {
      // The event is a member of the checker and is held by reference, so raising it after the
      // checker is gone would touch freed memory. _alive ends with the checker, which makes the
      // weak pointer expire.
      if (!alive.expired()) event.Raise(*data);
    });
}

// --- AnrCheckerInitializer ---
void AnrCheckerInitializer::BeforeSceneLoaded() {
  AnrCheckerSettings& settings = AnrCheckerSettings::Instance();
  if (!settings.IsEnabled) return;
  ServiceLocator& locator = Tessaro::ServiceLocator();
  // Has to come before the checker is made, because the log level is handed over when the native
  // watchdog is created.
  settings.CheckerSettings.EnableLogging(locator.Resolve<LoggingSettings>()->IsExternalSdkInfoLogEnabled());
  std::shared_ptr<IAnrChecker> checker = std::make_shared<AnrChecker>(settings.CheckerSettings);
  checker->StartChecking();
  locator.Bind<IAnrChecker>().FromInstance(std::move(checker));
}
