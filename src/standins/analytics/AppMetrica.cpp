/*
 * Passes each analytics call to Standins::Ask under an "AppMetrica." name, with its arguments as
 * named members, and reads no answer. One instance, built on first use, serves every caller.
 */
#include "analytics/providers/IAppMetrica.h"
#include "standins/EventLog.h"
#include "standins/Standins.h"

using Members = engine::Value::Members;

namespace {

// Only writes its calls down.
class AppMetrica : public IAppMetrica {
 public:
  void Activate(const Config& config) override {
    // The key goes to EventLog alone; the call's own members carry just the logs flag.
    EventLog::KeepSecret(config.ApiKey);
    Standins::Ask("AppMetrica.Activate", Members{{"logs", config.Logs}});
  }
  void ReportEvent(const std::string& name) override {
    Standins::Ask("AppMetrica.ReportEvent", Members{{"event", name}});
  }
  void ReportEvent(const std::string& name, const std::string& json) override {
    // Parsed first, so that the properties are passed on as a structure and not as one long text.
    Standins::Ask("AppMetrica.ReportEvent", Members{{"event", name}, {"properties", engine::ReadJson(json)}});
  }
  void SendEventsBuffer() override { Standins::Ask("AppMetrica.SendEventsBuffer"); }
};

}  // namespace

IAppMetrica& IAppMetrica::DefaultInstance() {
  static AppMetrica instance;
  return instance;
}
