/*
 * Counts down by the game step of each frame while running and raises an event at the start, the
 * end or a cancel.
 */
#include "menus/widgets/TrueSimpleTimer.h"

void TrueSimpleTimer::Describe(Type<TrueSimpleTimer>& type) {
  type.Field("RunEvent", &TrueSimpleTimer::RunEvent);
  type.Field("StopEvent", &TrueSimpleTimer::StopEvent);
  type.Field("CancelEvent", &TrueSimpleTimer::CancelEvent);
  type.Operation("Run", &TrueSimpleTimer::Run);
  type.Operation("Cancel", &TrueSimpleTimer::Cancel);
}

void TrueSimpleTimer::Run(float seconds) {
  if (std::exchange(_isRunning, true)) return;
  _timer = seconds;
  RunEvent.Raise();
}

void TrueSimpleTimer::Cancel() {
  if (std::exchange(_isRunning, false)) CancelEvent.Raise();
}

void TrueSimpleTimer::OnFrame() {
  if (!_isRunning) return;
  _timer -= Clock::GameStep();
  if (_timer > 0) return;
  // Cleared before the event, so that a listener of StopEvent can call Run again at once.
  _isRunning = false;
  StopEvent.Raise();
}
