/*
 * Works out a group's loudness and pitch by walking from it up through its parents: decibels add
 * up, pitches multiply. Both walks stop after eight groups, so a circle of parents ends too.
 */
#include "engine/audio/AudioMixer.h"

#include <cmath>

#include "engine/base/Log.h"

namespace engine {

namespace {

constexpr int Deepest = 8;  // parents; more stand in a circle

}  // namespace

bool AudioMixer::SetFloat(std::string_view parameter, float value) {
  float* target = parameter == "Volume" ? &Volume : parameter == "Pitch" ? &Pitch : nullptr;
  if (!target) {
    Log::Warning(format("The mixer {} has no parameter \"{}\", only Volume and Pitch", Key, parameter));
    return false;
  }
  // NaN and infinity leave the old value, but the name was right, so the result is still true.
  if (std::isfinite(value)) *target = value;
  return true;
}

float AudioMixer::Gain() const {
  float decibels = 0;
  int depth = 0;
  for (const AudioMixer* at = this; at && depth < Deepest; at = at->Parent.Get(), ++depth) {
    if (at->Volume <= -80) return 0;
    decibels += at->Volume;
  }
  // -6 under a parent at -6 makes -12, a factor of about 0.25.
  return std::pow(10.f, decibels / 20);
}

float AudioMixer::TotalPitch() const {
  float pitch = 1;
  int depth = 0;
  for (const AudioMixer* at = this; at && depth < Deepest; at = at->Parent.Get(), ++depth)
    pitch *= std::max(0.f, at->Pitch);
  return pitch;
}

void AudioMixer::Describe(Type<AudioMixer>& type) {
  type.Base<DataAsset>();
  type.Field("Volume", &AudioMixer::Volume);
  type.Field("Pitch", &AudioMixer::Pitch);
  type.Field("Overlap", &AudioMixer::Overlap);
  type.Field("Parent", &AudioMixer::Parent);
}

}  // namespace engine
