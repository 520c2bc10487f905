/*
 * Turns deaths into a short banner with a kill counter. While enabled, the item listens to
 * GameEvents::ActorDead, drops deaths that don't fit its KillType, works out the length of the
 * series and gives it to its view before showing it. The view has one routine at a time, so a new
 * kill breaks off a running banner and starts it over.
 */
#include "world/killseries/KillfeedItem.h"

#include "core/audio/GlobalAudio.h"
#include "core/events/GameEvents.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

// --- KillfeedItemView ---
void KillfeedItemView::Show() {
  ShowCancel();
  _show = StartRoutine(ShowIE());
}

void KillfeedItemView::ShowCancel() {
  StopRoutine(_show);
  if (_canvasGroup) _canvasGroup->Alpha = 0;
}

void KillfeedItemView::SetCounter(int counter) {
  CounterView->SetEnabled(counter >= 2);
  if (counter >= 2) CounterView->SetText(format("X{}", counter));
}

Routine KillfeedItemView::ShowIE() {
  if (ShowAudio && GlobalAudio::Instance) GlobalAudio::Instance->System->PlayOneShot(ShowAudio);
  co_await FadeIE(1);
  co_await Seconds(StayTime);
  co_await FadeIE(0);
}

Routine KillfeedItemView::FadeIE(float to) {
  // The exact comparison relies on MoveTowards ending on the target itself. With ShowTime 0.25, a
  // frame of 0.05 seconds moves alpha by 0.2; with 0 or less the fade takes one step.
  while (_canvasGroup->Alpha != to) {
    co_await NextFrame();
    _canvasGroup->Alpha = engine::MoveTowards(_canvasGroup->Alpha, to, ShowTime > 0 ? Clock::GameStep() / ShowTime : 1);
  }
}

void KillfeedItemView::Describe(Type<KillfeedItemView>& type) {
  type.Field("_canvasGroup", &KillfeedItemView::_canvasGroup);
  type.Field("ShowAudio", &KillfeedItemView::ShowAudio);
  type.Field("ShowTime", &KillfeedItemView::ShowTime);
  type.Field("StayTime", &KillfeedItemView::StayTime);
  type.Field("CounterView", &KillfeedItemView::CounterView);
  type.Operation("Show", &KillfeedItemView::Show);
  type.Operation("ShowCancel", &KillfeedItemView::ShowCancel);
  type.Operation("SetCounter", &KillfeedItemView::SetCounter);
}

// --- KillfeedItem ---
void KillfeedItem::OnEnable() {
  _killCounter = 1;
  ItemView->ShowCancel();
  GameEvents::ActorDead.Add(this, &KillfeedItem::OnActorDead);
}

void KillfeedItem::OnDisable() { GameEvents::ActorDead.Remove(this, &KillfeedItem::OnActorDead); }

bool KillfeedItem::Counts(const DamageData& damage) const {
  if (KillType == KillTypes::Headshot) return damage.IsHeadshot && damage.ByPlayer();
  return damage.ByGrenade;
}

void KillfeedItem::OnActorDead(DamageData damage) {
  if (!Counts(damage)) return;
  double now = Clock::Game();
  // Each kill is measured against the one before it: with a period of 0.2, kills at 10.0, 10.15
  // and 10.3 count 1, 2, 3. The initial -INFINITY makes the first gap endless.
  _killCounter = now - std::exchange(_lastEventTime, now) < _multiKillPeriod ? _killCounter + 1 : 1;
  ItemView->SetCounter(_killCounter);
  ItemView->Show();
}

void KillfeedItem::Describe(Type<KillfeedItem>& type) {
  type.Field("KillType", &KillfeedItem::KillType);
  type.Field("ItemView", &KillfeedItem::ItemView);
  type.Field("_multiKillPeriod", &KillfeedItem::_multiKillPeriod);
}
