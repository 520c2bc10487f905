/*
 * Starts a track from silence and lets it grow louder. Play and Stop set up the source and put the
 * fade back to 0; OnFrame then advances the fade while the source plays and writes the volume anew
 * each frame.
 */
#include "core/audio/MusicPlayer.h"

#include "engine/audio/AudioSource.h"

void MusicTrack::Describe(Type<MusicTrack>& type) {
  type.Field("Volume", &MusicTrack::Volume);
  type.Field("Clip", &MusicTrack::Clip);
}

void MusicPlayer::OnStart() {
  Stop();
  if (TrackExist() && PlayOnStart) Play();
}

void MusicPlayer::SetTrack(const MusicTrack& musicTrack) {
  Stop();
  CurrentTrack = musicTrack;
}

void MusicPlayer::Play() {
  if (!TrackExist()) return Log::Warning("Clip is null", this);
  _fadeVolume = 0;
  _isPlaying = true;
  Source->Volume = 0;
  Source->Clip = CurrentTrack.Clip;
  Source->Play();
}

void MusicPlayer::Stop() {
  _fadeVolume = 0;
  Source->Stop();
  Source->Volume = 0;
  Source->Clip = nullptr;
}

void MusicPlayer::OnFrame() {
  if (Source->IsPlaying()) _fadeVolume = engine::Advance(_fadeVolume, Clock::GameStep(), FadeTime);
  // With Volume 0.5, a fade of 0.5 and a track at 0.8 the source gets 0.2. A volume set on Source
  // elsewhere is overwritten here.
  Source->Volume = Volume * _fadeVolume * CurrentTrack.Volume;
}

void MusicPlayer::Describe(Type<MusicPlayer>& type) {
  type.Field("CurrentTrack", &MusicPlayer::CurrentTrack);
  type.Field("Volume", &MusicPlayer::Volume);
  type.Field("PlayOnStart", &MusicPlayer::PlayOnStart);
  type.Field("Source", &MusicPlayer::Source);
  type.Field("FadeTime", &MusicPlayer::FadeTime);
  type.Operation("SetTrack", &MusicPlayer::SetTrack);
  type.Operation("Play", &MusicPlayer::Play);
  type.Operation("Stop", &MusicPlayer::Stop);
}
