/*
 * Tracks a season's points and claims in _data and reports changes through events. It neither
 * saves nor pays: ChangedEvent and TakeRewardEvent leave that to their listeners. Whether a tier
 * is reached is worked out from the points and Config, while a claim is remembered as a string
 * made of the tier's key and the reward's index.
 */
#include "progression/battlepass/BattlePass.h"

#include <algorithm>

namespace BattlePassModule {

void BattlePass::AddPoints(int points) {
  int prev = _data.ExistsPoints;
  _data.ExistsPoints = AddCapped(prev, points);
  if (NewItemsCount(prev, _data.ExistsPoints) > 0) OpenRewardEvent.Raise("none");
  ChangedEvent.Raise();
}

// Counts tiers above prev and up to next. With tiers at 10, 20 and 30, going from 10 to 30 counts
// 20 and 30; falling points count none.
int BattlePass::NewItemsCount(int prev, int next) const {
  return int(std::count_if(Config->Items.begin(), Config->Items.end(), [&](const Ref<BattlePassItemSO>& item) {
    return item && prev < item->RequiredPoints && item->RequiredPoints <= next;
  }));
}

void BattlePass::SetPurchased(bool purchased) {
  if (std::exchange(_purchased, purchased) != purchased) ChangedEvent.Raise();
}

// The claims stay, so a tier reached for the second time doesn't offer its taken rewards again.
void BattlePass::ResetPoints() {
  _data.ExistsPoints = 0;
  ChangedEvent.Raise();
}

// --- claims ----------------------------------------------------------------------------------------------------------
static std::string ClaimOf(std::string_view itemKey, int index) { return format("{}_{}", itemKey, index); }

void BattlePass::ResetRewards() {
  _data.ClaimedRewards.clear();
  ChangedEvent.Raise();
}

// The premium reward of a tier "t5" is looked up as "t5_1", its free one as "t5_0".
bool BattlePass::IsRewardTaken(std::string_view itemKey, int index) const {
  return !itemKey.empty() && std::ranges::count(_data.ClaimedRewards, ClaimOf(itemKey, index)) > 0;
}

bool BattlePass::HasRewardToTake() const {
  return std::ranges::any_of(Config->Items, [this](const Ref<BattlePassItemSO>& item) {
    if (!item || item->RequiredPoints > ExistsPoints()) return false;
    // An unclaimed premium reward counts just for an owner of the pass; without it, a taken free
    // reward settles the tier.
    return !IsRewardTaken(item->Key, RewardIndexs::Free) ||
           (_purchased && !IsRewardTaken(item->Key, RewardIndexs::Prem));
  });
}

void BattlePass::TakeReward(std::string itemKey, RewardIndexs index, std::string placement) {
  if (IsRewardTaken(itemKey, index)) return;
  // Stored before the events, so that a listener saving on ChangedEvent saves the claim as well.
  if (!itemKey.empty()) _data.ClaimedRewards.push_back(ClaimOf(itemKey, int(index)));
  ChangedEvent.Raise();
  TakeRewardEvent.Raise(itemKey, index, placement);
}

}  // namespace BattlePassModule
