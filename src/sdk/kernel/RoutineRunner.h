#pragma once

#include <functional>

#include "Common.h"

// Runs the routines of plain objects, for as long as the program lives.
class IRoutineRunner {
 public:
  virtual ~IRoutineRunner() = default;
  virtual RoutineHandle Run(Routine routine) = 0;
  virtual RoutineHandle Run(float delay, std::function<void()> action) = 0;  // once, after that many real seconds
  virtual void Stop(RoutineHandle handle) = 0;
};

class RoutineRunner : public Component, public IRoutineRunner {
 public:
  RoutineHandle Run(Routine routine) override { return StartRoutine(std::move(routine)); }
  RoutineHandle Run(float delay, std::function<void()> action) override;
  void Stop(RoutineHandle handle) override { StopRoutine(handle); }

  static void Describe(Type<RoutineRunner>& type) { type.Implements<IRoutineRunner>(); }
};

// A wait that can be used again and cut short: auto wait = std::make_shared<RealtimeWait>(30); co_await wait;
class RealtimeWait : public engine::AsyncOperation {
 public:
  explicit RealtimeWait(float seconds) : WaitTime(seconds) {}
  float WaitTime;  // real seconds

  bool Done() const override;  // counts from its first call
  void Reset() { _until.reset(); }

 private:
  mutable std::optional<double> _until;
};

// Waits in real time.
class RoutineUtility {
 public:
  static RoutineHandle StartRoutineWithDelay(Component& host, float delay, std::function<void()> action);
  static Routine CallMethodWithDelay(float delay, std::function<void()> action);
  // Only the time that the program spends in front of the player counts; onTick gets each piece of it.
  static Routine WaitWithoutBackgroundTime(float time, std::function<void(float)> onTick = nullptr);
  // Waits while the condition is false, at most until the time-out.
  static Routine WaitWhile(float timeout, std::function<bool()> condition, std::function<void()> onCompleted = nullptr);
  static void Skip(RealtimeWait& wait) {  // it ends at its next check
    wait.WaitTime = -1;
    wait.Reset();
  }
};
