#pragma once

#include "analytics/AnalyticsHub.h"

class PlayerHealth;

// Reports a story level's start and its end, with what the attempt has cost the player. Silent in a scene that belongs
// to no mission.
class GameplayLevelAnalytics : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnStartLevel();
  void OnWinLevel();
  void OnFailLevel();
  void OnLeaveLevel();
  void OnHealthItemUsed(float) { ++_medkitUsedCount; }
  void OnLevelCompletionApplied(int globalLevelIndex) { AnalyticsHub::af_level_achieved(globalLevelIndex); }
  void OnHealthChanged(float health);
  void TrackPlayer();
  std::optional<AnalyticsHub::Level> Level() const;
  AnalyticsHub::Attempt Attempt() const;

  Ref<PlayerHealth> _playerHealthController;
  float _playerStartHealth = 0, _playerDamageTaken = 0, _lastPlayerHealth = 0;
  int _medkitUsedCount = 0;
};
