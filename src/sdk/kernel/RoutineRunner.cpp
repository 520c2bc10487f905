/*
 * Waits measured in real time, built as coroutines that check again each frame or await a timed
 * operation. The runner hands delayed actions to RoutineUtility, which starts them on the
 * component given as host.
 */
#include "sdk/kernel/RoutineRunner.h"

#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppEventsDispatcher.h"
#include "sdk/platform/AppState.h"

RoutineHandle RoutineRunner::Run(float delay, std::function<void()> action) {
  return RoutineUtility::StartRoutineWithDelay(*this, delay, std::move(action));
}

bool RealtimeWait::Done() const {
  // The clock starts at the first check, not at construction. Clearing the end time once it is
  // reached lets the same object be awaited again.
  if (!_until) _until = Clock::Live() + WaitTime;
  if (Clock::Live() < *_until) return false;
  _until.reset();
  return true;
}

RoutineHandle RoutineUtility::StartRoutineWithDelay(Component& host, float delay, std::function<void()> action) {
  return host.StartRoutine(CallMethodWithDelay(delay, std::move(action)));
}

Routine RoutineUtility::CallMethodWithDelay(float delay, std::function<void()> action) {
  co_await RealSeconds(delay);
  if (action) action();
}

Routine RoutineUtility::WaitWithoutBackgroundTime(float time, std::function<void(float)> onTick) {
  auto* app = Tessaro::ServiceLocator().Resolve<IAppEventsDispatcher>();
  auto inBackground = [app] { return app && app->IsInBackground(); };
  for (double elapsed = 0; elapsed < time;) {
    // A frame counts only if the program was in front both before and after it; otherwise its time
    // is dropped and onTick isn't called.
    bool counts = !inBackground();
    double start = AppState::RealtimeSinceStartupWithoutBackground();
    co_await NextFrame();
    if (!counts) continue;
    if (inBackground()) {
      co_await NextFrame();
      continue;
    }
    double step = AppState::RealtimeSinceStartupWithoutBackground() - start;
    elapsed += step;
    if (onTick) onTick(float(step));
  }
}

Routine RoutineUtility::WaitWhile(float timeout, std::function<bool()> condition, std::function<void()> onCompleted) {
  // The condition is tested first, so one that already holds costs no frame. onCompleted runs
  // after a time-out too.
  double end = Clock::Live() + timeout;
  while (!condition() && Clock::Live() < end) co_await NextFrame();
  if (onCompleted) onCompleted();
}
