/*
 * Compares each health value that Target reports with a threshold and raises Event when the
 * comparison holds. CallEvent, which can also be called from outside, passes through the same
 * _called latch.
 */
#include "characters/feedback/HealthListener.h"

void HealthListener::OnCreate() {
  if (Target) Target->IHealthChangedEvent.Add(this, &HealthListener::OnHealthChange);
}

void HealthListener::OnHealthChange(float value) {
  // Worked out anew at each change: with TriggerPercent 0.5 and a maximum of 200 the threshold is
  // 100.
  float threshold = UsePercent ? TriggerPercent * Target->MaxHealth() : TriggerValue;
  bool reached = TriggerType == TriggerTypes::Less      ? value < threshold
                 : TriggerType == TriggerTypes::Greater ? value > threshold
                                                        : std::abs(value - threshold) < EqualThreshold;
  if (reached) CallEvent();
}

void HealthListener::CallEvent() {
  if (_called && Once) return;
  // Set before the event, so that a listener who changes the health again doesn't raise it twice
  // under Once.
  _called = true;
  Event.Raise();
}

void HealthListener::Describe(Type<HealthListener>& type) {
  type.Field("Target", &HealthListener::Target);
  type.Field("TriggerType", &HealthListener::TriggerType);
  type.Field("TriggerValue", &HealthListener::TriggerValue);
  type.Field("UsePercent", &HealthListener::UsePercent);
  type.Field("TriggerPercent", &HealthListener::TriggerPercent);
  type.Field("EqualThreshold", &HealthListener::EqualThreshold);
  type.Field("Once", &HealthListener::Once);
  type.Field("Event", &HealthListener::Event);
  type.Operation("CallEvent", &HealthListener::CallEvent);
  type.Operation("CalledReset", &HealthListener::CalledReset);
}
