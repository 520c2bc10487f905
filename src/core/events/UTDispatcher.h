#pragma once

#include <atomic>
#include <functional>

#include "Common.h"

// Runs on the main thread, in its next frame, what any thread hands to it, in the order of arrival. What is queued
// while it works runs in the same frame. Without a dispatcher, queuing throws.
//
//   UTDispatcher::Enqueue([clock, time] { if (clock) clock->Take(time); });
class UTDispatcher : public Component {
 public:
  bool DontDestroy = true;  // lives through changes of scene

  static bool Exists() { return _instance != nullptr; }
  static UTDispatcher& Instance();

  // Runs the action. One that returns a Routine starts it on the dispatcher.
  template <class F>
  static void Enqueue(F action) {
    if constexpr (std::is_same_v<std::invoke_result_t<F>, Routine>)
      Instance().EnqueueInternal([action = std::move(action)] { Instance().StartRoutine(Hold(action)); });
    else Instance().EnqueueInternal(std::move(action));
  }
  // Calls the function and hands its value to result.
  template <class F, class R>
  static void Enqueue(F function, R result) {
    Instance().EnqueueInternal([function = std::move(function), result = std::move(result)] { result(function()); });
  }

  static void Describe(Type<UTDispatcher>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void EnqueueInternal(std::function<void()> action);
  template <class F>
  static Routine Hold(F action) {  // a routine reads its function's captures until it ends
    co_await action();
  }

  static std::atomic<UTDispatcher*> _instance;
};
