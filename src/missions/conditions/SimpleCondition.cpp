/*
 * Turns a call of Complete into two events, with the flag going up between them.
 */
#include "missions/conditions/SimpleCondition.h"

void SimpleCondition::Describe(Type<SimpleCondition>& type) {
  type.Implements<ICondition>();
  type.Field("IsComplete", &SimpleCondition::_isComplete);
  type.Field("CompliteEvent", &SimpleCondition::CompliteEvent);
  type.Operation("Complete", &SimpleCondition::Complete);
  type.Operation("SetIsComplete", &SimpleCondition::SetIsComplete);
}

void SimpleCondition::Complete() {
  // During CompliteEvent the flag is still down, so without _completing a nested call would raise
  // the event again.
  if (_isComplete || std::exchange(_completing, true)) return;  // a listener may lead back here
  CompliteEvent.Raise();
  _completing = false;
  _isComplete = true;
  ConditionEvent.Raise(this);
}
