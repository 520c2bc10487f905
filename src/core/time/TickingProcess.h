#pragma once

#include "Common.h"

// Runs for a time and raises an event at even intervals of it, in game time.
class TickingProcess : public Component {
 public:
  enum class ProcessState { Idle = 0, Running = 1, Finished = 2 };

  float TickDelay = 1;  // seconds; 0 and less: one tick a frame
  SceneEvent<> StartEvent, TickEvent, EndEvent;

  void StartProcess(float duration);  // one that runs goes on for at least that long
  void StopProcess();
  bool IsRunning() const { return _state == ProcessState::Running; }

  static void Describe(Type<TickingProcess>& type);

 protected:
  virtual void OnProcessStart() {}
  virtual void OnProcessTick() {}
  virtual void OnProcessEnd() {}
  void OnFrame() override;

 private:
  ProcessState _state = ProcessState::Idle;
  float _tickTimer = 0, _timeLeft = 0;
};
