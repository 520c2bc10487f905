/*
 * Counts a burn down frame by frame and tells of its start, its ticks and its end by events.
 * BurnStart sets the time and starts BurnIE, which calls BurnStop when the time has run out.
 */
#include "world/explosives/SkinnedBodyFire.h"

void SkinnedBodyFire::BurnStart(float duration) {
  if (_isBurning && _endTime > 0.5f) _endTime = std::max(_endTime, duration);
  else if (Self()->Active()) {
    _endTime = duration;
    _burnTimer = 0;
    _isBurning = true;
    BurnEvent.Raise();
    if (_isBurning) _burnCor.Start(this, BurnIE());  // a listener may have put it out
  }
}

void SkinnedBodyFire::BurnStop() {
  // The flag is cleared first, so a second call, even from a listener of EndEvent, does nothing.
  if (!std::exchange(_isBurning, false)) return;
  _burnCor.Stop();
  _endTime = 0;
  EndEvent.Raise();
}

Routine SkinnedBodyFire::BurnIE() {
  for (; _endTime > 0; co_await NextFrame()) {
    _endTime -= Clock::GameStep();
    _burnTimer += Clock::GameStep();
    if (_burnTimer < TickInterval) continue;
    // The rest is kept: 0.13 s ticks once and leaves 0.03.
    _burnTimer -= TickInterval;
    BurnTickEvent.Raise();
  }
  BurnStop();
}

void SkinnedBodyFire::Describe(Type<SkinnedBodyFire>& type) {
  type.Field("BurnEvent", &SkinnedBodyFire::BurnEvent);
  type.Field("BurnTickEvent", &SkinnedBodyFire::BurnTickEvent);
  type.Field("EndEvent", &SkinnedBodyFire::EndEvent);
  type.Operation("BurnStart", &SkinnedBodyFire::BurnStart);
  type.Operation("BurnStop", &SkinnedBodyFire::BurnStop);
}
