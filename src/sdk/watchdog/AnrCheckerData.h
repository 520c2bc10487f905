#pragma once

#include "sdk/watchdog/IAnrChecker.h"

// A report of the watchdog. Its members are spelt as in the text that it comes in:
//
//   { "device": "...", "callstacks": [ { "name": "main", "state": "BLOCKED", "supervised": true,
//                                        "stack": [ { "func": "...", "file": "...", "line": 12 } ] } ] }
class AnrCheckerData : public IAnrCheckerData {
 public:
  struct StackTrace {
    std::string func, file;
    int line = 0;
  };
  struct ThreadData {
    std::string name, state;
    bool supervised = false;
    std::vector<StackTrace> stack;
  };
  std::string device;
  std::vector<ThreadData> callstacks;

  // On any thread. What is missing or of another kind stays empty. Throws a text when it is no JSON object.
  static AnrCheckerData Read(std::string_view json);

  std::string GetDevice() const override { return device; }
  std::string GetTitle() const override { return callstacks.empty() ? "" : callstacks.front().name; }
  std::string GetStackTrace() const override;  // one line a thread

 private:
  mutable std::optional<std::string> _formatted;
};
