#include "core/audio/GameAudioTime.h"

void GameAudioTime::Describe(Type<GameAudioTime>& type) {
  type.Field("Mixer", &GameAudioTime::Mixer);
  type.Field("PitchParameter", &GameAudioTime::PitchParameter);
}

void GameAudioTime::OnFrame() {
  float pitch = Clock::Scale();
  if (_pitchApplied && engine::Approximately(pitch, _lastPitch)) return;
  _lastPitch = pitch;
  _pitchApplied = true;
  if (Mixer) Mixer->SetFloat(PitchParameter, pitch);
}

// The mixer outlives the scene: left while paused, its sounds would stand still in the next one.
void GameAudioTime::OnDestroy() {
  if (Mixer && _pitchApplied) Mixer->SetFloat(PitchParameter, 1);
}
