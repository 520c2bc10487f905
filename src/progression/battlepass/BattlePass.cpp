#include "progression/battlepass/BattlePass.h"

#include <algorithm>

namespace BattlePassModule {

void BattlePass::AddPoints(int points) {
  int prev = _data.ExistsPoints;
  _data.ExistsPoints = AddCapped(prev, points);
  if (NewItemsCount(prev, _data.ExistsPoints) > 0) OpenRewardEvent.Raise("none");
  ChangedEvent.Raise();
}

int BattlePass::NewItemsCount(int prev, int next) const {
  return int(std::count_if(Config->Items.begin(), Config->Items.end(), [&](const Ref<BattlePassItemSO>& item) {
    return item && prev < item->RequiredPoints && item->RequiredPoints <= next;
  }));
}

void BattlePass::SetPurchased(bool purchased) {
  if (std::exchange(_purchased, purchased) != purchased) ChangedEvent.Raise();
}

}  // namespace BattlePassModule
