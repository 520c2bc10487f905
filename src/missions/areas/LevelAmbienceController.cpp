/*
 * Fades a group of sounds by scaling the volume of each with one shared value between 0 and 1. The
 * authored volumes are noted on creation, and a routine then moves the value towards its target
 * frame by frame.
 */
#include "missions/areas/LevelAmbienceController.h"

#include "engine/audio/AudioSource.h"

void LevelAmbienceController::Describe(Type<LevelAmbienceController>& type) {
  type.Field("Sources", &LevelAmbienceController::Sources);
  type.Field("FadeIn", &LevelAmbienceController::FadeIn);
  type.Field("FadeInTime", &LevelAmbienceController::FadeInTime);
  type.Field("PlayOnAwake", &LevelAmbienceController::PlayOnAwake);
  type.Operation("Play", &LevelAmbienceController::Play);
  type.Operation("Stop", &LevelAmbienceController::Stop);
}

void LevelAmbienceController::OnCreate() {
  // A missing source still takes a slot, so that indices match those of Sources. This has to come
  // before Play, which overwrites the volumes.
  for (const Ref<AudioSource>& source : Sources) _volumes.push_back(source ? source->Volume : 0);
  if (PlayOnAwake) Play();
}

void LevelAmbienceController::FadeTo(float target) {
  if (_volumes.empty()) return;
  // Two routines at once would pull _fadeValue in opposite directions.
  StopRoutine(_fadeInCor);
  _fadeInCor = StartRoutine(FadeIE(target));
}

Routine LevelAmbienceController::FadeIE(float target) {
  while (_fadeValue != target) {
    // With 1.5 seconds and a step of 0.03 the value moves by 0.02 a frame. A time of 0 or less
    // jumps to the target and avoids the division.
    _fadeValue = FadeInTime > 0 ? engine::MoveTowards(_fadeValue, target, Clock::GameStep() / FadeInTime) : target;
    Apply(FadeIn.Keys.empty() ? _fadeValue : FadeIn.Evaluate(_fadeValue));
    co_await NextFrame();
  }
  // The curve needn't end at exactly 0 or 1, so the target itself is applied last.
  Apply(target);
}

void LevelAmbienceController::Apply(float value) {
  for (size_t i = 0; i < std::min(Sources.size(), _volumes.size()); ++i) {
    AudioSource* source = Sources[i].Get();
    if (!source) continue;
    source->Volume = _volumes[i] * value;
    // Acts only on a change, so a source that is already playing isn't started anew each frame.
    if (bool heard = source->Volume > 0; heard != source->IsPlaying()) heard ? source->Play() : source->Stop();
  }
}
