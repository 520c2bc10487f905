#pragma once

#include "Common.h"

struct DifficultyResult;

// A loadout and a level, as far as they decide how hard it is.
struct DifficultyContext {
  float MainTotalDamage = 0, SpecialTotalDamage = 0;            // of all the ammunition that he carries
  float MainLevelRealization = 0, SpecialLevelRealization = 0;  // the shares of it that hit
  float TotalPlayerHealth = 0, RecommendedHealth = 0, TotalEnemyHealth = 0;
};

// How hard a level is for the player's loadout. Both ratios grow with the difficulty: 1 is just enough.
class LevelDifficultyConfigSO : public DataAsset {
 public:
  enum class DifficultyTypes { Offense = 0, Defense = 1 };  // which side of it is the hard one

  struct DifficultyEntry {
    std::string Name;
    ::Color Color;
    float OffenseFrom = 0, DefenseFrom = 0;

    static void Describe(Type<DifficultyEntry>& type);
  };

  int DifficultyRisk = 3;                // from this entry on he is warned before he plays
  float TargetRiskItRatio = 0.89f;       // the offense ratio that recommendations aim at
  std::vector<DifficultyEntry> Entries;  // from easy to hard

  DifficultyResult GetDifficulty(const DifficultyContext& context) const;
  int GetDifficultyIndex(float ratio, DifficultyTypes type) const;  // the last entry that it reaches, else 0

  // 0 where the level asks for nothing, the largest float where he brings nothing.
  static float GetOffenseRatio(float mainTotalDamage, float specialTotalDamage, float mainLevelRealization,
                               float specialLevelRealization, float totalEnemyHealth);
  static float GetDefenseRatio(float totalPlayerHealth, float recommendHealth);

  static float GetLoadoutEffectiveDamage(float mainTotalDamage, float specialTotalDamage, float mainLevelRealization,
                                         float specialLevelRealization);
  float GetRecommendedLoadoutEffectiveDamage(float totalEnemyHealth) const;
  float GetRecommendedMainDamage(float specialTotalDamage, float mainLevelRealization, float specialLevelRealization,
                                 float totalEnemyHealth) const;  // 0 when the special gun does it alone

  static void Describe(Type<LevelDifficultyConfigSO>& type);
};

struct DifficultyResult {
  int DifficultyIndex = 0;  // among the Entries
  LevelDifficultyConfigSO::DifficultyTypes DifficultyType = LevelDifficultyConfigSO::DifficultyTypes::Offense;
  float OffenseRatio = 0, DefenseRatio = 0;
};
