#pragma once

#include <atomic>

#include "Common.h"

// What an outside service does for us on threads of its own. Routines wait for it with co_await and so go on on the
// main one.
class ServiceTask : public engine::AsyncOperation {
 public:
  bool Done() const override { return _done; }
  const std::string& Error() const { return _error; }  // empty when it went well; once it is done
  std::string_view Status() const { return !_done ? "Running" : _error.empty() ? "RanToCompletion" : "Faulted"; }

  // For the service, on any thread. Only the first call counts.
  void Finish(std::string error = "") {
    if (_finishing.exchange(true)) return;
    _error = std::move(error);
    _done = true;
  }

 private:
  std::string _error;
  std::atomic<bool> _finishing = false, _done = false;
};
