#pragma once

#include "Common.h"

// A side in a fight, and whom it attacks. Those need not answer: each names its own enemies. The player's is 0.
struct FactionData {
  std::string Name;

  FactionData() = default;
  FactionData(std::string name, int factionId, std::vector<int> enemyFractions)
      : Name(std::move(name)), _factionId(factionId), _enemyFractions(std::move(enemyFractions)) {}

  int FactionId() const { return _factionId; }
  bool IsEnemy(int targetId) const {
    return std::find(_enemyFractions.begin(), _enemyFractions.end(), targetId) != _enemyFractions.end();
  }
  bool IsEnemy(const FactionData& target) const { return IsEnemy(target.FactionId()); }

  static void Describe(Type<FactionData>& type);

 private:
  int _factionId = 0;
  std::vector<int> _enemyFractions;
};

class FactionDataSO : public DataAsset {
 public:
  FactionData Faction;

  static void Describe(Type<FactionDataSO>& type);
};
