#pragma once

#include "Common.h"

// Holds one routine at a time, for work that a newer order replaces. Unlike a bare handle it is also right while the
// routine's first step runs, in which listeners may already give the next order.
class RoutineSlot {
 public:
  // True until the routine that took it is stopped or replaced. A stopped routine still runs on to its next wait, so
  // it asks this after raising an event.
  class Ticket {
   public:
    explicit Ticket(const RoutineSlot& slot) : _slot(&slot), _turn(slot._turn) {}
    explicit operator bool() const { return _slot->_turn == _turn; }

   private:
    const RoutineSlot* _slot;
    uint32_t _turn;
  };

  void Start(Component* owner, Routine routine) {
    Stop();
    Ticket ticket(*this);
    _starting = true;
    RoutineHandle started = owner->StartRoutine(std::move(routine));
    if (!ticket) return owner->StopRoutine(started);
    _starting = false;
    _handle = started;
  }
  void Stop() {
    ++_turn;
    _starting = false;
    engine::Routines::Stop(std::exchange(_handle, {}));
  }
  bool Running() const { return _starting || _handle.Running(); }  // also false once its object was switched off

 private:
  RoutineHandle _handle;
  uint32_t _turn = 0;
  bool _starting = false;
};
