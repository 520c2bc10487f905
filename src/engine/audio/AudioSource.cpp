/*
 * Keeps what a source plays as positions in clips: _own for Clip, _once for the sounds laid over
 * it. Begin numbers a sound and hands the source to Audio; Advance moves the positions and drops
 * what has reached its end. Nothing begins while the component is off, and switching it off clears
 * both.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"

namespace engine {

namespace {

uint32_t lastNumber = 0;

// Scripts may write anything into a field: what is no number falls back to the last good value.
void Heal(float& value, float& last, float most) {
  // Infinity falls back as NaN does; finite values are only clamped, so a Volume of 1.5 becomes 1.
  value = std::isfinite(value) ? Clamp(value, 0.f, most) : last;
  last = value;
}

}  // namespace

void AudioSource::Begin(Playing& playing) {
  playing.Number = ++lastNumber;
  playing.Started = Clock::Frame();
  playing.Paused = false;
  Audio::Add(this);
}

void AudioSource::Play() {
  if (!Clip || !EnabledAndActive()) return;
  // A clip that is already playing starts over; an idle one keeps the position that SetSample
  // left.
  if (_own.Number) _own.Position = 0;
  _own.Clip = Clip;
  if (_own.Position >= Clip->Samples()) _own.Position = 0;
  Begin(_own);
}

void AudioSource::PlayOneShot(Ref<AudioClip> clip, float volume) {
  if (!clip || !EnabledAndActive()) return;
  _once.push_back({.Clip = clip, .Volume = std::isfinite(volume) ? Clamp01(volume) : 0});
  Begin(_once.back());
}

void AudioSource::Stop() {
  // This also forgets a pause and a position set by SetSample.
  _own = {};
  _once.clear();
}

void AudioSource::Pause() {
  _own.Paused = true;
  for (Playing& playing : _once) playing.Paused = true;
}

void AudioSource::Resume() {
  _own.Paused = false;
  for (Playing& playing : _once) playing.Paused = false;
}

bool AudioSource::IsPlaying() const {
  return (_own.Number && !_own.Paused) ||
         std::any_of(_once.begin(), _once.end(), [](const Playing& playing) { return !playing.Paused; });
}

void AudioSource::SetSample(int sample) {
  const AudioClip* clip = _own.Number ? _own.Clip.Get() : Clip.Get();
  // While playing, the limit comes from the clip that is heard, as Clip may have been changed
  // since. Of 44100 samples the last position is 44099.
  _own.Position = clip ? Clamp(sample, 0, std::max(0, clip->Samples() - 1)) : 0;
  if (_own.Number) _own.Number = ++lastNumber;
}

bool AudioSource::Advance(float seconds) {
  Heal(Volume, _lastVolume, 1);
  Heal(Pitch, _lastPitch, 3);
  double step = double(seconds) * Pitch * (Mixer ? Mixer->TotalPitch() : 1);
  auto over = [&](Playing& playing, bool loop) {
    // A sound stays at its start during the frame it began in, so that frame's step doesn't skip
    // its first samples.
    if (playing.Paused || playing.Started == Clock::Frame()) return false;
    if (!playing.Clip) return true;
    // With 0.02 seconds, pitch 2 and a rate of 44100 it moves by 1764 samples.
    playing.Position += step * playing.Clip->Rate();
    int length = playing.Clip->Samples();
    // The overshoot is kept, so loops stay in time: 44150 in a clip of 44100 goes on at 50.
    if (loop) playing.Position = std::fmod(playing.Position, length);
    return !loop && playing.Position > length - 1;
  };
  if (_own.Number && over(_own, Loop)) _own = {};
  std::erase_if(_once, [&](Playing& playing) { return over(playing, false); });
  return _own.Number || !_once.empty();
}

void AudioSource::OnValidate() {
  // This comes first because MaxDistance is held against the corrected MinDistance.
  MinDistance = std::max(0.f, MinDistance);
  MaxDistance = std::max(MinDistance, MaxDistance);
}

void AudioSource::OnEnable() {
  _once.reserve(12);
  if (PlayOnEnable) Play();
}

void AudioSource::OnDisable() {
  Stop();
  Audio::Remove(this);
}

void AudioSource::Describe(Type<AudioSource>& type) {
  type.Field("Clip", &AudioSource::Clip);
  type.Field("Volume", &AudioSource::Volume);
  type.Field("Pitch", &AudioSource::Pitch);
  type.Field("Loop", &AudioSource::Loop);
  type.Field("PlayOnEnable", &AudioSource::PlayOnEnable);
  type.Field("Spatial", &AudioSource::Spatial);
  type.Field("MinDistance", &AudioSource::MinDistance);
  type.Field("MaxDistance", &AudioSource::MaxDistance);
  type.Field("Priority", &AudioSource::Priority);
  type.Field("Mixer", &AudioSource::Mixer);
  type.Operation("Play", &AudioSource::Play);
  type.Operation("Stop", &AudioSource::Stop);
  type.Operation("Pause", &AudioSource::Pause);
  type.Operation("Resume", &AudioSource::Resume);
  type.Operation("PlayOneShot", &AudioSource::PlayOnce);
  type.Operation("SetVolume", &AudioSource::SetVolume);
  type.Operation("SetPitch", &AudioSource::SetPitch);
  type.Operation("SetClip", &AudioSource::SetClip);
}

}  // namespace engine
