/*
 * Judges a goal against the player's current statistic. The asset stores no result, so both
 * answers are worked out at the time of the call from AchievementsSystem, which gives 0 while it
 * has no instance.
 */
#include "progression/achievements/AchievementDataSO.h"

#include "progression/achievements/AchievementsSystem.h"

void AchievementDataSO::Describe(Type<AchievementDataSO>& type) {
  type.Base<DataAsset>();
  type.Field("ID", &AchievementDataSO::ID);
  type.Field("StatKey", &AchievementDataSO::StatKey);
  type.Field("ValueForOpen", &AchievementDataSO::ValueForOpen);
  type.Field("OpenedIcon", &AchievementDataSO::OpenedIcon);
  type.Field("ClosedIcon", &AchievementDataSO::ClosedIcon);
  type.Field("Header", &AchievementDataSO::Header);
  type.Field("Description", &AchievementDataSO::Description);
  type.Field("CanX2", &AchievementDataSO::CanX2);
  type.Field("RewardItems", &AchievementDataSO::RewardItems);
}

bool AchievementDataSO::IsOpened() const { return AchievementsSystem::GetStatG(StatKey) >= ValueForOpen; }

// The statistic is clamped at both ends: with ValueForOpen at 10, 13 gives 10 and -2 gives 0.
int AchievementDataSO::Progress() const {
  return std::max(0, std::min(AchievementsSystem::GetStatG(StatKey), ValueForOpen));
}

void AchievementsListSO::Describe(Type<AchievementsListSO>& type) {
  type.Base<DataAsset>();
  type.Field("Items", &AchievementsListSO::Items);
}
