#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Routine.h"

namespace engine {

// A piece of work on its way; routines wait for it with co_await.
class Job : public AsyncOperation {
 public:
  bool Done() const override { return _done; }
  const std::string& Error() const { return _error; }  // what the work threw, or empty; for when it is done

 private:
  friend class Worker;
  std::function<void()> _then;
  std::string _error;
  int64_t _asked = 0;  // in this frame
  std::atomic<bool> _finished = false;
  bool _done = false;
};

// Does on other threads what takes long: sound data, ciphers, the network.
//
//   auto answer = std::make_shared<Answer>();
//   std::shared_ptr<Job> job = Worker::Start([answer] { *answer = Ask(); });
//   co_await job;
//
// A job is done in the first frame after its work's end. With set clocks that is always the frame after it was asked
// for, and jobs are done in the order of asking.
class Worker {
 public:
  // `work` must leave alone what lives on the main thread. `then` runs there, also when the work threw; without it, an
  // error is logged.
  static std::shared_ptr<Job> Start(std::function<void()> work, std::function<void()> then = nullptr);
  // Calls `work` with 0 to count - 1, here and on the workers side by side, and returns when all calls have. It must
  // not throw.
  static void ForEach(size_t count, const std::function<void(size_t)>& work);
  static bool Stopping();  // the program ends: long work should give up

  static void Deliver();  // for the frame loop
};

}  // namespace engine
