#include "engine/base/Routine.h"

#include <limits>
#include <new>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

constexpr int MostSteps = 10'000;
constexpr int StepsOnTheStack = 100;  // only an optimising compiler hands over between routines without using stack
constexpr uint32_t None = std::numeric_limits<uint32_t>::max();

// What a routine waits for; the first three are those of RoutineMoment. Nothing: it runs now, or has ended.
enum class For : uint8_t { Frame, FixedStep, FrameEnd, GameTime, RealTime, Condition, Nothing };

// A started routine. They lie side by side, small, so that passing over those that aren't due costs next to nothing.
struct Task {
  Routine::Handle Root;        // empty when it has ended
  std::coroutine_handle<> At;  // where it goes on: in the root or in a routine that it waits for
  Ref<Referable> Owner;
  union {
    double Until;
    bool (*Test)(void* subject);
  };
  void* Subject;
  uint32_t Slot;   // of its handle
  uint32_t Since;  // the frame in which the wait began
  For Waits;
  bool Stopped;  // in the middle of a step; it ends after that
};

struct Slot {
  uint32_t Id = 0, Place = None;  // in the list of tasks
};

struct Scheduler {
  std::vector<Task> Tasks;  // in the order they were started, with holes until the end of a pass
  std::vector<Slot> Slots;
  std::vector<uint32_t> FreeSlots;
  void* Frames[64] = {};  // free coroutine frames by size, in steps of 64 bytes; each leads to the next
  char *Slab = nullptr, *SlabEnd = nullptr;
  uint32_t LastId = 0;
  uint32_t Frame = 0;       // the lowest bits of its number
  uint32_t Running = None;  // the place of the routine that runs now, the innermost one
  int Steps = 0;            // that it passed without a wait
  int Turns = 0, Living = 0;
  bool Holes = false;
  bool Unwinding = false;  // it has suspended only to give its stack back, and goes on at once
  bool Awaited[3] = {};    // whether any routine may wait for this moment
};

union Eternal {  // what ends last may still hold routines
  Scheduler All;
  Eternal() : All() {}
  ~Eternal() {}
} eternal;
Scheduler& all = eternal.All;

void Free(uint32_t place) {
  Task& task = all.Tasks[place];
  Routine::Handle root = std::exchange(task.Root, {});
  task.Owner = nullptr;
  task.Waits = For::Nothing;
  all.Slots[task.Slot] = {};
  all.FreeSlots.push_back(task.Slot);
  all.Holes = true;
  --all.Living;
  root.destroy();  // runs the destructors of everything still waiting inside
}

// While routines run, and what they start in between.
class Turn {
 public:
  Turn() : _running(all.Running), _steps(all.Steps) { ++all.Turns; }
  ~Turn() {
    --all.Turns;
    all.Running = _running;
    all.Steps = _steps;
  }
  // Runs a routine to its next wait or its end.
  void Step(uint32_t place) {
    all.Running = place;
    all.Steps = 0;
    do {
      all.Tasks[place].Waits = For::Nothing;
      all.Tasks[place].At.resume();
    } while (std::exchange(all.Unwinding, false));
    Task& task = all.Tasks[place];
    if (task.Waits != For::Nothing && !task.Stopped) return;
    if (task.Waits == For::Nothing && task.Root.promise().Error) try {
        std::rethrow_exception(task.Root.promise().Error);
      } catch (...) {
        Log::Caught(task.Owner.Get());
      }
    Free(place);
  }

 private:
  uint32_t _running;
  int _steps;
};

void Stop(uint32_t place) {
  all.Tasks[place].Stopped = true;
  if (all.Tasks[place].Waits != For::Nothing) Free(place);
}

bool Holds(uint32_t place) {
  Task task = all.Tasks[place];
  all.Tasks[place].Waits = For::Nothing;
  bool holds = false;
  try {
    holds = task.Test(task.Subject);
  } catch (...) {  // a condition that fails ends its routine
    Log::Caught(task.Owner.Get());
    all.Tasks[place].Stopped = true;
  }
  all.Tasks[place].Waits = For::Condition;
  return holds;
}

Task& Suspended(std::coroutine_handle<> at, For what) {
  Task& task = all.Tasks[all.Running];
  task.At = at;
  task.Since = all.Frame;
  task.Waits = what;
  return task;
}

}  // namespace

