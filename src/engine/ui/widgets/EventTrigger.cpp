/*
 * Ties each kind of pointer event to a SceneEvent through one table, which On, Takes and Raise all
 * index by PointerKind. The table's order must therefore match the numbers of that enum.
 */
#include "engine/ui/widgets/EventTrigger.h"

namespace engine {

SceneEvent<> EventTrigger::*const EventTrigger::Events[9] = {
    &EventTrigger::_down,      &EventTrigger::_up,   &EventTrigger::_click,
    &EventTrigger::_enter,     &EventTrigger::_exit, &EventTrigger::_over,
    &EventTrigger::_beginDrag, &EventTrigger::_drag, &EventTrigger::_endDrag};

SceneEvent<>& EventTrigger::On(PointerKind kind) {
  // Remembered for good: the caller binds through the returned reference afterwards, and Takes has
  // to say yes from now on.
  _asked |= 1u << int(kind);
  return this->*Events[int(kind)];
}

bool EventTrigger::Takes(PointerKind kind) const {
  return _asked >> int(kind) & 1 || (this->*Events[int(kind)]).Bound();
}

void EventTrigger::Describe(Type<EventTrigger>& type) {
  type.Field("Down", &EventTrigger::_down);
  type.Field("Up", &EventTrigger::_up);
  type.Field("Click", &EventTrigger::_click);
  type.Field("Enter", &EventTrigger::_enter);
  type.Field("Exit", &EventTrigger::_exit);
  type.Field("Over", &EventTrigger::_over);
  type.Field("BeginDrag", &EventTrigger::_beginDrag);
  type.Field("Drag", &EventTrigger::_drag);
  type.Field("EndDrag", &EventTrigger::_endDrag);
}

}  // namespace engine
