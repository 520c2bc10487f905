#pragma once

#include "Common.h"

// A countdown on game time for scene events. Each run ends with either StopEvent or CancelEvent.
class TrueSimpleTimer : public Component {
 public:
  SceneEvent<> RunEvent, StopEvent, CancelEvent;

  void Run(float seconds);  // nothing while it runs
  void Cancel();            // disabling it does the same

  static void Describe(Type<TrueSimpleTimer>& type);

 protected:
  void OnFrame() override;
  void OnDisable() override { Cancel(); }

 private:
  bool _isRunning = false;
  float _timer = 0;
};
