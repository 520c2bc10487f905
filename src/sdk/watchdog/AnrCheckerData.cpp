/*
 * Reads the watchdog's JSON report into plain structs and writes it out again as text for people.
 */
#include "sdk/watchdog/AnrCheckerData.h"

#include "engine/data/Value.h"

// Not by the tables of types: those belong to the main thread.
AnrCheckerData AnrCheckerData::Read(std::string_view json) {
  const engine::Value report = engine::ReadJson(json);
  if (!report.IsObject()) throw std::runtime_error(format("an object is wanted, not {}", report.KindName()));
  AnrCheckerData data;
  data.device = report["device"].Text();
  for (const engine::Value& thread : report["callstacks"].Items()) {
    // The thread goes in with an empty stack, which the loop below fills through back().
    data.callstacks.push_back({thread["name"].Text(), thread["state"].Text(), thread["supervised"].Bool(), {}});
    for (const engine::Value& call : thread["stack"].Items())
      data.callstacks.back().stack.push_back({call["func"].Text(), call["file"].Text(), call["line"].Int()});
  }
  return data;
}

std::string AnrCheckerData::GetStackTrace() const {
  // The text is built once and kept, so later changes to callstacks don't show in it.
  if (_formatted) return *_formatted;
  std::string& text = _formatted.emplace();
  for (const ThreadData& thread : callstacks) {
    // A blocked main thread with one call gives "main:BLOCKED; isSupervised:True; StackTrace: run
    // Game.java:12; ".
    text +=
        format("{}:{}; isSupervised:{}; StackTrace: ", thread.name, thread.state, thread.supervised ? "True" : "False");
    for (const StackTrace& call : thread.stack) text += format("{} {}:{}; ", call.func, call.file, call.line);
    text += '\n';
  }
  return text;
}
