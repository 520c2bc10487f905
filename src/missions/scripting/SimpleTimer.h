#pragma once

#include "Common.h"

// Counts game time while it is switched on, and raises its event when that is up. It is never reset.
class SimpleTimer : public Component {
 public:
  float TriggerValue = 50;  // seconds
  bool Once = true;         // else every frame from then on
  SceneEvent<> Event;
  float Timer = 0;  // seconds so far

  static void Describe(Type<SimpleTimer>& type);

 protected:
  void OnFrame() override;

 private:
  bool _called = false;
};
