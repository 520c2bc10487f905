/*
 * Logs one step at a time: each Start is answered by at most one END line, however often Stop is
 * called.
 */
#include "core/startup/AppStopwatch.h"

void AppStopwatch::Start(std::string_view stepName) {
  _name = stepName;
  _startTime = Clock::Live();
  _running = true;
  Log::Info(format("<color=yellow>[{}]</color> {} START", _mark, _name));
}

void AppStopwatch::Stop() {
  if (std::exchange(_running, false))
    Log::Info(format("<color=yellow>[{}]</color> {} END | {:.3f}s", _mark, _name, Clock::Live() - _startTime));
}
