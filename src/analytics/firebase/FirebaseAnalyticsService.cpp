/*
 * Starts Firebase, applies consent and sends events to it. Initialize runs CheckDependencies as a
 * routine: it waits for the dependency check, creates the app, sets the log level and reports the
 * outcome through the main thread's dispatcher. OnInitialized grants consent where it is implied,
 * switches collection on and asks for the instance id, which ends in UserInfo. Once
 * FollowConsentUpdates has subscribed, a consent change sets statuses and collection anew.
 * ResolveDependencies must come before Initialize, because the routine uses the dispatcher and
 * logging settings it fetches.
 */
#include "analytics/firebase/FirebaseAnalyticsService.h"

#include "analytics/firebase/FirebaseUtility.h"
#include "analytics/user/UserInfo.h"
#include "sdk/consent/IConsentManager.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/MainThreadDispatcher.h"
#include "sdk/kernel/RoutineRunner.h"

using Level = ILogger::Level;

namespace {

IFirebaseSdk& Sdk() { return IFirebaseSdk::DefaultInstance(); }

void Run(Routine routine) { Tessaro::ServiceLocator().Resolve<IRoutineRunner>()->Run(std::move(routine)); }

void LogErrorOf(const FirebaseTaskBase& task, bool isCritical) {
  std::string error;
  if (FirebaseUtility::IsNeedLogException(&task, isCritical, error)) Tessaro::Logger().LogError(error);
}

void SetConsent(bool analyticsStorage, bool adStorage, bool adUserData, bool adPersonalization) {
  using enum IFirebaseSdk::ConsentType;
  using enum IFirebaseSdk::ConsentStatus;
  auto status = [](bool allowed) { return allowed ? Granted : Denied; };
  Sdk().SetConsent({{AnalyticsStorage, status(analyticsStorage)},
                    {AdStorage, status(adStorage)},
                    {AdUserData, status(adUserData)},
                    {AdPersonalization, status(adPersonalization)}});
}

IFirebaseSdk::Parameter ToParameter(const std::string& name, const engine::Value& value) {
  if (value.IsInteger()) return {name, value.Int64()};
  // Floats fall through to the last line and go as text, like whatever is no number; doubles stay
  // numbers.
  if (value.IsNumber() && !value.IsFloat()) return {name, value.Double()};
  return {name, AnalyticsEventPropertiesEnricher::TextOf(value)};
}

}  // namespace

void FirebaseAnalyticsService::ResolveDependencies(ServiceLocator& locator) {
  _dispatcher = locator.Resolve<MainThreadDispatcher>();
  _loggingSettings = Tessaro::ServiceLocator().Resolve<LoggingSettings>();
}

// --- the start ---
void FirebaseAnalyticsService::Initialize(bool isTrackingEnabled) {
  AbstractAnalyticsService::Initialize(isTrackingEnabled);
  Tessaro::Logger().LogInfo("Initialize Firebase");
  // Comes before the routine; RequestInstanceId later reads the same flag to choose how loudly a
  // failure is logged.
  FirebaseUtility::UpdateIsStoreAndAccessDeviceInfoAllowed();
  Run(CheckDependencies());
}

Routine FirebaseAnalyticsService::CheckDependencies() {
  using Status = IFirebaseSdk::DependencyStatus;
  const auto task = Sdk().CheckAndFixDependenciesAsync();
  co_await task;
  LogErrorOf(*task, true);
  // UnavailableOther stands in for a result that can't be read, so a failed task ends in the
  // failure branch like a bad status.
  const Status status = FirebaseUtility::SafeGetTaskResult(task.get(), Status::UnavailableOther);
  if (status != Status::Available) {
    // The lambda holds this, so the service must live until the dispatcher has run it.
    _dispatcher->Enqueue([this, status] {
      Tessaro::Logger().LogError("Could not resolve all Firebase dependencies: " +
                                 EnumerationsUtility::GetName(status));
      InvokeOnServiceInitialized(InitializationStatus::Failed);
    });
    co_return;
  }
  Sdk().CreateDefaultApp();
  SetLogLevel();
  _dispatcher->Enqueue([this] {
    // Subscribers hear that Firebase is ready before the service is reported as initialized, so
    // their setup can come first.
    OnFirebaseDependenciesReady.Raise();
    InvokeOnServiceInitialized(InitializationStatus::Success);
  });
}

void FirebaseAnalyticsService::SetLogLevel() const {
  switch (_loggingSettings->CurrentLogLevel()) {
    case Level::Error: return Sdk().SetLogLevel(IFirebaseSdk::LogLevel::Error);
    case Level::Warning: return Sdk().SetLogLevel(IFirebaseSdk::LogLevel::Warning);
    // Info asks the SDK for its Debug level; a level without a case leaves the SDK as it is and
    // logs an error.
    case Level::Info: return Sdk().SetLogLevel(IFirebaseSdk::LogLevel::Debug);
    default: Tessaro::Logger().LogError("Unsupported LogLevel");
  }
}

