#include "progression/achievements/AchievementsData.h"

#include <algorithm>

namespace {

// The entry with that key, appended when there is none.
auto& GetOrAdd(auto& entries, std::string_view key) {
  auto found = std::find_if(entries.begin(), entries.end(), [&](const auto& entry) { return entry.Key == key; });
  if (found != entries.end()) return *found;
  auto& added = entries.emplace_back();
  added.Key = std::string(key);
  return added;
}

}  // namespace

void AchievementsData::SetStat(std::string_view key, int value) {
  if (!key.empty()) GetOrAdd(Stats, key).Value = value;
}

void AchievementsData::SetRewardTaken(std::string_view id, bool taken) {
  if (!id.empty()) GetOrAdd(Achievements, id).Taken = taken;
}

void AchievementStatEntry::Describe(Type<AchievementStatEntry>& type) {
  type.Field("Key", &AchievementStatEntry::Key);
  type.Field("Value", &AchievementStatEntry::Value);
}

void AchievementTakenEntry::Describe(Type<AchievementTakenEntry>& type) {
  type.Field("Key", &AchievementTakenEntry::Key);
  type.Field("Taken", &AchievementTakenEntry::Taken);
}

void AchievementsData::Describe(Type<AchievementsData>& type) {
  type.Field("Stats", &AchievementsData::Stats);
  type.Field("Achievements", &AchievementsData::Achievements);
}
