/*
 * Counts a duration down in game time and ticks whenever TickDelay has gathered. For the start,
 * the ticks and the end, the virtual hook runs before the scene event.
 */
#include "core/time/TickingProcess.h"

void TickingProcess::Describe(Type<TickingProcess>& type) {
  type.Field("TickDelay", &TickingProcess::TickDelay);
  type.Field("StartEvent", &TickingProcess::StartEvent);
  type.Field("TickEvent", &TickingProcess::TickEvent);
  type.Field("EndEvent", &TickingProcess::EndEvent);
  type.Operation("StartProcess", &TickingProcess::StartProcess);
  type.Operation("StopProcess", &TickingProcess::StopProcess);
}

void TickingProcess::StartProcess(float duration) {
  if (IsRunning()) {
    _timeLeft = std::max(_timeLeft, duration);
    return;
  }
  _state = ProcessState::Running;
  _tickTimer = 0;
  _timeLeft = duration;
  OnProcessStart();
  StartEvent.Raise();
}

void TickingProcess::StopProcess() {
  if (!IsRunning()) return;
  _state = ProcessState::Finished;
  OnProcessEnd();
  EndEvent.Raise();
}

void TickingProcess::OnFrame() {
  if (!IsRunning()) return;
  _timeLeft -= Clock::GameStep();
  _tickTimer += Clock::GameStep();
  // A long frame catches up: with a delay of 1 and 2.5 on the timer it ticks twice and keeps 0.5.
  while (_tickTimer >= TickDelay) {
    _tickTimer = TickDelay > 0 ? _tickTimer - TickDelay : 0;
    OnProcessTick();
    TickEvent.Raise();
    if (TickDelay <= 0) break;
  }
  // Comes after the ticks, so that one due in the last frame precedes the end.
  if (_timeLeft <= 0) StopProcess();
}
