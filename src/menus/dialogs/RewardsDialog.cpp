#include "menus/dialogs/RewardsDialog.h"

#include "core/screens/DialogPopup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"
#include "items/rewards/RewardItemView.h"
#include "menus/results/RewardsBlockView.h"

using GameRewards::RewardData;

void RewardsDialog::Describe(Type<RewardsDialog>& type) {
  type.Field("ShowRewardDelay", &RewardsDialog::ShowRewardDelay);
  type.Field("Dialog", &RewardsDialog::Dialog);
  type.Field("RewardsBlock", &RewardsDialog::RewardsBlock);
  type.Field("RewardItemViewTemplate", &RewardsDialog::RewardItemViewTemplate);
  type.Field("ClaimEvent", &RewardsDialog::ClaimEvent);
  type.Operation("Claim", &RewardsDialog::Claim);
}

void RewardsDialog::Init(std::span<const RewardData> rewards) {
  if (std::exchange(_initialized, true)) return;
  Dialog->PopupView->ShowingEvent.Add(this, &RewardsDialog::OnShowing);
  SetRewards(rewards);
}

void RewardsDialog::SetRewards(std::span<const RewardData> rewards) { _rewards.assign(rewards.begin(), rewards.end()); }

void RewardsDialog::OnShowing() {
  StopAllRoutines();
  StartRoutine(ListIE());
}

Routine RewardsDialog::ListIE() {
  RewardsBlock->ClearItems();
  co_await Seconds(ShowRewardDelay);
  if (!RewardsBlock->Self()->Active()) co_return;  // it was claimed before that
  for (const RewardData& reward : _rewards) RewardsBlock->AddNewItem(RewardItemViewTemplate.Get())->SetData(reward);
  engine::Ui::ForceRebuildImmediate(RewardsBlock->ContentRoot.Get());  // or the strip has no end to scroll to yet
  RewardsBlock->ScrollToEnd();
}

void RewardsDialog::Claim() {
  Dialog->Reply(1);
  ClaimEvent.Raise();
}
