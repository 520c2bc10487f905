#pragma once

#include "items/rewards/RewardData.h"
#include "missions/campaign/LevelInfoSO.h"
#include "missions/level/LevelEndContext.h"

// What a level came to, for the win and fail screens.
class LevelResult {
 public:
  LevelResult(LevelEndContext context, LevelInfoSO* level, std::vector<GameRewards::RewardData> rewards)
      : Context(context), Level(level), Rewards(std::move(rewards)) {}

  const LevelEndContext Context;
  const Ref<LevelInfoSO> Level;                        // none in a scene that belongs to no mission
  const std::vector<GameRewards::RewardData> Rewards;  // of the reward modules; the level's own pay is not among them
};
