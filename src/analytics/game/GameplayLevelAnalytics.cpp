/*
 * Reports the start, win, failure and leaving of a level, together with what the attempt cost the
 * player. Starting a level resets the counters and follows the player's health; the closing
 * reports then read the totals through Attempt. Level gathers what identifies the level, and when
 * it comes back empty no report is sent.
 */
#include "analytics/game/GameplayLevelAnalytics.h"

#include "core/events/GameEvents.h"
#include "missions/campaign/MissionContext.h"
#include "missions/level/SingleLevelManager.h"
#include "player/character/PlayerHealth.h"

using Listener = GameplayLevelAnalytics;

void Listener::OnEnable() {
  GameEvents::StartLevel.Add(this, &Listener::OnStartLevel);
  GameEvents::WinLevel.Add(this, &Listener::OnWinLevel);
  GameEvents::FailLevel.Add(this, &Listener::OnFailLevel);
  GameEvents::LeaveLevel.Add(this, &Listener::OnLeaveLevel);
  GameEvents::HealthItemUsed.Add(this, &Listener::OnHealthItemUsed);
  SingleLevelManager::ApplyCompleteLevelEvent.Add(this, &Listener::OnLevelCompletionApplied);
}

// Mirrors OnEnable pair by pair. A handler added there needs its removal here, or it would stay
// subscribed while the component is disabled.
void Listener::OnDisable() {
  GameEvents::StartLevel.Remove(this, &Listener::OnStartLevel);
  GameEvents::WinLevel.Remove(this, &Listener::OnWinLevel);
  GameEvents::FailLevel.Remove(this, &Listener::OnFailLevel);
  GameEvents::LeaveLevel.Remove(this, &Listener::OnLeaveLevel);
  GameEvents::HealthItemUsed.Remove(this, &Listener::OnHealthItemUsed);
  SingleLevelManager::ApplyCompleteLevelEvent.Remove(this, &Listener::OnLevelCompletionApplied);
}

// --- what is reported ---
void Listener::OnStartLevel() {
  // Comes before the check for a level, so the counters start afresh even when nothing is
  // reported.
  TrackPlayer();
  if (auto level = Level()) AnalyticsHub::game_start_level(*level);
}

void Listener::OnWinLevel() {
  if (auto level = Level()) AnalyticsHub::game_complete_level(*level, Attempt());
}

void Listener::OnFailLevel() {
  if (auto level = Level()) AnalyticsHub::game_fail_level(*level, Attempt());
}

void Listener::OnLeaveLevel() {
  if (auto level = Level()) AnalyticsHub::game_quit_level(*level, Attempt());
}

std::optional<AnalyticsHub::Level> Listener::Level() const {
  const MissionSO* mission = MissionContext::Mission.Get();
  // Without a mission there is no key to report under.
  if (!mission) return {};
  const SingleLevelManager* manager = SingleLevelManager::Instance();
  const LevelInfoSO* level = manager ? manager->CurrentLevel() : nullptr;
  // A scene run without a current level is reported under its own name, such as "Test: Arena" for
  // a scene called Arena.
  return AnalyticsHub::Level{LocationsService::GetGlobalLevelIndex(),
                             AddCapped(LocationsService::GetMissionLevelCounter(mission), 1),
                             level ? level->Name : "Test: " + Self()->Scene()->Name, mission->Key};
}

AnalyticsHub::Attempt Listener::Attempt() const {
  // Time counts as 0 when there is no current level manager. Damage is summed as a float and
  // rounded only here, so small hits aren't lost one by one.
  return {engine::RoundToInt(LevelManager::Current ? LevelManager::Current->LevelTime() : 0),
          engine::RoundToInt(_playerDamageTaken), _playerStartHealth, _medkitUsedCount};
}

// --- what it costs him ---
void Listener::TrackPlayer() {
  // Drops the subscription from the previous start first; otherwise a restart with the same player
  // would subscribe twice.
  if (_playerHealthController) _playerHealthController->IHealthChangedEvent.Remove(this, &Listener::OnHealthChanged);
  // A current level with a player in it is required when StartLevel is raised.
  _playerHealthController = LevelManager::Current->GetPlayer<PlayerHealth>();
  _playerHealthController->IHealthChangedEvent.Add(this, &Listener::OnHealthChanged);
  // Start and last health begin equal, so the first change is measured from the health at the
  // start.
  _playerStartHealth = _lastPlayerHealth = _playerHealthController->Health();
  _playerDamageTaken = 0;
  _medkitUsedCount = 0;
}

void Listener::OnHealthChanged(float health) {
  // The exchange stores the new health and yields the old one, and max discards healing. Health
  // going 100, 70, 90, 60 adds 30, 0 and 30, so the damage is 60 although only 40 is missing at
  // the end.
  _playerDamageTaken += std::max(std::exchange(_lastPlayerHealth, health) - health, 0.f);
}
