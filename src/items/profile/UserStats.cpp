/*
 * Keeps the player's experience in the Stats record of the save and works out the level from it
 * with the LevelsData table, so that no level is stored. Changes go through the storage's Edit and
 * then raise StatsChangedEvent. Init has to come first, because reading and changing experience
 * use the storage without a check.
 */
#include "items/profile/UserStats.h"

#include <algorithm>

#include "items/profile/SubRecord.h"

void UserStats::Init(Ref<AppDataStorage> storage) {
  _storage = storage;
  if (!_storage->Data().Stats) _storage->Edit([](AppData& data) { data.Stats.emplace(); });
  StatsChangedEvent.Raise();
}

int UserStats::Expirience() const { return ReadPart(_storage->Data().Stats).Expirience; }

int UserStats::CalculateLevelOfExp(int exp) const {
  int last = LevelsData ? LevelsData->MaxLevel() : 0;
  // With lengths 100, 200 and 300, a total of 150 passes the 100 at which level 1 begins but not
  // the 300 of level 2, so it is level 1. Exactly 300 is already level 2.
  int level = 0;
  while (level < last && exp >= LevelsData->SumBefore(level + 1)) ++level;
  return level;
}

bool UserStats::TryGetMaxExpirience(int& max) const {
  max = LevelsData ? LevelsData->MaxExp() : 0;
  return bool(LevelsData);
}

void UserStats::AddExpirience(int value) {
  // The old total is read before the edit, as the level check below compares both. A total already
  // beyond the table's end is brought down to that end here.
  int old = Expirience(), next = AddCapped(old, value), max = 0;
  if (TryGetMaxExpirience(max) && max > 0) next = std::min(next, max);  // an empty table takes nothing away
  _storage->Edit([&](AppData& data) { OwnPart(data.Stats).Expirience = next; });
  // Several levels gained at once raise a single event.
  if (CalculateLevelOfExp(old) != CalculateLevelOfExp(next)) LevelUpEvent.Raise();
  StatsChangedEvent.Raise();
}

void UserStats::SetExpirience(int value) {
  _storage->Edit([&](AppData& data) { OwnPart(data.Stats).Expirience = value; });
  _storage->Save();
  StatsChangedEvent.Raise();
}

int UserStats::Last(int level) const { return LevelsData ? std::min(level, LevelsData->MaxLevel()) : 0; }

int UserStats::GetExpOfLevel(int levelIndex) const { return LevelsData ? LevelsData->GetExpOfLevel(levelIndex) : 0; }

int UserStats::GetLevelExpMin(int level) const { return GetExpOfLevel(Last(level)); }

// The end is where the next level would begin. For the last of three levels, index 2, that is the
// sum of all three.
int UserStats::GetLevelExpMax(int level) const { return GetExpOfLevel(Last(level) + 1); }

int UserStats::GetLevelExpSize(int level) const {
  // A negative level turns into a huge index and fails the size check below, as does index 0 of an
  // empty table; both give 0.
  size_t index = size_t(Last(level));
  return LevelsData && index < LevelsData->Levels.size() ? LevelsData->Levels[index].Experience : 0;
}

void UserStats::Describe(Type<UserStats>& type) {
  type.Field("LevelsData", &UserStats::LevelsData);
  type.Field("StatsChangedEvent", &UserStats::StatsChangedEvent);
  type.Field("LevelUpEvent", &UserStats::LevelUpEvent);
}
