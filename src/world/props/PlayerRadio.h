#pragma once

#include "core/audio/MusicPlayer.h"

class PlayerHealth;

// The squad on the radio: a word at the start of a level and at its end, one when the player is badly hurt, and chatter
// in between, each only sometimes.
class PlayerRadio : public Component {
 public:
  Ref<AudioSource> Source;

  float StartLevelProbability = 0.5f;  // 0 never, 1 always
  float StartLevelDelay = 1;           // seconds
  std::vector<MusicTrack> StartLevelTracks;

  float EndLevelProbability = 0.5f;
  std::vector<MusicTrack> EndLevelTracks;

  float LowHealthFactor = 0.5f;  // of the player's full health; once a level
  std::vector<MusicTrack> LowHealthTracks;

  float RadioStartDelay = 40, RadioCooldown = 20;  // seconds to the first chatter, and between tries
  float RadioProbability = 0.5f;
  std::vector<MusicTrack> RadioTracks;  // each once before any comes again, and none twice in a row

  static void Describe(Type<PlayerRadio>& type);

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  Routine StartIE();
  void OnStartLevel();
  void OnEndLevel();
  void OnLowHealth(float health);
  static bool ProbabilityPlay(float factor) { return factor > Random::Value(); }
  bool TryGetNextRadioTrack(MusicTrack& track);
  void PlayOnce(const MusicTrack& track);

  bool _isActive = true;           // until the level has ended
  bool _lowHealthTrigger = false;  // that word was said
  Ref<PlayerHealth> _playerHealth;
  std::vector<MusicTrack> _radioTracksBuffer;  // not yet heard in this round
  MusicTrack _lastUsedRadioTrack;
  double _radioCooldownTimer = INFINITY;  // game time of the next try
};
