/*
 * Adds up real frame steps while playing; a stop keeps the sum, and the next Play begins again at
 * 0.
 */
#include "core/time/Stopwatch.h"

void Stopwatch::Describe(Type<Stopwatch>& type) {
  type.Operation("Play", &Stopwatch::Play);
  type.Operation("Stop", &Stopwatch::Stop);
  type.Operation("Reset", &Stopwatch::Reset);
}

void Stopwatch::Play() {
  // Play during a run must not lose what is counted.
  if (_state != States::Playing) _time = 0;
  _state = States::Playing;
}

void Stopwatch::Stop() { _state = States::Stopped; }

void Stopwatch::Reset() {
  _time = 0;
  _state = States::Idle;
}

void Stopwatch::OnFrame() {
  if (_state == States::Playing) _time += Clock::RealStep();
}
