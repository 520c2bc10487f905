#pragma once

#include "missions/campaign/LevelInfoSO.h"

// The player that levels are balanced for: he wins each once, in the order of his visits, and spends his pay as listed.
// `--scene` makes a new save into him, so that an author meets his level as a player would.
class ExpectedPlayerSO : public DataAsset {
 public:
  struct Shopping {
    Ref<LevelInfoSO> After;
    std::vector<Ref<ItemDataSO>> Buys, Upgrades;  // at the shop's prices and by its rules
    std::vector<Ref<ItemDataSO>> Equips;          // weapons and outfits, each into its slot

    static void Describe(Type<Shopping>& type);
  };
  std::vector<Shopping> Visits;  // one for every level, even for one that no mission lists yet

  // Writes all that comes before that level into the save. What he can't afford is logged as an error.
  void PlayUpTo(const LevelInfoSO& level) const;

  static void Describe(Type<ExpectedPlayerSO>& type);
};