namespace detail {

// Frames are cut from large pieces: routines that run one after the other lie one after the other.
void* TakeFrame(size_t size) {
  constexpr size_t SlabSize = 64 * 1024;
  size_t step = (size + 63) / 64;
  if (step >= 64) return ::operator new(size);
  if (void* frame = all.Frames[step]) {
    all.Frames[step] = *static_cast<void**>(frame);
    return frame;
  }
  if (size_t(all.SlabEnd - all.Slab) < step * 64) {
    all.Slab = static_cast<char*>(::operator new(SlabSize, std::align_val_t(64)));
    all.SlabEnd = all.Slab + SlabSize;
  }
  return std::exchange(all.Slab, all.Slab + step * 64);
}

void GiveFrame(void* frame, size_t size) {
  size_t step = (size + 63) / 64;
  if (step >= 64) return ::operator delete(frame);
  *static_cast<void**>(frame) = all.Frames[step];
  all.Frames[step] = frame;
}

void Suspend(std::coroutine_handle<> at, RoutineMoment moment) {
  Suspended(at, For(moment));
  all.Awaited[int(moment)] = true;
}

void SuspendFor(std::coroutine_handle<> at, double seconds, bool real) {
  Suspended(at, real ? For::RealTime : For::GameTime).Until = (real ? Clock::Real() : Clock::Game()) + seconds;
}

void SuspendUntil(std::coroutine_handle<> at, bool (*test)(void*), void* subject) {
  Task& task = Suspended(at, For::Condition);
  task.Test = test;
  task.Subject = subject;
}

bool CountStep() {
  if (++all.Steps < MostSteps) {
    all.Unwinding = all.Steps % StepsOnTheStack == 0;
    return !all.Unwinding;
  }
  if (all.Steps == MostSteps)
    Log::Error(format("A routine passed {} steps in one frame and waits for the next", MostSteps),
               all.Tasks[all.Running].Owner.Get());
  return false;
}

}  // namespace detail

bool RoutineHandle::Running() const {
  return _id && all.Slots[_slot].Id == _id && !all.Tasks[all.Slots[_slot].Place].Stopped;
}

RoutineHandle Routines::Start(Referable* owner, Routine routine) {
  RoutineHandle handle;
  if (!routine._handle) return handle;
  uint32_t place = uint32_t(all.Tasks.size()), slot;
  if (all.FreeSlots.empty()) {
    slot = uint32_t(all.Slots.size());
    all.Slots.emplace_back();
    all.FreeSlots.reserve(all.Slots.capacity());
  } else {
    slot = all.FreeSlots.back();
    all.FreeSlots.pop_back();
  }
  all.Slots[slot] = {++all.LastId, place};
  handle._slot = slot;
  handle._id = all.LastId;

  Task task{};
  task.Root = std::exchange(routine._handle, {});
  task.At = task.Root;
  task.Owner = owner;
  task.Slot = slot;
  all.Tasks.push_back(task);
  all.Frame = uint32_t(Clock::Frame());
  ++all.Living;
  Turn().Step(place);
  return handle;
}

void Routines::Stop(RoutineHandle handle) {
  if (handle.Running()) engine::Stop(all.Slots[handle._slot].Place);
}

void Routines::StopAll(const Referable* owner) {
  const uint32_t id = owner ? owner->Id() : 0;
  for (uint32_t place = 0; place < all.Tasks.size(); ++place)
    if (all.Tasks[place].Owner.Id() == id && all.Tasks[place].Root && !all.Tasks[place].Stopped) engine::Stop(place);
}

void Routines::Resume(RoutineMoment moment) {
  all.Frame = uint32_t(Clock::Frame());
  if (moment != RoutineMoment::Frame && !std::exchange(all.Awaited[int(moment)], false)) return;
  const double game = Clock::Game(), real = Clock::Real();
  Turn turn;
  const uint32_t count = uint32_t(all.Tasks.size());  // what starts meanwhile has taken its first step
  for (uint32_t place = 0; place < count; ++place) {
    const Task& task = all.Tasks[place];
    switch (task.Waits) {
      case For::Nothing: continue;
      case For::FixedStep:
      case For::FrameEnd:
        if (moment != RoutineMoment(task.Waits)) continue;
        break;
      default:
        if (moment != RoutineMoment::Frame || task.Since == all.Frame) continue;
    }
    if (task.Owner.Id() && !task.Owner) {
      Free(place);
      continue;
    }
    if (task.Waits == For::GameTime && game < task.Until) continue;
    if (task.Waits == For::RealTime && real < task.Until) continue;
    if (task.Waits == For::Condition) {
      const bool holds = Holds(place);
      if (all.Tasks[place].Stopped) Free(place);
      if (!holds || !all.Tasks[place].Root) continue;
    }
    turn.Step(place);
  }
  if (all.Turns > 1 || !all.Holes) return;
  std::erase_if(all.Tasks, [](const Task& task) { return !task.Root; });
  for (uint32_t place = 0; place < all.Tasks.size(); ++place) all.Slots[all.Tasks[place].Slot].Place = place;
  all.Holes = false;
}

int Routines::Count() { return all.Living; }

}  // namespace engine
