#pragma once

#include "missions/difficulty/AbHooks.h"

class OutfitDataSO;
class WeaponDataSO;

// What the game may advise the player to improve before a level.
struct LevelUpgradeRecommendationData {
  std::vector<Ref<WeaponDataSO>> Weapons;
  std::vector<Ref<OutfitDataSO>> Outfits;

  static void Describe(Type<LevelUpgradeRecommendationData>& type);
};

// How much harder the bots are on a mission's first pass, unless the player has just lost.
struct LevelDifficultyModifiers {
  bool Enabled = false;
  float BotAfterShootDelayMultiplier = 0.9f;
  float BotWeaponSpreadMultiplier = 0.9f;
  float BotWeaponDamageMultiplier = 1.15f;

  static void Describe(Type<LevelDifficultyModifiers>& type);
};

// One level of a mission.
class LevelInfoSO : public DataAsset {
 public:
  std::string Name;
  std::string SceneName;
  Ref<Texture> Picture;  // for its briefing; may be none
  bool SkipWinScreen = false;
  std::vector<GameRewards::RewardItem> RewardItems;  // what a win pays,
  bool UseAbRewards = false;                         // or the player's variant of these
  std::vector<AbLevelRewards::RewardsEntry> AbRewardCollection;

  // For rating it against a loadout, see LevelDifficultyConfigSO.
  int RecommendHealth = 0;
  int TotalEnemyHealth = 0;
  float MainLevelRealization = 0.85f, SpecialLevelRealization = 0.35f;  // the shares of those guns' loads that hit

  LevelUpgradeRecommendationData UpgradeRecommendation;
  LevelDifficultyModifiers DifficultyModifiers;
  int EnergyCost = 5;

  std::vector<GameRewards::RewardItem> GetRewardItems() const;

  static void Describe(Type<LevelInfoSO>& type);
};
