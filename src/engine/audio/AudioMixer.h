#pragma once

#include <string_view>

#include "engine/data/Assets.h"

namespace engine {

// A group of sounds that are made louder, softer, higher or lower together: every source that names it. An asset of
// content/data, such as { "type": "AudioMixer", "Volume": -6, "Parent": "audio/all" }.
class AudioMixer : public DataAsset {
 public:
  float Volume = 0;        // decibels; from -80 on nothing is heard
  float Pitch = 1;         // at 0 its sounds stand still
  float Overlap = 1;       // 0 to 1: what each new sound of this very group leaves of those before it
  Ref<AudioMixer> Parent;  // changes this group's sounds as well

  // By the names "Volume" and "Pitch". False, with a message, for any other; a value that is no number is left out.
  bool SetFloat(std::string_view parameter, float value);

  float Gain() const;        // 1 leaves the loudness as it is; with all parents
  float TotalPitch() const;  // with all parents

  static void Describe(Type<AudioMixer>& type);
};

}  // namespace engine
