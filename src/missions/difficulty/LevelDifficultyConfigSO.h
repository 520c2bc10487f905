#pragma once

#include "Common.h"

// How hard a level is for the player's loadout.
class LevelDifficultyConfigSO : public DataAsset {
 public:
  enum class DifficultyTypes { Offense = 0, Defense = 1 };  // which side of it is the hard one
};
