/*
 * Clamps pitches, silences a source and fades its volume a frame at a time.
 */
#include "world/trains/MovementSound.h"

#include "engine/audio/AudioSource.h"

Vec2 MovementSound::ClampPitches(Vec2 range) {
  return {engine::Clamp(range.x, 0.01f, 3.f), engine::Clamp(range.y, 0.01f, 3.f)};
}

void MovementSound::Silence(AudioSource& source, Vec2 pitchRange) {
  source.Stop();
  source.Volume = 0;
  source.Pitch = pitchRange.x;
}

void MovementSound::Fade(AudioSource& source, bool heard, float maxVolume, float inSeconds, float outSeconds) {
  const float target = heard ? maxVolume : 0, seconds = target > source.Volume ? inSeconds : outSeconds;
  // The speed is maxVolume over seconds: 0.8 in 2 s is 0.008 for a step of 0.02 s.
  source.Volume =
      seconds > 0 ? engine::MoveTowards(source.Volume, target, maxVolume * Clock::GameStep() / seconds) : target;
}
