#pragma once

#include "items/rewards/RewardData.h"

namespace GameRewards {

// Gives the player what a reward says, all but experience saved at once. The placement tells reports where it was
// given. What can't be given is logged and left out.
class RewardDataApplyer {
 public:
  static void ApplyReward(const RewardData& reward, std::string_view placement);

  // It is a thing that he keeps, and has. Whoever hands out rewards leaves it out, and gives nothing in its place.
  static bool IsOwnedAlready(const RewardData& reward);
  // What these would give him, without such things.
  static std::vector<RewardData> StillToGive(const std::vector<RewardItem>& items);

  static void ApplyCurrency(const RewardData& reward, std::string_view placement);
  static void ApplyItem(const RewardData& reward, std::string_view placement);
  static void ApplyItemCount(const RewardData& reward);
  static void ApplyProgress(const RewardData& reward, std::string_view placement);
};

}  // namespace GameRewards
