/*
 * Adds up the lengths of levels to find the experience total at which a level begins.
 */
#include "items/profile/UserLevelsDataSO.h"

int UserLevelsDataSO::SumBefore(int levelIndex) const {
  int sum = 0;
  // With lengths 100, 200 and 300, level 2 begins at 300. An index past the table gives the sum of
  // all, 600, and a negative one gives 0.
  for (int i = 0; i < levelIndex && i < int(Levels.size()); ++i) sum = AddCapped(sum, Levels[size_t(i)].Experience);
  return sum;
}

void UserLevelsDataSO::Data::Describe(Type<Data>& type) { type.Field("Experience", &Data::Experience); }

void UserLevelsDataSO::Describe(Type<UserLevelsDataSO>& type) { type.Field("Levels", &UserLevelsDataSO::Levels); }
