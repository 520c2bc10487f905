/*
 * Listens for headshots while enabled and runs one routine that fades the banner in, holds it and
 * fades it out again. Each new showing stops the routine before it, and disabling ends both the
 * listening and the routine.
 */
#include "menus/gameplay/HeadshotNearMiss.h"

#include "core/audio/GlobalAudio.h"
#include "core/events/GameEvents.h"
#include "engine/ui/Canvas.h"

void HeadshotNearMiss::OnEnable() { GameEvents::ActorHeadshotted.Add(this, &HeadshotNearMiss::OnHeadshot); }

void HeadshotNearMiss::OnDisable() {
  GameEvents::ActorHeadshotted.Remove(this, &HeadshotNearMiss::OnHeadshot);
  StopRoutine(_show);
  if (Target) Target->Self()->SetActive(false);  // or it would stay for good
}

void HeadshotNearMiss::OnHeadshot(DamageData damage) {
  if (damage.ByPlayer()) Show();
}

void HeadshotNearMiss::Show() {
  // Two routines at once would both write the banner's alpha, so the earlier one has to go first.
  StopRoutine(_show);
  _show = StartRoutine(ShowIE());
}

// It heads for a little beyond both ends, so that it gets there.
Routine HeadshotNearMiss::ShowIE() {
  Target->Self()->SetActive(true);
  if (ShowAudio && GlobalAudio::Instance) GlobalAudio::Instance->System->PlayOneShot(ShowAudio);
  float alpha = 0;
  while (alpha < 1) {
    alpha = engine::SmoothDamp(alpha, 1.1f, dampVelocity, 0.05f, Clock::GameStep());
    // The last step may land past the end, say at 1.02, and is shown as 1.
    Target->Alpha = engine::Clamp01(alpha);
    co_await NextFrame();
  }
  co_await Seconds(Duration);
  while (alpha > 0) {
    alpha = engine::SmoothDamp(alpha, -0.1f, dampVelocity, 0.45f, Clock::GameStep());
    Target->Alpha = engine::Clamp01(alpha);
    co_await NextFrame();
  }
  Target->Self()->SetActive(false);
}

void HeadshotNearMiss::Describe(Type<HeadshotNearMiss>& type) {
  type.Field("Target", &HeadshotNearMiss::Target);
  type.Field("Duration", &HeadshotNearMiss::Duration);
  type.Field("ShowAudio", &HeadshotNearMiss::ShowAudio);
  type.Operation("Show", &HeadshotNearMiss::Show);
}
