#pragma once

#include "items/rewards/RewardData.h"
#include "missions/level/IDynamicRewardModule.h"

// What a level pays beyond its fixed rewards. Their objects stand in its manager's InitialRewardModules.

// Its rewards, for a win.
class DynamicRewardModule : public Component, public IDynamicRewardModule {
 public:
  std::vector<GameRewards::RewardItem> RewardItems;
  bool IsPurchasedDetect = true;  // an item that would be bought is left out when the player owns it

  bool TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) override;

  static void Describe(Type<DynamicRewardModule>& type);
};

// All of its rewards, for a win.
class DynamicRewardModule_Manual : public Component, public IDynamicRewardModule {
 public:
  std::vector<GameRewards::RewardItem> RewardItems;

  bool TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) override;

  static void Describe(Type<DynamicRewardModule_Manual>& type);
};

// So much for every death in the level, won or lost: "3 KILL". Nothing without one.
class DynamicRewardModule_Kills : public Component, public IDynamicRewardModule {
 public:
  Ref<GameRewards::RewardItemSO> Item;
  int PerUnit = 10;

  bool TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) override;

  static void Describe(Type<DynamicRewardModule_Kills>& type);

 protected:
  void OnCreate() override;

 private:
  int _kills = 0;
};

// So much for every head shot of the player's, won or lost: "2 HEADSHOT". Nothing without one.
class DynamicRewardModule_Headshots : public Component, public IDynamicRewardModule {
 public:
  Ref<GameRewards::RewardItemSO> Item;
  int PerHeadshotCount = 5;

  bool TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) override;

  static void Describe(Type<DynamicRewardModule_Headshots>& type);

 protected:
  void OnCreate() override;

 private:
  int _headshots = 0;
};
