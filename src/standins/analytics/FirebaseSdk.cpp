/*
 * Serves both the Firebase and the Crashlytics calls through Standins::Ask. Most of them just hand
 * over their arguments, with enumerations turned into names. The two that end in "Async" go
 * through StartTask instead, which returns a task at once and completes it when the answer arrives
 * on another thread.
 */
#include "analytics/firebase/IFirebaseSdk.h"
#include "sdk/data/EnumerationsUtility.h"
#include "standins/Standins.h"

using engine::Value;
using Members = Value::Members;

namespace {

// Ends on another thread, with what `read` makes of the answer.
template <class T>
std::shared_ptr<FirebaseTask<T>> StartTask(const std::string& call, T (*read)(const Value& answer)) {
  // Owned by the caller and by the lambda together, so it lives until the answer has come even if
  // the caller drops it.
  auto task = std::make_shared<FirebaseTask<T>>();
  Standins::AskOnThread(call, {}, [task, read](const Value& answer) {
    if (answer["fails"].Text().empty()) return task->Succeed(read(answer));
    FirebaseTaskError error{answer["fails"].Text()};
    // Find tells a missing "code" from one that is 0; without it ErrorCode keeps its default.
    if (answer.Find("code")) error.ErrorCode = answer["code"].Int();
    task->Fail({error});
  });
  return task;
}

// "Firebase.CheckDependencies" answers with a "status", "Firebase.GetInstanceId" with an "id". A failure that has a
// "code" is one of Firebase's own.
class FirebaseSdk : public IFirebaseSdk {
 public:
  // The type is spelled out because a lambda can't have T deduced through a function pointer
  // parameter; for the same reason `read` must capture nothing. The status is cast without a range
  // check, so the script has to give a number that the enumeration knows.
  std::shared_ptr<FirebaseTask<DependencyStatus>> CheckAndFixDependenciesAsync() override {
    return StartTask<DependencyStatus>("Firebase.CheckDependencies",
                                       [](const Value& answer) { return DependencyStatus(answer["status"].Int()); });
  }
  void CreateDefaultApp() override { Standins::Ask("Firebase.CreateDefaultApp"); }
  void SetLogLevel(LogLevel level) override {
    Standins::Ask("Firebase.SetLogLevel", EnumerationsUtility::GetName(level));
  }

  void SetConsent(const std::vector<std::pair<ConsentType, ConsentStatus>>& consent) override {
    Value named;
    for (const auto& [type, status] : consent)
      named.Set(EnumerationsUtility::GetName(type), EnumerationsUtility::GetName(status));
    Standins::Ask("Firebase.SetConsent", std::move(named));
  }
  void SetAnalyticsCollectionEnabled(bool enabled) override { Standins::Ask("Firebase.SetCollectionEnabled", enabled); }
  void LogEvent(const std::string& name) override { Standins::Ask("Firebase.LogEvent", Members{{"event", name}}); }
  void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override {
    Members properties;
    for (const Parameter& parameter : parameters)
      std::visit([&](const auto& value) { properties.emplace_back(parameter.Name, value); }, parameter.Value);
    Standins::Ask("Firebase.LogEvent", Members{{"event", name}, {"properties", std::move(properties)}});
  }
  std::shared_ptr<FirebaseTask<std::string>> GetAnalyticsInstanceIdAsync() override {
    return StartTask<std::string>("Firebase.GetInstanceId", [](const Value& answer) { return answer["id"].Text(); });
  }

  void SetCrashKey(const std::string& name, const std::string& value) override {
    Standins::Ask("Crashlytics.SetKey", Members{{name, value}});
  }
  void WriteCrashLog(const std::string& line) override { Standins::Ask("Crashlytics.Log", line); }
};

}  // namespace

IFirebaseSdk& IFirebaseSdk::DefaultInstance() {
  static FirebaseSdk instance;
  return instance;
}
