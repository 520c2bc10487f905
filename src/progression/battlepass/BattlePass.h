#pragma once

#include "progression/battlepass/BattlePassDataSO.h"

namespace BattlePassModule {

enum class RewardIndexs { Free = 0, Prem = 1 };  // a tier's two rewards

// The player's way through a season.
class BattlePass : public engine::Referable {
 public:
  BattlePass(BattlePassData data, BattlePassDataSO* config) : Config(config), _data(std::move(data)) {}

  Ref<BattlePassDataSO> Config;
  Event<std::string> OpenRewardEvent;  // "none", once for however many tiers were reached
  Event<> ChangedEvent;                // after it: whoever keeps the pass saves it
  // After that: he pays. With the tier's key, which of its rewards, and the placement.
  Event<std::string, RewardIndexs, std::string> TakeRewardEvent;

  void AddPoints(int points);  // may be below 0
  void ResetPoints();
  void ResetRewards();  // forgets the claims
  int ExistsPoints() const { return _data.ExistsPoints; }
  const BattlePassData& GetData() const { return _data; }
  bool IsPurchased() const { return _purchased; }
  void SetPurchased(bool purchased);
  void ForceUpdate() { ChangedEvent.Raise(); }

  bool IsRewardTaken(std::string_view itemKey, int index) const;
  bool IsRewardTaken(std::string_view itemKey, RewardIndexs index) const { return IsRewardTaken(itemKey, int(index)); }
  bool HasRewardToTake() const;  // a tier that he has reached has one left that he may have
  // Nothing for one that was taken. The caller sees to it that the player may have it.
  void TakeReward(std::string itemKey, RewardIndexs index, std::string placement);

 private:
  int NewItemsCount(int prev, int next) const;

  BattlePassData _data;
  bool _purchased = false;
};

}  // namespace BattlePassModule
