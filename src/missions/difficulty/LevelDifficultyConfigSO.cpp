/*
 * Rates a level by two ratios of what it asks to what the player brings: enemy health against the
 * damage that hits, and recommended against actual health. Each ratio is turned into an entry by
 * that side's own thresholds, and the harder side gives the result. The recommendations run the
 * offense ratio backwards, from the target ratio to the damage needed.
 */
#include "missions/difficulty/LevelDifficultyConfigSO.h"

#include <cfloat>

// What is asked is tested first, so 0 against 0 is 0 and not the largest float. 150 asked and 100
// brought give 1.5.
static float Ratio(float asked, float brought) { return asked <= 0 ? 0 : brought <= 0 ? FLT_MAX : asked / brought; }

void LevelDifficultyConfigSO::DifficultyEntry::Describe(Type<DifficultyEntry>& type) {
  type.Field("Name", &DifficultyEntry::Name);
  type.Field("Color", &DifficultyEntry::Color);
  type.Field("OffenseFrom", &DifficultyEntry::OffenseFrom);
  type.Field("DefenseFrom", &DifficultyEntry::DefenseFrom);
}

void LevelDifficultyConfigSO::Describe(Type<LevelDifficultyConfigSO>& type) {
  type.Base<DataAsset>();
  type.Field("DifficultyRisk", &LevelDifficultyConfigSO::DifficultyRisk);
  type.Field("TargetRiskItRatio", &LevelDifficultyConfigSO::TargetRiskItRatio);
  type.Field("Entries", &LevelDifficultyConfigSO::Entries);
}

DifficultyResult LevelDifficultyConfigSO::GetDifficulty(const DifficultyContext& context) const {
  // Without entries index 0 points at nothing, and the ratios stay 0 whatever the context holds.
  if (Entries.empty()) return {};
  float offense = GetOffenseRatio(context.MainTotalDamage, context.SpecialTotalDamage, context.MainLevelRealization,
                                  context.SpecialLevelRealization, context.TotalEnemyHealth);
  float defense = GetDefenseRatio(context.TotalPlayerHealth, context.RecommendedHealth);
  int offenseIndex = GetDifficultyIndex(offense, DifficultyTypes::Offense),
      defenseIndex = GetDifficultyIndex(defense, DifficultyTypes::Defense);
  // The ratios have thresholds of their own: they say which side is the harder one only where both reach one entry.
  bool isDefense = offenseIndex == defenseIndex ? offense < defense : offenseIndex < defenseIndex;
  return {std::max(offenseIndex, defenseIndex), isDefense ? DifficultyTypes::Defense : DifficultyTypes::Offense,
          offense, defense};
}

// Searched from the hard end, so the thresholds must rise with the entries. With 0, 0.5 and 1 a
// ratio of 0.7 gives index 1; one below the first threshold gives 0.
int LevelDifficultyConfigSO::GetDifficultyIndex(float ratio, DifficultyTypes type) const {
  for (size_t i = Entries.size(); i-- > 0;)
    if ((type == DifficultyTypes::Offense ? Entries[i].OffenseFrom : Entries[i].DefenseFrom) <= ratio) return int(i);
  return 0;
}

float LevelDifficultyConfigSO::GetOffenseRatio(float mainTotalDamage, float specialTotalDamage,
                                               float mainLevelRealization, float specialLevelRealization,
                                               float totalEnemyHealth) {
  return Ratio(totalEnemyHealth, GetLoadoutEffectiveDamage(mainTotalDamage, specialTotalDamage, mainLevelRealization,
                                                           specialLevelRealization));
}

float LevelDifficultyConfigSO::GetDefenseRatio(float totalPlayerHealth, float recommendHealth) {
  return Ratio(recommendHealth, totalPlayerHealth);
}

float LevelDifficultyConfigSO::GetLoadoutEffectiveDamage(float mainTotalDamage, float specialTotalDamage,
                                                         float mainLevelRealization, float specialLevelRealization) {
  return mainTotalDamage * mainLevelRealization + specialTotalDamage * specialLevelRealization;
}

float LevelDifficultyConfigSO::GetRecommendedLoadoutEffectiveDamage(float totalEnemyHealth) const {
  // At a target of 0.89, 890 enemy health needs 1000 damage that hits.
  return totalEnemyHealth > 0 && TargetRiskItRatio > 0 ? totalEnemyHealth / TargetRiskItRatio : 0;
}

float LevelDifficultyConfigSO::GetRecommendedMainDamage(float specialTotalDamage, float mainLevelRealization,
                                                        float specialLevelRealization, float totalEnemyHealth) const {
  // Takes off what the special gun does, then undoes the main gun's share of hits. Of 1000 needed,
  // 400 special damage at 0.5 leaves 800, and a share of 0.8 makes that 1000 main damage.
  float rest = GetRecommendedLoadoutEffectiveDamage(totalEnemyHealth) - specialTotalDamage * specialLevelRealization;
  return rest > 0 && mainLevelRealization > 0 ? rest / mainLevelRealization : 0;
}
