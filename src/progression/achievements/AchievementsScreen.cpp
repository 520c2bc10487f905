/*
 * Lists the achievements as rows and keeps them in order. Rebuild runs when the page is enabled
 * and again after a payment, reusing the rows it finds and creating missing ones through AddRow. A
 * row's GetRewardsEvent leads back to OnRewards, which reorders the page and then opens the dialog
 * with the rewards.
 */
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
  if (!AchievementsSystem::Instance) return;
  // This is a copy, so that erasing and sorting leave the shared list asset as it is.
  std::vector<Ref<AchievementDataSO>> achievements = AchievementsSystem::Instance->AchievementsList->Items;
  std::erase_if(achievements, [](Ref<AchievementDataSO> each) { return !each; });
  // Higher ranks come first, and equal ones keep the asset's order. If A is claimed, B and D are
  // unreached and C waits, the page shows C, B, D, A.
  std::ranges::stable_sort(achievements, std::greater(), [](Ref<AchievementDataSO> each) {
    return AchievementsSystem::CanTakeRewardG(each.Get()) ? 2 : each->IsOpened() ? 0 : 1;
  });
  // The rows are only put in order: one may wait for its video, and tells then what that has paid.
  const auto rows = AchievementsRoot->GetAllInChildren<AchievementProgressView>(true);
  for (Ref<AchievementDataSO> achievement : achievements) {
    const auto known = std::ranges::find(rows, achievement, &AchievementProgressView::Achievement);
    AchievementProgressView* row = known != rows.end() ? *known : AddRow(achievement.Get());
    // Moving the rows to the end one after another, in sorted order, leaves them in just that
    // order.
    row->Self()->MoveToEnd();
  }
}

AchievementProgressView* AchievementsScreen::AddRow(AchievementDataSO* achievement) {
  auto* row = Object::Instantiate(AchievementProgressViewTemplate.Get(), AchievementsRoot.Get());
  row->SetData(achievement);
  // Subscribing belongs here and not in Rebuild, where a reused row would be subscribed again and
  // open several dialogs for one payment.
  row->GetRewardsEvent.Add(this, &AchievementsScreen::OnRewards);
  return row;
}

void AchievementsScreen::OnRewards(std::vector<GameRewards::RewardData> rewards) {
  // The claim is already marked when the event arrives, so the paid row sinks to the last group
  // before the dialog opens.
  Rebuild();
  RewardsDialog::OpenAsync(RewardsDialogAsset, std::move(rewards));
}
