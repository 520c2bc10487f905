#pragma once

#include "progression/battlepass/BattlePassDataSO.h"

namespace BattlePassModule {

// The player's way through a season.
class BattlePass : public engine::Referable {
 public:
  BattlePass(BattlePassData data, BattlePassDataSO* config) : Config(config), _data(std::move(data)) {}

  Ref<BattlePassDataSO> Config;
  Event<std::string> OpenRewardEvent;  // "none", once for however many tiers were reached
  Event<> ChangedEvent;                // after it: whoever keeps the pass saves it

  void AddPoints(int points);  // may be below 0
  int ExistsPoints() const { return _data.ExistsPoints; }
  const BattlePassData& GetData() const { return _data; }
  bool IsPurchased() const { return _purchased; }
  void SetPurchased(bool purchased);

 private:
  int NewItemsCount(int prev, int next) const;

  BattlePassData _data;
  bool _purchased = false;
};

}  // namespace BattlePassModule
