#pragma once

#include "Common.h"
#include "engine/base/Ticket.h"

// Holds one routine at a time, for work that a newer order replaces. Unlike a bare handle it is also right while the
// routine's first step runs, in which listeners may already give the next order.
class RoutineSlot {
 public:
  // Good until the routine that took it is stopped or replaced. A stopped routine still runs on to its next wait, so
  // it asks this after raising an event.
  struct Ticket : engine::Ticket {
    explicit Ticket(const RoutineSlot& slot) : engine::Ticket(slot._orders) {}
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
    _orders.Next();
    _starting = false;
    engine::Routines::Stop(std::exchange(_handle, {}));
  }
  bool Running() const { return _starting || _handle.Running(); }  // also false once its object was switched off

 private:
  RoutineHandle _handle;
  engine::TicketRoll _orders;
  bool _starting = false;
};
