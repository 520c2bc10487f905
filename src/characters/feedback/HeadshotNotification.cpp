/*
 * Waits for the death of one bot and, when the player's headshot caused it, puts the badge above
 * the part that was hit and plays it once: fade in, stay, spin and shrink away. The death
 * listeners last as long as the component is enabled. Show keeps a single routine in _animation
 * and restarts it.
 */
#include "characters/feedback/HeadshotNotification.h"

#include "core/audio/GlobalAudio.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/ui/Canvas.h"

void HeadshotNotification::OnEnable() {
  if (_humanoidBotHealth) _humanoidBotHealth->DeadEvent.Add(this, &HeadshotNotification::Show);
  if (_simpleBot) _simpleBot->DeadEvent.Add(this, &HeadshotNotification::Show);
}

void HeadshotNotification::OnDisable() {
  if (_humanoidBotHealth) _humanoidBotHealth->DeadEvent.Remove(this, &HeadshotNotification::Show);
  if (_simpleBot) _simpleBot->DeadEvent.Remove(this, &HeadshotNotification::Show);
  // A stopped routine doesn't reach its own last lines, so the badge has to be hidden here.
  StopRoutine(_animation);
  if (_canvasGroup) _canvasGroup->Self()->SetActive(false);
}

void HeadshotNotification::Show(DamageData damage) {
  if (!damage.IsHeadshot || !damage.ByPlayer()) return;
  if (damage.HitObject) Self()->SetPosition(damage.HitObject->Position() + Vec3::Up * _height);
  StopRoutine(_animation);
  _animation = StartRoutine(PlayAnimation());
}

Routine HeadshotNotification::PlayAnimation() {
  // An earlier run may have been cut off half turned and shrunk, so the pose is reset before
  // anything shows.
  _canvasGroup->Self()->SetActive(true);
  _visual->SetLocalRotation(Quat::Identity);
  _visual->SetLocalScale(Vec3::One);
  _canvasGroup->Alpha = 0;
  if (GlobalAudio::Instance && _showAudio) GlobalAudio::Instance->System->PlayOneShot(_showAudio);

  for (float elapsed = 0; elapsed < _appearDuration;) {
    elapsed += Clock::GameStep();
    // Fades in fast and settles gently: halfway through, left is 0.5 and alpha already 1 - 0.125 =
    // 0.875.
    float left = 1 - engine::Clamp01(elapsed / _appearDuration);
    _canvasGroup->Alpha = 1 - left * left * left;
    co_await NextFrame();
  }
  _canvasGroup->Alpha = 1;
  co_await Seconds(_stayDuration);
  for (float elapsed = 0; elapsed < _disappearDuration;) {
    elapsed += Clock::GameStep();
    // Leaves slowly and then faster: halfway through, part squared is 0.25, which gives 135 of 540
    // degrees and a scale of 0.75.
    float part = engine::Clamp01(elapsed / _disappearDuration);
    _visual->SetLocalAngles({0, part * part * _disappearRotation, 0});
    _visual->SetLocalScale(Vec3::One * (1 - part * part));
    co_await NextFrame();
  }
  _canvasGroup->Alpha = 0;
  _canvasGroup->Self()->SetActive(false);
}

void HeadshotNotification::Describe(Type<HeadshotNotification>& type) {
  type.Field("_humanoidBotHealth", &HeadshotNotification::_humanoidBotHealth);
  type.Field("_simpleBot", &HeadshotNotification::_simpleBot);
  type.Field("_visual", &HeadshotNotification::_visual);
  type.Field("_canvasGroup", &HeadshotNotification::_canvasGroup);
  type.Field("_height", &HeadshotNotification::_height);
  type.Field("_appearDuration", &HeadshotNotification::_appearDuration);
  type.Field("_stayDuration", &HeadshotNotification::_stayDuration);
  type.Field("_disappearDuration", &HeadshotNotification::_disappearDuration);
  type.Field("_disappearRotation", &HeadshotNotification::_disappearRotation);
  type.Field("_showAudio", &HeadshotNotification::_showAudio);
}
