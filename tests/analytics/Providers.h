#pragma once

#include "tests/sdk/Sdk.h"

using Lines = std::vector<std::string>;

// What one outside service has been handed since this was made or last asked: an event as `name {"key":1}`, another
// call as `.Call` and its arguments.
class Handed {
 public:
  explicit Handed(const std::string& service) : _service(service + "."), _next(Standins::Calls().size()) {}

  Lines Take() {
    Lines lines;
    for (const auto& calls = Standins::Calls(); _next < calls.size(); ++_next) {
      const auto& [name, with, frame] = calls[_next];
      if (!name.starts_with(_service)) continue;
      const Value& said = with.Find("event") ? with["properties"] : with;
      lines.push_back((with.Find("event") ? with["event"].Text() : name.substr(_service.size() - 1)) +
                      (said.IsNull() ? "" : " " + WriteJson(said)));
    }
    return lines;
  }
  Lines TakeNames() {
    Lines names = Take();
    for (std::string& name : names) name = name.substr(0, name.find(' '));
    return names;
  }

 private:
  std::string _service;
  size_t _next;
};

// Starts the SDK and lets all that follows its start pass, without adverts and with no event filtered out.
inline void StartQuietly() {
  Script("Max", R"({ "never": true })");
  Script("FirebaseRemoteConfig.Fetch", R"({ "values": { "VeloEventsFilter": "{\"BlockedEvents\":[]}" } })");
  StartSdk();
  RunReal(1);
}
