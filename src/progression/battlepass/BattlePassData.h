#pragma once

#include "Common.h"

namespace BattlePassModule {

struct BattlePassData {
  std::string Key;  // of the season; empty means no pass
  int ExistsPoints = 0;
  std::vector<std::string> ClaimedRewards;

  static void Describe(Type<BattlePassData>& type);
};

}  // namespace BattlePassModule
