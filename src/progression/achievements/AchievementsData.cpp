/*
 * Keeps statistics and claims as two lists of keyed entries, searched from the front. Reads go
 * through Find, which answers null for an empty or unknown key; writes go through GetOrAdd once
 * the caller has turned an empty key away. A write reuses the entry it finds, so it adds no second
 * one for the same key.
 */
#include "progression/achievements/AchievementsData.h"

#include <algorithm>

namespace {

// The pointer leads into the vector, so it must not be kept past a call that may add an entry.
template <class Entry>
const Entry* Find(const std::vector<Entry>& entries, std::string_view key) {
  auto found = std::ranges::find(entries, key, &Entry::Key);
  return key.empty() || found == entries.end() ? nullptr : &*found;
}

// The entry with that key, appended when there is none.
auto& GetOrAdd(auto& entries, std::string_view key) {
  auto found = std::find_if(entries.begin(), entries.end(), [&](const auto& entry) { return entry.Key == key; });
  if (found != entries.end()) return *found;
  // Growing the vector may move its entries, which invalidates references taken earlier.
  auto& added = entries.emplace_back();
  added.Key = std::string(key);
  return added;
}

}  // namespace

int AchievementsData::GetStat(std::string_view key) const {
  const AchievementStatEntry* entry = Find(Stats, key);
  return entry ? entry->Value : 0;
}

bool AchievementsData::ExistsStat(std::string_view key) const { return Find(Stats, key) != nullptr; }

bool AchievementsData::TryFindStat(std::string_view key, AchievementStatEntry& entry) const {
  const AchievementStatEntry* found = Find(Stats, key);
  // The output is overwritten on failure too, with an empty key and 0.
  entry = found ? *found : AchievementStatEntry();
  return found != nullptr;
}

bool AchievementsData::SetStat(std::string_view key, int value) {
  // This has to be asked before GetOrAdd, which would create the entry and make the answer true.
  bool existed = ExistsStat(key);
  if (!key.empty()) GetOrAdd(Stats, key).Value = value;
  return existed;
}

bool AchievementsData::IsRewardTaken(std::string_view id) const {
  const AchievementTakenEntry* entry = Find(Achievements, id);
  return entry && entry->Taken;
}

void AchievementsData::SetRewardTaken(std::string_view id, bool taken) {
  // Clearing a claim keeps its entry with Taken false, which IsRewardTaken answers just like a
  // missing one.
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
