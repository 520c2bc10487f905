/*
 * Drives one turn of the main loop. Run walks the steps in the order of their enum; for each, Do
 * calls the engine's own work and then whatever joined with At, sorted by place. Work handed to
 * Later waits behind a mutex and runs in the Input step of the next walk. Each queued or joined
 * function has its own error boundary, so one that throws doesn't keep the rest from running.
 */
#include "engine/scene/Frame.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <mutex>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Pictures.h"
#include "engine/base/Routine.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

struct Joined {
  int Place;
  void (*Work)();
};

std::vector<Joined> joined[int(Step::Count)];
double times[int(Step::Count)];
std::atomic<Step> current = Step::FrameEnd;  // a watchdog asks from its own thread
bool drawingLeftOut = false, hasFocus = true;

std::mutex mutex;
std::vector<std::function<void()>> later;

// The list is swapped out under the lock and run without it. So a queued function may call Later
// itself without a deadlock, and what it adds waits for the next frame.
void RunQueued() {
  std::vector<std::function<void()>> queued;
  {
    std::lock_guard lock(mutex);
    queued.swap(later);
  }
  for (auto& function : queued) try {
      function();
    } catch (...) {
      Log::Caught();
    }
}

void RunJoined(Step step) {
  for (const Joined& entry : joined[int(step)]) try {
      entry.Work();
    } catch (...) {
      Log::Caught();
    }
}

void Do(Step step) {
  switch (step) {
    case Step::Input: RunQueued(); break;
    case Step::Starts: Lifecycle::StartNew(); break;
    case Step::Frame: Lifecycle::RunFrame(); break;
    case Step::Routines: Routines::Resume(RoutineMoment::Frame); break;
    case Step::Late: Lifecycle::RunLate(); break;
    case Step::Destruction: Lifecycle::Bury(); break;
    case Step::BeforeDraw: Frame::BeforeDraw.Raise(); break;
    case Step::FrameEnd: Routines::Resume(RoutineMoment::FrameEnd); break;
    default: break;
  }
  RunJoined(step);
}

}  // namespace

Event<> Frame::BeforeDraw;
Event<bool> Frame::AppPaused;
Event<bool> Frame::AppFocused;

// Inserts before the first higher place, so equal places keep the order in which they joined: with
// places 0, 0, 5, a new 0 lands third.
void Frame::At(Step step, void (*work)(), int place) {
  std::vector<Joined>& list = joined[int(step)];
  auto behind = std::find_if(list.begin(), list.end(), [place](const Joined& other) { return other.Place > place; });
  list.insert(behind, {place, work});
}

Step Frame::Current() { return current; }
const double* Frame::Times() { return times; }

void Frame::Later(std::function<void()> function) {
  std::lock_guard lock(mutex);
  later.push_back(std::move(function));
}

void Frame::Run() {
  using namespace std::chrono;
  if (Pictures::ShowThisFrame()) Scenes::ChangeIfDue();
  Clock::BeginFrame();
  // When the frame isn't shown, the walk ends before Draw. FrameEnd is then skipped too, and both
  // keep their old times.
  const Step end = Pictures::ShowThisFrame() ? Step::Count : Step::Draw;
  auto start = steady_clock::now();
  for (int i = 0; i < int(end); ++i) {
    const Step step = Step(i);
    current.store(step, std::memory_order_relaxed);
    // Fixed has its own loop because its whole sequence repeats for each due step, perhaps not at
    // all in a frame.
    if (step == Step::Fixed) {
      while (Clock::BeginFixedStep()) {
        Lifecycle::RunFixed();
        RunJoined(Step::Fixed);
        Routines::Resume(RoutineMoment::FixedStep);
      }
      Clock::EndFixedSteps();
    } else if (step != Step::Draw || !drawingLeftOut) {
      Do(step);
    }
    const auto now = steady_clock::now();
    times[i] = duration<double>(now - start).count();
    start = now;
  }
  Preferences::EndFrame();
}

void Frame::LeaveOutDrawing(bool leftOut) { drawingLeftOut = leftOut; }
// Goes straight to the step, so it draws even while LeaveOutDrawing is set, and leaves Current and
// Times as they were.
void Frame::Draw() { Do(Step::Draw); }

void Frame::PauseApp(bool paused) {
  Lifecycle::TellApp(Hook::AppPause, Hooks::AppPause, paused);
  AppPaused.Raise(paused);
  if (!paused) return;
  Preferences::Flush();  // there may be no next frame
  Preferences::Finish();
}

bool Frame::AppHasFocus() { return hasFocus; }

void Frame::FocusApp(bool focused) {
  // Set before the hooks, so that AppHasFocus already gives the new answer inside them.
  hasFocus = focused;
  Lifecycle::TellApp(Hook::AppFocus, Hooks::AppFocus, focused);
  AppFocused.Raise(focused);
}

}  // namespace engine
