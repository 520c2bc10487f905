/*
 * Runs a value from 0 to 1 in a routine and raises the curve's result at the start, on each frame
 * and at the end. CancePlay and the routine both end through RaiseEnd, and Play cancels first, so
 * that one run goes at a time.
 */
#include "core/scenetools/FloatAnimator.h"

void FloatAnimator::Play() {
  CancePlay();
  _hasPlayed = true;
  _run = StartRoutine(Run());
}

void FloatAnimator::CancePlay() {
  if (!_hasPlayed) return;
  StopRoutine(_run);
  RaiseEnd();
}

// A scene may bind Play to the end, to begin anew; that must not end it once more.
void FloatAnimator::RaiseEnd() {
  if (_isEnding) return;
  _isEnding = true;
  EndEvent.Raise(GetCurvedValue(1));
  _isEnding = false;
}

Routine FloatAnimator::Run() {
  StartEvent.Raise(GetCurvedValue(0));
  for (float value = 0; value < 1;) {
    value = engine::Advance(value, Clock::GameStep(), AnimTime);
    TickEvent.Raise(GetCurvedValue(value));
    // Waits after the last tick too: the end comes a frame later.
    co_await NextFrame();
  }
  RaiseEnd();
}

void FloatAnimator::Describe(Type<FloatAnimator>& type) {
  type.Field("Curve", &FloatAnimator::Curve);
  type.Field("Multiplier", &FloatAnimator::Multiplier);
  type.Field("AnimTime", &FloatAnimator::AnimTime);
  type.Field("StartEvent", &FloatAnimator::StartEvent);
  type.Field("TickEvent", &FloatAnimator::TickEvent);
  type.Field("EndEvent", &FloatAnimator::EndEvent);
  type.Operation("Play", &FloatAnimator::Play);
  type.Operation("CancePlay", &FloatAnimator::CancePlay);
}
