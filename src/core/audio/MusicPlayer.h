#pragma once

#include "Common.h"

struct MusicTrack {
  float Volume = 1;
  Ref<AudioClip> Clip;

  static void Describe(Type<MusicTrack>& type);
};

// Plays one piece of music and fades it in.
class MusicPlayer : public Component {
 public:
  MusicTrack CurrentTrack;
  float Volume = 1;  // on top of the track's own
  bool PlayOnStart = true;
  Ref<AudioSource> Source;
  float FadeTime = 1;  // seconds

  void SetTrack(const MusicTrack& musicTrack);  // stops the music; Play starts the new one
  void Play();
  void Stop();
  bool IsPlaying() const { return _isPlaying; }  // Play was called
  bool TrackExist() const { return bool(CurrentTrack.Clip); }

  static void Describe(Type<MusicPlayer>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  float _fadeVolume = 0;
  bool _isPlaying = false;
};
