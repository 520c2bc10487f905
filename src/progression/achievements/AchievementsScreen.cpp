#include "progression/achievements/AchievementsScreen.h"

#include <algorithm>

#include "core/screens/TabMenu.h"
#include "menus/dialogs/RewardsDialog.h"
#include "progression/achievements/AchievementDataSO.h"
#include "progression/achievements/AchievementView.h"
#include "progression/achievements/AchievementsSystem.h"

void AchievementsScreen::Describe(Type<AchievementsScreen>& type) {
  using Me = AchievementsScreen;
  type.Field("AchievementProgressViewTemplate", &Me::AchievementProgressViewTemplate);
  type.Field("AchievementsRoot", &Me::AchievementsRoot);
  type.Field("RewardsDialogAsset", &Me::RewardsDialogAsset);
  type.Operation("HideTab", &Me::HideTab);
}

void AchievementsScreen::HideTab() {
  Ref<Vask::TabMenu::TabContent>(Get<Vask::TabMenu::TabContent>())->GetTabEntry->Menu->SelectDefaultTab();
}

void AchievementsScreen::Rebuild() {
  for (auto* row : AchievementsRoot->GetAllInChildren<AchievementProgressView>(true)) Object::Destroy(row->Self());
  if (!AchievementsSystem::Instance) return;
  std::vector<Ref<AchievementDataSO>> achievements = AchievementsSystem::Instance->AchievementsList->Items;
  std::erase_if(achievements, [](Ref<AchievementDataSO> each) { return !each; });
  std::ranges::stable_sort(achievements, std::greater(), [](Ref<AchievementDataSO> each) {
    return AchievementsSystem::CanTakeRewardG(each.Get()) ? 2 : each->IsOpened() ? 0 : 1;
  });
  for (Ref<AchievementDataSO> achievement : achievements) {
    AchievementProgressView* row = Object::Instantiate(AchievementProgressViewTemplate.Get(), AchievementsRoot.Get());
    row->SetData(achievement.Get());
    row->GetRewardsEvent.Add(this, &AchievementsScreen::OnRewards);
  }
}

void AchievementsScreen::OnRewards(std::vector<GameRewards::RewardData> rewards) {
  Rebuild();
  RewardsDialog::OpenAsync(RewardsDialogAsset, std::move(rewards));
}
