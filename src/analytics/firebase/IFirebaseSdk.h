#pragma once

#include <variant>

#include "sdk/kernel/ServiceTask.h"

// One of the errors that have ended a task.
struct FirebaseTaskError {
  std::string Message;
  std::optional<int> ErrorCode = {};  // only Firebase's own have one
};

// A task of Firebase, whatever its result. Read it once it is done.
class FirebaseTaskBase : public ServiceTask {
 public:
  const std::vector<FirebaseTaskError>& InnerErrors() const { return _innerErrors; }
  bool IsFaulted() const { return !_innerErrors.empty(); }

  // For the service, on any thread. Only a task's first end counts.
  void Fail(std::vector<FirebaseTaskError> errors) {
    if (!TryEnd()) return;
    _innerErrors = std::move(errors);
    std::string all = "The task has failed";
    for (const FirebaseTaskError& error : _innerErrors) all += ": " + error.Message;
    Finish(all);
  }

 protected:
  bool TryEnd() { return !_isEnding.exchange(true); }

 private:
  std::vector<FirebaseTaskError> _innerErrors;
  std::atomic<bool> _isEnding = false;
};

template <class T>
class FirebaseTask : public FirebaseTaskBase {
 public:
  const T& Result() const { return _result; }
  void Succeed(T result) {
    if (!TryEnd()) return;
    _result = std::move(result);
    Finish();
  }

 private:
  T _result{};
};

// The calls that are made on Firebase: its app, its analytics and its crash reports.
class IFirebaseSdk {
 public:
  enum class DependencyStatus { Available = 0, UnavailableOther = 7 };  // every other number is a failure too
  enum class LogLevel { Debug, Warning, Error };
  enum class ConsentType { AdStorage = 0, AnalyticsStorage = 1, AdUserData = 2, AdPersonalization = 3 };
  enum class ConsentStatus { Granted = 0, Denied = 1 };
  struct Parameter {
    std::string Name;
    std::variant<std::string, int64_t, double> Value;
  };

  static IFirebaseSdk& DefaultInstance();

  virtual ~IFirebaseSdk() = default;
  virtual std::shared_ptr<FirebaseTask<DependencyStatus>> CheckAndFixDependenciesAsync() = 0;
  virtual void CreateDefaultApp() = 0;
  virtual void SetLogLevel(LogLevel level) = 0;

  virtual void SetConsent(const std::vector<std::pair<ConsentType, ConsentStatus>>& consent) = 0;
  virtual void SetAnalyticsCollectionEnabled(bool enabled) = 0;
  virtual void LogEvent(const std::string& name) = 0;
  virtual void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) = 0;
  virtual std::shared_ptr<FirebaseTask<std::string>> GetAnalyticsInstanceIdAsync() = 0;

  // What a crash report carries.
  virtual void SetCrashKey(const std::string& name, const std::string& value) = 0;
  virtual void WriteCrashLog(const std::string& line) = 0;
};

constexpr auto EnumNames(IFirebaseSdk::DependencyStatus) {
  return std::to_array<EnumName>({{"Available", 0}, {"UnavailableOther", 7}});
}
constexpr auto EnumNames(IFirebaseSdk::LogLevel) {
  return std::to_array<EnumName>({{"Debug", 0}, {"Warning", 1}, {"Error", 2}});
}
constexpr auto EnumNames(IFirebaseSdk::ConsentType) {
  return std::to_array<EnumName>(
      {{"AdStorage", 0}, {"AnalyticsStorage", 1}, {"AdUserData", 2}, {"AdPersonalization", 3}});
}
constexpr auto EnumNames(IFirebaseSdk::ConsentStatus) {
  return std::to_array<EnumName>({{"Granted", 0}, {"Denied", 1}});
}