void FirebaseAnalyticsService::OnInitialized() {
  ILogger& log = Tessaro::Logger();
  if (IConsentManager::IsConsentImplied()) {
    log.LogInfo(
        format("[{}] No automation for consent (no admob or not cmp user) => allow analytics and grant statuses",
               ServiceName()));
    SetConsent(true, true, true, true);
    log.LogInfo(format("[{}]: consent set to Granted for all types (non-CMP).", ServiceName()));
  } else {
    log.LogInfo(format("[{}] User from CMP zone => flags automated", ServiceName()));
  }
  SetCollectionEnabled(true);
  // The id arrives later, or not at all if the task fails or the id is blank, so UserInfo may stay
  // without one.
  RequestAnalyticsInstanceIdAsync(
      [](const std::string& id) { Tessaro::ServiceLocator().Resolve<UserInfo>()->SetFirebaseID(id); });
  AbstractAnalyticsService::OnInitialized();
}

// --- consent ---
void FirebaseAnalyticsService::SetCollectionEnabled(bool enabled) const {
  Tessaro::Logger().LogInfo(format("[{}] analytics collection enabled = {}.", ServiceName(),
                                   AnalyticsEventPropertiesEnricher::TextOf(enabled)));
  Sdk().SetAnalyticsCollectionEnabled(enabled);
}

void FirebaseAnalyticsService::FollowConsentUpdates(IConsentManager& consent) {
  consent.OnConsentStatusUpdate.Add(this, &FirebaseAnalyticsService::OnConsentStatusUpdate);
}

void FirebaseAnalyticsService::OnConsentStatusUpdate() {
  Tessaro::Logger().LogInfo(
      format("[{}] Consent status changed, updating consent from FirebaseUtility.", ServiceName()));
  // These hold no value until GetFirebaseConsentFlags fills them; as all four are bools, a swapped
  // order would compile and set the wrong consent.
  bool analyticsStorage, adStorage, adUserData, adPersonalization;
  FirebaseUtility::GetFirebaseConsentFlags(analyticsStorage, adStorage, adUserData, adPersonalization);
  SetConsent(analyticsStorage, adStorage, adUserData, adPersonalization);
  // Collection follows analyticsStorage alone: denied storage stops it even when all the ad flags
  // are granted.
  SetCollectionEnabled(analyticsStorage);
  const auto text = AnalyticsEventPropertiesEnricher::TextOf;
  Tessaro::Logger().LogInfo(
      format("[{}]: consent updated from TCF. analyticsStorage={}, adStorage={}, adUserData={}, adPersonalization={}.",
             ServiceName(), text(analyticsStorage), text(adStorage), text(adUserData), text(adPersonalization)));
}

// --- the id, and events ---
void FirebaseAnalyticsService::RequestAnalyticsInstanceIdAsync(IdCallback callback) {
  Run(RequestInstanceId(std::move(callback)));
}

// The callback is taken by value so that it lives in the routine across the wait.
Routine FirebaseAnalyticsService::RequestInstanceId(IdCallback callback) {
  const auto task = Sdk().GetAnalyticsInstanceIdAsync();
  co_await task;
  LogErrorOf(*task, false);
  if (task->IsFaulted()) {
    const bool isAllowed = FirebaseUtility::IsStoreAndAccessDeviceInfoAllowed;
    // With device access allowed a failure is an error; without it, just a warning.
    Tessaro::Logger().Log(isAllowed ? Level::Error : Level::Warning,
                          "Failed to get analytics instance id. Store and access info allowed: " +
                              AnalyticsEventPropertiesEnricher::TextOf(isAllowed));
  } else if (callback && !ValueUtility::Trim(task->Result()).empty()) {
    // The task is captured too, which keeps its result alive until the callback runs from the
    // dispatcher.
    _dispatcher->Enqueue([callback, task] { callback(task->Result()); });
  }
}

void FirebaseAnalyticsService::SendEventToService(const std::string& eventName, const EventProperties& properties,
                                                  bool) {
  std::vector<IFirebaseSdk::Parameter> parameters;
  for (const auto& [name, value] : properties.Fields()) parameters.push_back(ToParameter(name, value));
  if (parameters.empty()) Sdk().LogEvent(eventName);
  else Sdk().LogEvent(eventName, parameters);
  // Logs the fields as they came, not as ToParameter has converted them.
  Tessaro::Logger().LogEvent(ServiceName(), eventName, properties.Fields());
}
