#pragma once

#include "Common.h"

// The player's levels, from 0: how much experience each of them spans.
class UserLevelsDataSO : public DataAsset {
 public:
  struct Data {
    int Experience = 0;

    static void Describe(Type<Data>& type);
  };
  std::vector<Data> Levels;

  int MaxLevel() const { return Levels.empty() ? 0 : int(Levels.size()) - 1; }
  int MaxExp() const { return SumBefore(int(Levels.size())); }
  int GetExpOfLevel(int levelIndex) const { return SumBefore(levelIndex); }  // the total with which it begins
  int SumBefore(int levelIndex) const;                                       // of the levels before it

  static void Describe(Type<UserLevelsDataSO>& type);
};
