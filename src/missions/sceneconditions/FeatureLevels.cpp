/*
 * Looks up from which level a feature is open, and writes the matching number of missions into
 * texts.
 */
#include "missions/sceneconditions/FeatureLevels.h"

#include "engine/ui/Text.h"
#include "progression/battlepass/BattlePassDataSO.h"
#include "progression/battlepass/BattlePassManager.h"

int FeatureLevelsSO::LevelOf(std::string_view name) {
  if (name == "Pass")  // each season says so itself
    if (const auto pass = BattlePassModule::BattlePassManager::OfPlayer(); pass && pass->BattlePassConfig)
      return pass->BattlePassConfig->UnlockLevelIndex;
  // The pass comes here too when there is no battle pass or it has no config. The first entry with
  // the name wins.
  if (const auto* levels = engine::Assets::Load<FeatureLevelsSO>("campaign/features"))
    for (const Feature& feature : levels->Features)
      if (feature.Name == name) return feature.LevelIndex;
  Log::Error(format("campaign/features knows no {}", name));
  // An unknown name or a missing asset counts as level 1.
  return 1;
}

void FeatureLevelsSO::Feature::Describe(Type<Feature>& type) {
  type.Field("Name", &Feature::Name);
  type.Field("LevelIndex", &Feature::LevelIndex);
}

void FeatureLevelsSO::Describe(Type<FeatureLevelsSO>& type) {
  type.Base<DataAsset>();
  type.Field("Features", &FeatureLevelsSO::Features);
}

void FeatureLevelText::OnCreate() {
  auto* text = Get<engine::Text>();
  // Levels count from 1, so a feature of level 5 opens after 4 missions. The number is appended to
  // the text already there.
  text->SetText(format("{} {}", text->Value, FeatureLevelsSO::LevelOf(Feature) - 1));
}

void FeatureLevelText::Describe(Type<FeatureLevelText>& type) { type.Field("Feature", &FeatureLevelText::Feature); }
