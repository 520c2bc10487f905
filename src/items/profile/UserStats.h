#pragma once

#include "core/save/AppDataStorage.h"
#include "items/profile/UserLevelsDataSO.h"

// The player's experience, and the level that follows from it.
class UserStats : public Component {
 public:
  Ref<UserLevelsDataSO> LevelsData;

  SceneEvent<> StatsChangedEvent, LevelUpEvent;  // the latter also when a level is lost

  void Init(Ref<AppDataStorage> storage);

  int Expirience() const;  // all that was ever earned
  int Level() const { return CalculateLevelOfExp(Expirience()); }
  int CalculateLevelOfExp(int exp) const;  // the last level beyond the table; 0 without one
  bool TryGetMaxExpirience(int& max) const;
  void AddExpirience(int value);  // up to the table's end; written with the next save
  void SetExpirience(int value);  // saved at once; raises no LevelUpEvent

  int GetExpOfLevel(int levelIndex) const;  // the total with which it begins
  int GetLevelExpMin(int level) const;      // where a level begins and ends, and its length
  int GetLevelExpMax(int level) const;
  int GetLevelExpSize(int level) const;
  int GetLevelExpMin() const { return GetLevelExpMin(Level()); }
  int GetLevelExpMax() const { return GetLevelExpMax(Level()); }
  int GetLevelExpSize() const { return GetLevelExpSize(Level()); }
  int GetLevelExp() const { return Expirience() - GetLevelExpMin(); }  // the way into the current level

  static void Describe(Type<UserStats>& type);

 private:
  int Last(int level) const;  // the level, or the table's last

  Ref<AppDataStorage> _storage;
};
