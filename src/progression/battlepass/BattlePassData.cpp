/*
 * Registers by name the season's key, points and claims, the state that BattlePass works on.
 */
#include "progression/battlepass/BattlePassData.h"

namespace BattlePassModule {

void BattlePassData::Describe(Type<BattlePassData>& type) {
  type.Field("Key", &BattlePassData::Key);
  type.Field("ExistsPoints", &BattlePassData::ExistsPoints);
  type.Field("ClaimedRewards", &BattlePassData::ClaimedRewards);
}

}  // namespace BattlePassModule
