/*
 * Names the fields of a level asset and its nested settings, so that they can be filled from
 * authored data, and decides which rewards a win pays. The settings are plain values here; only
 * the choice of rewards has logic.
 */
#include "missions/campaign/LevelInfoSO.h"

void LevelUpgradeRecommendationData::Describe(Type<LevelUpgradeRecommendationData>& type) {
  type.Field("Weapons", &LevelUpgradeRecommendationData::Weapons);
  type.Field("Outfits", &LevelUpgradeRecommendationData::Outfits);
}

void LevelDifficultyModifiers::Describe(Type<LevelDifficultyModifiers>& type) {
  type.Field("Enabled", &LevelDifficultyModifiers::Enabled);
  type.Field("BotAfterShootDelayMultiplier", &LevelDifficultyModifiers::BotAfterShootDelayMultiplier);
  type.Field("BotWeaponSpreadMultiplier", &LevelDifficultyModifiers::BotWeaponSpreadMultiplier);
  type.Field("BotWeaponDamageMultiplier", &LevelDifficultyModifiers::BotWeaponDamageMultiplier);
}

void LevelInfoSO::Describe(Type<LevelInfoSO>& type) {
  type.Base<DataAsset>();
  type.Field("Name", &LevelInfoSO::Name);
  type.Field("SceneName", &LevelInfoSO::SceneName);
  type.Field("Picture", &LevelInfoSO::Picture);
  type.Field("SkipWinScreen", &LevelInfoSO::SkipWinScreen);
  type.Field("RewardItems", &LevelInfoSO::RewardItems);
  type.Field("UseAbRewards", &LevelInfoSO::UseAbRewards);
  type.Field("AbRewardCollection", &LevelInfoSO::AbRewardCollection);
  type.Field("RecommendHealth", &LevelInfoSO::RecommendHealth);
  type.Field("TotalEnemyHealth", &LevelInfoSO::TotalEnemyHealth);
  type.Field("MainLevelRealization", &LevelInfoSO::MainLevelRealization);
  type.Field("SpecialLevelRealization", &LevelInfoSO::SpecialLevelRealization);
  type.Field("UpgradeRecommendation", &LevelInfoSO::UpgradeRecommendation);
  type.Field("DifficultyModifiers", &LevelInfoSO::DifficultyModifiers);
  type.Field("EnergyCost", &LevelInfoSO::EnergyCost);
}

// The variant is looked up only when UseAbRewards is set, and RewardItems also steps in when that
// lookup fails. The result is a copy, so a caller may change it without touching the asset.
std::vector<GameRewards::RewardItem> LevelInfoSO::GetRewardItems() const {
  std::vector<GameRewards::RewardItem> variant;
  return UseAbRewards && AbLevelRewards::TryGetRewardItems(AbRewardCollection, variant) ? variant : RewardItems;
}
