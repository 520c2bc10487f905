#pragma once

#include <cstdint>

namespace engine {

class Ticket;

// Answers "has a listener sent him on?" for work that a newer order replaces:
//
//   Ticket ticket = _orders.Next();   // TicketRoll _orders;
//   Arrived.Raise();
//   if (!ticket) return;              // a listener has given the next order
//
// core/control/RoutineSlot.h is one with the routine that does the work.
class TicketRoll {
 public:
  Ticket Next();                               // all earlier ones are void from now on
  bool Begun() const { return _number != 0; }  // there was a first one

 private:
  friend class Ticket;
  uint32_t _number = 0;
};

// Good until its roll hands out the next one. Ask it only while the roll's owner lives.
class Ticket {
 public:
  explicit Ticket(const TicketRoll& roll) : _roll(&roll), _number(roll._number) {}  // the one that is good now
  explicit operator bool() const { return _roll->_number == _number; }

 private:
  const TicketRoll* _roll;
  uint32_t _number;
};

inline Ticket TicketRoll::Next() {
  ++_number;
  return Ticket(*this);
}

}  // namespace engine
