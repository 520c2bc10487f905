#pragma once

#include "Common.h"

class OutfitDataSO;
class WeaponDataSO;

// What the game may advise the player to improve before a level.
struct LevelUpgradeRecommendationData {
  std::vector<Ref<WeaponDataSO>> Weapons;
  std::vector<Ref<OutfitDataSO>> Outfits;

  static void Describe(Type<LevelUpgradeRecommendationData>& type);
};

// One level of a mission.
class LevelInfoSO : public DataAsset {
 public:
  std::string Name;
  std::string SceneName;
  LevelUpgradeRecommendationData UpgradeRecommendation;

  static void Describe(Type<LevelInfoSO>& type);
};
