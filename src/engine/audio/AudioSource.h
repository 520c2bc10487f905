#pragma once

#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/scene/Component.h"

namespace engine {

// Plays sounds from its object's place: one clip of its own, and any number of others once, over each other. All of
// them take its volume and pitch, which may change at any time, and end when it is switched off. What plays, and how
// far it is, follows the engine's real time and the pitch, also where nothing can be heard.
class AudioSource : public Component {
 public:
  Ref<AudioClip> Clip;  // a new one is heard from the next Play on
  float Volume = 1;     // 0 to 1
  float Pitch = 1;      // 0 to 3; 0 stands still
  bool Loop = false;
  bool PlayOnEnable = true;  // plays Clip whenever it is switched on
  bool Spatial = true;       // false: heard everywhere alike, as music and the interface are
  float MinDistance = 2;     // metres; nearer than this it gets no louder,
  float MaxDistance = 50;    // from here on it is silent, and between the two the volume falls evenly
  int Priority = 0;          // when too much sounds at once, higher ones are heard first, then louder ones
  Ref<AudioMixer> Mixer;

  void Play();    // Clip from its beginning, or from where SetSample put it
  void Stop();    // everything
  void Pause();   // everything
  void Resume();  // what was paused
  void PlayOneShot(Ref<AudioClip> clip, float volume = 1);
  bool IsPlaying() const;  // anything; not while paused

  int Sample() const { return int(_own.Position); }  // how far Clip is
  void SetSample(int sample);

  static void Describe(Type<AudioSource>& type);

 protected:
  void OnValidate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Audio;
  struct Playing {
    Ref<AudioClip> Clip;
    double Position = 0;  // in samples
    float Volume = 1;
    uint32_t Number = 0;  // its own; a new one after every jump. 0 while it doesn't play
    int64_t Started = 0;  // frame
    bool Paused = false;
  };
  void PlayOnce(Ref<AudioClip> clip) { PlayOneShot(clip); }
  void SetVolume(float volume) { Volume = volume; }
  void SetPitch(float pitch) { Pitch = pitch; }
  void SetClip(Ref<AudioClip> clip) { Clip = clip; }
  void Begin(Playing& playing);
  bool Advance(float seconds);  // false once nothing plays

  Playing _own;
  std::vector<Playing> _once;
  float _lastVolume = 1, _lastPitch = 1;
};

}  // namespace engine
