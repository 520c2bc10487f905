/*
 * Switches a marker on at a hit and off at the first frame on or after _offAt, in game time. A hit
 * while it is on leaves that moment as it is.
 */
#include "menus/gameplay/CrosshairHitIndicator.h"

void CrosshairHitIndicator::RaiseHit() {
  if (Indicator->ActiveSelf()) return;
  _offAt = Clock::Game() + Delay;
  Indicator->SetActive(true);
}

void CrosshairHitIndicator::OnFrame() {
  if (Clock::Game() >= _offAt) SwitchOff();
}

void CrosshairHitIndicator::SwitchOff() {
  if (Indicator) Indicator->SetActive(false);
}

void CrosshairHitIndicator::Describe(Type<CrosshairHitIndicator>& type) {
  type.Field("Indicator", &CrosshairHitIndicator::Indicator);
  type.Field("Delay", &CrosshairHitIndicator::Delay);
  type.Operation("RaiseHit", &CrosshairHitIndicator::RaiseHit);
}
