/*
 * Carries the outcome of a level; one made without arguments stands for a loss of unknown reason.
 */
#pragma once

enum class LevelEndReasons { Unknown = 0, LevelCompleted = 10, PlayerDead = 20, OutOfAmmo = 30 };

// How a level ended.
struct LevelEndContext {
  LevelEndContext() = default;
  LevelEndContext(bool isWon, LevelEndReasons failReason) : IsWon(isWon), Reason(failReason) {}

  bool IsWon = false;
  LevelEndReasons Reason = LevelEndReasons::Unknown;
};
