#pragma once

#include "Common.h"

struct AchievementStatEntry {
  std::string Key;
  int Value = 0;

  static void Describe(Type<AchievementStatEntry>& type);
};

struct AchievementTakenEntry {
  std::string Key;
  bool Taken = false;

  static void Describe(Type<AchievementTakenEntry>& type);
};

struct AchievementsData {
  std::vector<AchievementStatEntry> Stats;
  std::vector<AchievementTakenEntry> Achievements;

  void SetStat(std::string_view key, int value);  // an empty key is ignored
  void SetRewardTaken(std::string_view id, bool taken);

  static void Describe(Type<AchievementsData>& type);
};
