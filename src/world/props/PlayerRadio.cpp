/*
 * Plays single clips from one source on level events, low health and a timer. OnStart launches a
 * routine that arms the timer, subscribes to the player's health and, after a delay, may say the
 * opening line; OnFrame tries for chatter whenever the timer has run out. The end of the level
 * clears _isActive, which stops chatter and the low-health line for good.
 */
#include "world/props/PlayerRadio.h"

#include <algorithm>

#include "core/events/GameEvents.h"
#include "engine/audio/AudioSource.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"

// The list must not be empty; each caller checks that first.
static size_t AnyOf(const std::vector<MusicTrack>& tracks) { return size_t(Random::Range(0, int(tracks.size()))); }

void PlayerRadio::OnEnable() {
  GameEvents::WinLevel.Add(this, &PlayerRadio::OnEndLevel);
  GameEvents::FailLevel.Add(this, &PlayerRadio::OnEndLevel);
}

void PlayerRadio::OnDisable() {
  GameEvents::WinLevel.Remove(this, &PlayerRadio::OnEndLevel);
  GameEvents::FailLevel.Remove(this, &PlayerRadio::OnEndLevel);
}

void PlayerRadio::OnStart() { StartRoutine(StartIE()); }

Routine PlayerRadio::StartIE() {
  // Until this is set the timer is infinite, so OnFrame stays quiet.
  _radioCooldownTimer = Clock::Game() + RadioStartDelay;
  if (LevelManager::Current) {
    _playerHealth = LevelManager::Current->GetPlayer<PlayerHumanoid>()->HealthController;
    // Unlike the level events, this stays subscribed while the component is disabled and ends in
    // OnDestroy.
    _playerHealth->IHealthChangedEvent.Add(this, &PlayerRadio::OnLowHealth);
  }
  co_await Seconds(StartLevelDelay);
  OnStartLevel();
}

void PlayerRadio::OnDestroy() {
  if (_playerHealth) _playerHealth->IHealthChangedEvent.Remove(this, &PlayerRadio::OnLowHealth);
}

void PlayerRadio::PlayOnce(const MusicTrack& track) { Source->PlayOneShot(track.Clip, track.Volume); }

void PlayerRadio::OnStartLevel() {
  if (ProbabilityPlay(StartLevelProbability) && !StartLevelTracks.empty())
    PlayOnce(StartLevelTracks[AnyOf(StartLevelTracks)]);
}

void PlayerRadio::OnEndLevel() {
  // Cleared before the chance is drawn, so the radio goes quiet even if no closing line is played.
  _isActive = false;
  if (!ProbabilityPlay(EndLevelProbability) || EndLevelTracks.empty()) return;
  size_t index = AnyOf(EndLevelTracks);
  if (EndLevelTracks[index].Clip) PlayOnce(EndLevelTracks[index]);
  else Log::Warning(format("End level audio clip is null: index {}", index), this);
}

void PlayerRadio::OnLowHealth(float health) {
  // With a full health of 100 and a factor of 0.5, 49 triggers and 50 doesn't.
  if (!_isActive || _lowHealthTrigger || LowHealthTracks.empty() ||
      !(health < LowHealthFactor * _playerHealth->MaxHealth()))
    return;
  _lowHealthTrigger = true;
  PlayOnce(LowHealthTracks[AnyOf(LowHealthTracks)]);
}

void PlayerRadio::OnFrame() {
  if (!_isActive || _radioCooldownTimer >= Clock::Game()) return;
  // Set again before the draw, so a failed try costs a full cooldown too.
  _radioCooldownTimer = Clock::Game() + RadioCooldown;
  MusicTrack track;
  if (ProbabilityPlay(RadioProbability) && TryGetNextRadioTrack(track)) PlayOnce(track);
}

bool PlayerRadio::TryGetNextRadioTrack(MusicTrack& track) {
  std::vector<MusicTrack>& buffer = _radioTracksBuffer;
  if (buffer.empty()) {
    std::copy_if(RadioTracks.begin(), RadioTracks.end(), std::back_inserter(buffer),
                 [](const MusicTrack& each) { return bool(each.Clip); });
    // A new round leaves out the clip heard last, unless there is no other. After A, B, C the next
    // round holds only A and B; C returns in the one after.
    auto justHeard = [this](const MusicTrack& each) { return each.Clip == _lastUsedRadioTrack.Clip; };
    if (!std::all_of(buffer.begin(), buffer.end(), justHeard)) std::erase_if(buffer, justHeard);
  }
  if (buffer.empty()) return false;
  auto chosen = buffer.begin() + ptrdiff_t(AnyOf(buffer));
  // Copied before the erase, which makes the iterator invalid.
  track = _lastUsedRadioTrack = *chosen;
  buffer.erase(chosen);
  return true;
}

void PlayerRadio::Describe(Type<PlayerRadio>& type) {
  type.Field("Source", &PlayerRadio::Source);
  type.Field("StartLevelProbability", &PlayerRadio::StartLevelProbability);
  type.Field("StartLevelDelay", &PlayerRadio::StartLevelDelay);
  type.Field("StartLevelTracks", &PlayerRadio::StartLevelTracks);
  type.Field("EndLevelProbability", &PlayerRadio::EndLevelProbability);
  type.Field("EndLevelTracks", &PlayerRadio::EndLevelTracks);
  type.Field("LowHealthFactor", &PlayerRadio::LowHealthFactor);
  type.Field("LowHealthTracks", &PlayerRadio::LowHealthTracks);
  type.Field("RadioStartDelay", &PlayerRadio::RadioStartDelay);
  type.Field("RadioCooldown", &PlayerRadio::RadioCooldown);
  type.Field("RadioProbability", &PlayerRadio::RadioProbability);
  type.Field("RadioTracks", &PlayerRadio::RadioTracks);
}
