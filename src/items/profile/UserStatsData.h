#pragma once

#include "Common.h"

struct UserStatsData {
  int Expirience = 0;  // total ever earned; spelt as saves have it

  static void Describe(Type<UserStatsData>& type);
};
