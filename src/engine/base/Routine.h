#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Ref.h"

// Work that goes on over several frames.
//
//   Routine Drawbridge::Swing(float toAngle) {
//     while (_angle != toAngle) {
//       _angle = MoveTowards(_angle, toAngle, Clock::GameStep() * 90);
//       co_await NextFrame();
//     }
//     co_await Seconds(0.5f);
//     co_await Other();                       // another routine, to its end
//     co_await Until([this] { return _free; });
//   }
//   _swing = StartRoutine(Swing(90));
//
// g++ 12 copies the bytes of a lambda or braced aggregate that stands inside a co_await expression and frees what it
// holds twice. Let it hold only trivially copyable values, or name it on the line before.
namespace engine {

class Routine;

// Something that finishes later; routines wait for it with co_await.
class AsyncOperation {
 public:
  virtual ~AsyncOperation() = default;
  virtual bool Done() const = 0;
};

// Names a started routine; empty by default. Harmless after its end.
class RoutineHandle {
 public:
  bool Running() const;
  explicit operator bool() const { return Running(); }

 private:
  friend class Routines;
  uint32_t _slot = 0, _id = 0;
};

enum class RoutineMoment : uint8_t { Frame, FixedStep, FrameEnd };

// Starts, stops and resumes routines. Components use their own StartRoutine and StopRoutine.
class Routines {
 public:
  // Runs it to its first wait. It ends with its owner (null: when it is done).
  static RoutineHandle Start(Referable* owner, Routine routine);
  static void Stop(RoutineHandle handle);  // a routine that stops itself runs on to its next wait
  static void StopAll(const Referable* owner);
  static void Resume(RoutineMoment moment);  // for the frame loop
  static int Count();
};

namespace detail {

void* TakeFrame(size_t size);
void GiveFrame(void* frame, size_t size);
// What the running routine waits for; it goes on behind `at`.
void Suspend(std::coroutine_handle<> at, RoutineMoment moment);
void SuspendFor(std::coroutine_handle<> at, double seconds, bool real);
void SuspendUntil(std::coroutine_handle<> at, bool (*test)(void* subject), void* subject);
bool CountStep();  // false when the running routine has passed too many steps without a wait

}  // namespace detail

// What a routine method returns: not started yet. Owns its coroutine.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine() = default;
  Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(_handle, other._handle);
    return *this;
  }
  ~Routine() {
    if (_handle) _handle.destroy();
  }

 private:
  friend class Routines;
  explicit Routine(Handle handle) : _handle(handle) {}
  Handle _handle;
};

// --- what a routine can wait for ---
struct NextFrame {};
struct NextFixedStep {};
struct EndOfFrame {};  // after drawing
struct Seconds {       // of game time; 0 or less still costs a frame
  explicit Seconds(float seconds) : Value(seconds) {}
  float Value;
};
struct RealSeconds {
  explicit RealSeconds(float seconds) : Value(seconds) {}
  float Value;
};
// Until the condition holds, tested once a frame; costs no frame when it holds already.
template <class Condition>
struct Until {
  static_assert(std::is_trivially_copyable_v<Condition>,
                "capture only this, numbers and Refs (see the top of Routine.h)");
  explicit Until(Condition condition) : Test(condition) {}
  Condition Test;
};

struct Routine::promise_type {
  Handle Parent;
  std::exception_ptr Error;

  static void* operator new(size_t size) { return detail::TakeFrame(size); }
  static void operator delete(void* frame, size_t size) { detail::GiveFrame(frame, size); }

  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { Error = std::current_exception(); }

  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle ended) noexcept {
      return ended.promise().Parent ? std::coroutine_handle<>(ended.promise().Parent) : std::noop_coroutine();
    }
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }

  struct Pause {
    RoutineMoment Moment;
    bool await_ready() { return false; }
    void await_suspend(Handle at) { detail::Suspend(at, Moment); }
    void await_resume() {}
  };
  Pause await_transform(NextFrame) { return {RoutineMoment::Frame}; }
  Pause await_transform(NextFixedStep) { return {RoutineMoment::FixedStep}; }
  Pause await_transform(EndOfFrame) { return {RoutineMoment::FrameEnd}; }

  struct TimedPause {
    float Seconds;
    bool Real;
    bool await_ready() { return false; }
    void await_suspend(Handle at) { detail::SuspendFor(at, Seconds, Real); }
    void await_resume() {}
  };
  TimedPause await_transform(Seconds wait) { return {wait.Value, false}; }
  TimedPause await_transform(RealSeconds wait) { return {wait.Value, true}; }

  template <class Condition>
  struct Conditional {
    Condition Test;
    bool await_ready() { return Test() && detail::CountStep(); }
    void await_suspend(Handle at) {
      detail::SuspendUntil(
          at, [](void* self) -> bool { return static_cast<Conditional*>(self)->Test(); }, this);
    }
    void await_resume() {}
  };
  template <class Condition>
  Conditional<Condition> await_transform(Until<Condition> wait) {
    return {wait.Test};
  }

  struct Operation {
    std::shared_ptr<AsyncOperation> Awaited;
    bool Done() const { return !Awaited || Awaited->Done(); }
    bool await_ready() { return Done() && detail::CountStep(); }
    void await_suspend(Handle at) {
      detail::SuspendUntil(
          at, [](void* self) -> bool { return static_cast<Operation*>(self)->Done(); }, this);
    }
    void await_resume() {}
  };
  template <class T>
  requires std::is_base_of_v<AsyncOperation, T> Operation await_transform(std::shared_ptr<T> operation) {
    return Operation{std::move(operation)};
  }

  struct Nested {
    Routine Inner;
    bool await_ready() { return !Inner._handle; }
    std::coroutine_handle<> await_suspend(Handle outer) {
      Inner._handle.promise().Parent = outer;
      if (detail::CountStep()) return Inner._handle;
      detail::Suspend(Inner._handle, RoutineMoment::Frame);
      return std::noop_coroutine();
    }
    void await_resume() {
      if (Inner._handle && Inner._handle.promise().Error) std::rethrow_exception(Inner._handle.promise().Error);
    }
  };
  Nested await_transform(Routine inner) { return Nested{std::move(inner)}; }
};

}  // namespace engine
