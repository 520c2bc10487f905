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

  // An empty key or id is never found, and never set.
  int GetStat(std::string_view key) const;  // 0 when it was never set
  bool ExistsStat(std::string_view key) const;
  bool TryFindStat(std::string_view key, AchievementStatEntry& entry) const;
  bool SetStat(std::string_view key, int value);  // true when the key had an entry already
  bool IsRewardTaken(std::string_view id) const;
  void SetRewardTaken(std::string_view id, bool taken);
  void Reset() { Stats.clear(); }  // the claims stay

  static void Describe(Type<AchievementsData>& type);
};
