#include "engine/base/Routine.h"

#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace engine {

namespace detail {

struct Task {
  Routine Root;
  std::coroutine_handle<> At;  // where it goes on
  detail::Wait Wait;
  Ref<Referable> Owner;
  int64_t Since = 0;           // the frame in which the wait began
  int64_t StepFrame = 0;
  int Steps = 0;
  uint32_t Slot = 0, Id = 0;
  size_t Place = 0;            // in the scheduler's list
  bool HasOwner = false, Running = false, Stopped = false;

  static Routine::Handle HandleOf(Routine& routine) { return routine._handle; }
};

}  // namespace detail

namespace {

using detail::Task;

constexpr int MostSteps = 10'000;

struct Scheduler {
  std::vector<Task*> Tasks;         // in the order they were started; null where one ended
  std::vector<Task*> Slots{nullptr};
  std::vector<uint32_t> FreeSlots;
  std::vector<Task*> Spare;
  std::vector<void*> Frames[64];    // free coroutine frames by size, in steps of 64 bytes
  uint32_t LastId = 0;
  int Resuming = 0, Living = 0;
  bool Holes = false;
};

Scheduler& All() {
  static auto* scheduler = new Scheduler;
  return *scheduler;
}

void Free(Task* task) {
  Scheduler& all = All();
  task->Root = Routine();  // runs the destructors of everything still waiting inside
  all.Slots[task->Slot] = nullptr;
  all.FreeSlots.push_back(task->Slot);
  all.Tasks[task->Place] = nullptr;
  all.Holes = true;
  --all.Living;
  task->Owner = nullptr;
  all.Spare.push_back(task);
}

// Runs a routine to its next wait; true when it is over.
bool Step(Task* task) {
  task->Running = true;
  task->At.resume();
  task->Running = false;
  Routine::Handle root = Task::HandleOf(task->Root);
  if (!root.done()) return task->Stopped;
  if (root.promise().Error) try {
      std::rethrow_exception(root.promise().Error);
    } catch (...) {
      Log::Caught(task->Owner.Get());
    }
  return true;
}

bool Due(const Task& task, int64_t frame) {
  const detail::Wait& wait = task.Wait;
  if (wait.Moment != RoutineMoment::Frame) return true;
  if (task.Since >= frame) return false;
  switch (wait.Kind) {
    case detail::Wait::None: return true;
    case detail::Wait::Game: return Clock::Game() >= wait.Until;
    case detail::Wait::Real: return Clock::Real() >= wait.Until;
    case detail::Wait::Condition: return wait.Test(wait.Subject);
  }
  return true;
}

}  // namespace

namespace detail {

void* TakeFrame(size_t size) {
  size_t step = (size + 63) / 64;
  if (step >= 64) return ::operator new(size);
  std::vector<void*>& free = All().Frames[step];
  if (free.empty()) return ::operator new(step * 64);
  void* frame = free.back();
  free.pop_back();
  return frame;
}

void GiveFrame(void* frame, size_t size) {
  size_t step = (size + 63) / 64;
  if (step >= 64)
    ::operator delete(frame);
  else
    All().Frames[step].push_back(frame);
}

void Suspend(Task* task, std::coroutine_handle<> at, const Wait& wait) {
  task->At = at;
  task->Wait = wait;
  task->Since = Clock::Frame();
}

bool CountStep(Task* task) {
  if (task->StepFrame != Clock::Frame()) task->StepFrame = Clock::Frame(), task->Steps = 0;
  if (++task->Steps < MostSteps) return true;
  if (task->Steps == MostSteps) Log::Error("A routine passed 10000 steps in one frame and waits for the next", task->Owner.Get());
  return false;
}

double GameNow() { return Clock::Game(); }
double RealNow() { return Clock::Real(); }

}  // namespace detail

bool RoutineHandle::Running() const {
  const Task* task = _id ? All().Slots[_slot] : nullptr;
  return task && task->Id == _id && !task->Stopped;
}

RoutineHandle Routines::Start(Referable* owner, Routine routine) {
  RoutineHandle handle;
  if (!routine._handle) return handle;
  Scheduler& all = All();
  Task* task;
  if (all.Spare.empty()) {
    task = new Task;
  } else {
    task = all.Spare.back();
    all.Spare.pop_back();
    *task = Task();
  }
  task->Root = std::move(routine);
  task->At = Task::HandleOf(task->Root);
  Task::HandleOf(task->Root).promise().Task = task;
  task->Owner = owner;
  task->HasOwner = owner;
  task->Id = ++all.LastId;
  if (all.FreeSlots.empty()) {
    task->Slot = uint32_t(all.Slots.size());
    all.Slots.push_back(task);
  } else {
    task->Slot = all.FreeSlots.back();
    all.FreeSlots.pop_back();
    all.Slots[task->Slot] = task;
  }
  handle._slot = task->Slot;
  handle._id = task->Id;
  task->Place = all.Tasks.size();
  all.Tasks.push_back(task);
  ++all.Living;
  if (Step(task)) Free(task);
  return handle;
}

void Routines::Stop(RoutineHandle handle) {
  if (!handle.Running()) return;
  Task* task = All().Slots[handle._slot];
  task->Stopped = true;
  if (!task->Running) Free(task);
}

void Routines::StopAll(const Referable* owner) {
  Scheduler& all = All();
  for (size_t i = 0; i < all.Tasks.size(); ++i) {
    Task* task = all.Tasks[i];
    if (!task || task->Stopped || task->Owner.Get() != owner) continue;
    task->Stopped = true;
    if (!task->Running) Free(task);
  }
}

void Routines::Resume(RoutineMoment moment) {
  Scheduler& all = All();
  int64_t frame = Clock::Frame();
  ++all.Resuming;
  size_t count = all.Tasks.size();  // what starts meanwhile has taken its first step
  for (size_t i = 0; i < count; ++i) {
    Task* task = all.Tasks[i];
    if (!task || task->Running || task->Wait.Moment != moment) continue;
    if (task->HasOwner && !task->Owner) {
      Free(task);
      continue;
    }
    task->Running = true;
    bool due = false;
    try {
      due = Due(*task, frame);
    } catch (...) {  // a condition that fails ends its routine
      Log::Caught(task->Owner.Get());
      task->Stopped = true;
    }
    task->Running = false;
    if (task->Stopped || (due && Step(task))) Free(task);
  }
  if (--all.Resuming == 0 && all.Holes) {
    std::erase(all.Tasks, nullptr);
    for (size_t i = 0; i < all.Tasks.size(); ++i) all.Tasks[i]->Place = i;
    all.Holes = false;
  }
}

int Routines::Count() { return All().Living; }

}  // namespace engine
