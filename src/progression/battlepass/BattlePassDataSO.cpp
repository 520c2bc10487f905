/*
 * Registers the fields of a season and of its tiers under their names, on top of what DataAsset
 * registers.
 */
#include "progression/battlepass/BattlePassDataSO.h"

namespace BattlePassModule {

void BattlePassItemSO::Describe(Type<BattlePassItemSO>& type) {
  type.Base<DataAsset>();
  // A running total, not a step: tiers at 10 and 25 lie 15 points apart.
  type.Field("RequiredPoints", &BattlePassItemSO::RequiredPoints);
  type.Field("Key", &BattlePassItemSO::Key);
  type.Field("FreeReward", &BattlePassItemSO::FreeReward);
  type.Field("FreeRewardBigFrame", &BattlePassItemSO::FreeRewardBigFrame);
  type.Field("FreeAutoEquip", &BattlePassItemSO::FreeAutoEquip);
  type.Field("PremReward", &BattlePassItemSO::PremReward);
  type.Field("PremRewardBigFrame", &BattlePassItemSO::PremRewardBigFrame);
  type.Field("PremAutoEquip", &BattlePassItemSO::PremAutoEquip);
}

void BattlePassDataSO::Describe(Type<BattlePassDataSO>& type) {
  type.Base<DataAsset>();
  type.Field("UnlockLevelIndex", &BattlePassDataSO::UnlockLevelIndex);
  type.Field("DefaultData", &BattlePassDataSO::DefaultData);
  // BattlePass tests the tiers one by one and skips unset entries.
  type.Field("Items", &BattlePassDataSO::Items);
}

}  // namespace BattlePassModule
