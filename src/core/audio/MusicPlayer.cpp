#include "core/audio/MusicPlayer.h"

#include <unordered_map>

#include "engine/audio/AudioSource.h"

namespace {

std::unordered_map<uint32_t, int> heard;  // how far each loop is, by its clip's id, in samples

}  // namespace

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
  if (Source->Loop) Source->SetSample(heard[CurrentTrack.Clip->Id()]);
  Source->Play();
}

void MusicPlayer::Stop() {
  _fadeVolume = 0;
  Source->Stop();
  Source->Volume = 0;
  Source->Clip = nullptr;
}

void MusicPlayer::OnFrame() {
  if (Source->IsPlaying()) {
    _fadeVolume = engine::Advance(_fadeVolume, Clock::GameStep(), FadeTime);
    if (TrackExist()) heard[CurrentTrack.Clip->Id()] = Source->Sample();
  }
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
