#pragma once

#include "Common.h"
#include "engine/audio/AudioMixer.h"

// Lets a group of sounds slow down and stop with time.
class GameAudioTime : public Component {
 public:
  Ref<engine::AudioMixer> Mixer;
  std::string PitchParameter = "Pitch";

  static void Describe(Type<GameAudioTime>& type);

 protected:
  void OnFrame() override;
  void OnDestroy() override;

 private:
  bool _pitchApplied = false;
  float _lastPitch = 1;
};
