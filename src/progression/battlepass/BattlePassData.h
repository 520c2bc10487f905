#pragma once

#include "Common.h"

namespace BattlePassModule {

struct BattlePassData {
  std::string Key;  // of the season; empty when it couldn't be read
  int ExistsPoints = 0;
  std::vector<std::string> ClaimedRewards;

  static void Describe(Type<BattlePassData>& type);
};

}  // namespace BattlePassModule
