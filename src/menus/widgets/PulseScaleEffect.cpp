/*
 * Scales an object along half a sine wave, up from its size at creation and back. Play rewinds the
 * time, and each frame works from the stored default scale, so repeated pulses don't add up.
 */
#include "menus/widgets/PulseScaleEffect.h"

#include <cmath>

void PulseScaleEffect::OnCreate() { _defaultScale = Target->LocalScale(); }

void PulseScaleEffect::Play() {
  _time = 0;
  _playing = true;
}

void PulseScaleEffect::OnFrame() {
  if (!_playing) return;
  _time += Clock::GameStep();
  _playing = _time < Duration;
  // The last frame uses 0 to restore the default scale exactly.
  float swell = _playing ? std::sin(_time / Duration * engine::Pi) : 0;
  Target->SetLocalScale(_defaultScale * (1 + (Scale - 1) * swell));
}

void PulseScaleEffect::Describe(Type<PulseScaleEffect>& type) {
  type.Field("Target", &PulseScaleEffect::Target);
  type.Field("Scale", &PulseScaleEffect::Scale);
  type.Field("Duration", &PulseScaleEffect::Duration);
  type.Operation("Play", &PulseScaleEffect::Play);
}
