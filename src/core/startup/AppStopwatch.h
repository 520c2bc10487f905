#pragma once

#include "Common.h"

// Times the steps of a sequence in the log:
//   [#AC] UserStorage Init START
//   [#AC] UserStorage Init END | 0.003s
class AppStopwatch {
 public:
  static AppStopwatch Create(std::string_view mark) { return AppStopwatch(mark); }
  void Start(std::string_view stepName);
  void Stop();  // nothing while no step runs

  // Does the step and times it. An error in it is logged and doesn't keep the game from starting.
  template <class Step>
  void Time(std::string_view stepName, Step step) {
    Start(stepName);
    Guard(step);
    Stop();
  }
  template <class Step>
  static void Guard(Step step) {
    try {
      step();
    } catch (...) {
      Log::Caught();
    }
  }

 private:
  explicit AppStopwatch(std::string_view mark) : _mark(mark) {}

  std::string _mark, _name;
  double _startTime = 0;
  bool _running = false;
};
