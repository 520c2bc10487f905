/*
 * Passes the analytics calls on to Standins::Ask, with JSON arguments parsed into values first.
 * Only Init passes on which instance is meant; the other methods leave that parameter unnamed and
 * unused, so calls for different instances can't be told apart afterwards.
 */
#include "analytics/velotrace/IVelotracePlatform.h"
#include "standins/EventLog.h"
#include "standins/Standins.h"

using Members = engine::Value::Members;

namespace {

// Writes each call down under the native method's name. "Velotrace.getLibraryVersion" answers with "version".
class VelotracePlugin : public IVelotracePlatform {
 public:
  void Init(Text instance, Text apiKey) override {
    // The key isn't among the arguments of the call below, which gets the instance's name alone.
    EventLog::KeepSecret(apiKey);
    Standins::Ask("Velotrace.init", instance);
    // One Init thus asks twice, in this order.
    Standins::Ask("Velotrace.enableForegroundTracking");
  }
  void EnableLog(Text, bool isDebug) override { Standins::Ask("Velotrace.setDebug", isDebug); }
  void SetTrackingOptions(Text, Text json) override { Standins::Ask("Velotrace.setTrackingOptions", Read(json)); }
  void LogEvent(Text, Text evt) override { Standins::Ask("Velotrace.logEvent", Members{{"event", evt}}); }
  void LogEvent(Text, Text evt, Text json) override {
    Standins::Ask("Velotrace.logEvent", Members{{"event", evt}, {"properties", Read(json)}});
  }
  void LogEvent(Text, Text evt, Text json, bool outOfSession) override {
    // "outOfSession" is a member only when the caller chose this overload, so its absence differs
    // from false.
    Standins::Ask("Velotrace.logEvent",
                  Members{{"event", evt}, {"properties", Read(json)}, {"outOfSession", outOfSession}});
  }
  void SetAbProperties(Text, Text abbreviation, Text json) override {
    // The abbreviation itself becomes the key: "ab" with {"x": 1} is passed on as {"ab": {"x":
    // 1}}.
    Standins::Ask("Velotrace.setAbProperties", Members{{abbreviation, Read(json)}});
  }
  void ClearAbProperties(Text) override { Standins::Ask("Velotrace.clearAbProperties"); }
  void SetServer(Text, Text value) override { Standins::Ask("Velotrace.setServer", value); }
  void SetMinTimeBetweenSessionsMillis(Text, int64_t milliseconds) override {
    Standins::Ask("Velotrace.setMinTimeBetweenSessionsMillis", milliseconds);
  }
  void SetLibraryName(Text, Text name) override { Standins::Ask("Velotrace.setLibraryName", name); }
  std::string GetLibraryVersion(Text) override {
    // Reads what Ask returns directly, without a callback, because the caller needs the version at
    // once.
    return Standins::Ask("Velotrace.getLibraryVersion")["version"].Text();
  }
  void SetCoppaEnabled(Text, bool enabled) override {
    // The flag picks the name of the call, which then has no arguments.
    Standins::Ask(enabled ? "Velotrace.enableCoppaControl" : "Velotrace.disableCoppaControl");
  }
  void SetAppsFlyerId(Text, Text id) override { Standins::Ask("Velotrace.setAppsFlyerId", id); }
  void ForceSendEvents(Text) override { Standins::Ask("Velotrace.forceSendEvents"); }
  void SetGameLevelNumber(Text, int level, std::optional<int> stage) override {
    Members arguments{{"level", level}};
    // Tests whether a stage was given and not its number: stage 0 is passed on, while level 3
    // without a stage gives {"level": 3} alone.
    if (stage) arguments.emplace_back("stage", *stage);
    Standins::Ask("Velotrace.setGameLevelNumber", std::move(arguments));
  }

 private:
  static engine::Value Read(Text json) { return engine::ReadJson(json); }  // so that the log can hide what is secret
};

}  // namespace

IVelotracePlatform& IVelotracePlatform::DefaultInstance() {
  static VelotracePlugin instance;
  return instance;
}
