#pragma once

#include <vector>

namespace GameRewards {
struct RewardData;
}

// A source of pay that depends on how a level went. The level's manager asks it once, at the end.
class IDynamicRewardModule {
 public:
  virtual ~IDynamicRewardModule() = default;
  virtual bool TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) = 0;  // false leaves it empty
};
