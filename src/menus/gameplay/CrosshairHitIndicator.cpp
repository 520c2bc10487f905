#include "menus/gameplay/CrosshairHitIndicator.h"

void CrosshairHitIndicator::RaiseHit() {
  _place = Self()->Position();
  if (StaysBehind) Indicator->SetPosition(_place);
  if (Indicator->ActiveSelf()) return;
  _offAt = Clock::Game() + Delay;
  Indicator->SetActive(true);
}

void CrosshairHitIndicator::OnFrame() {
  if (Clock::Game() >= _offAt) SwitchOff();
}

void CrosshairHitIndicator::OnLateFrame() {
  if (StaysBehind && Indicator->ActiveSelf()) Indicator->SetPosition(_place);
}

void CrosshairHitIndicator::SwitchOff() {
  if (Indicator) Indicator->SetActive(false);
}

void CrosshairHitIndicator::Describe(Type<CrosshairHitIndicator>& type) {
  type.Field("Indicator", &CrosshairHitIndicator::Indicator);
  type.Field("Delay", &CrosshairHitIndicator::Delay);
  type.Field("StaysBehind", &CrosshairHitIndicator::StaysBehind);
  type.Operation("RaiseHit", &CrosshairHitIndicator::RaiseHit);
}
