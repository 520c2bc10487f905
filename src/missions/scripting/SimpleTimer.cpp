/*
 * Adds up game time and raises Event from the frame in which TriggerValue is reached, either once
 * or in each later frame too.
 */
#include "missions/scripting/SimpleTimer.h"

void SimpleTimer::Describe(Type<SimpleTimer>& type) {
  type.Field("TriggerValue", &SimpleTimer::TriggerValue);
  type.Field("Once", &SimpleTimer::Once);
  type.Field("Event", &SimpleTimer::Event);
  type.Field("Timer", &SimpleTimer::Timer);
}

void SimpleTimer::OnFrame() {
  Timer += Clock::GameStep();
  if (Timer < TriggerValue || (_called && Once)) return;
  _called = true;
  Event.Raise();
}
