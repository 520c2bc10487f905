/*
 * Builds a reward popup from an asset, hands it the rewards and shows it. Both ways of opening end
 * in Present, which fills the dialog before it shows the popup, because the cards are laid out in
 * answer to the popup's ShowingEvent. The rewards are kept, so another showing clears the block
 * and lays the cards out anew after the delay.
 */
#include "menus/dialogs/RewardsDialog.h"

#include "core/screens/DialogPopupBuilder.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"
#include "items/rewards/RewardItemView.h"
#include "menus/results/RewardsBlockView.h"

using GameRewards::RewardData;
using Vask::UISystem::DialogPopup;
using Vask::UISystem::DialogPopupBuilder;

void RewardsDialog::Describe(Type<RewardsDialog>& type) {
  type.Field("ShowRewardDelay", &RewardsDialog::ShowRewardDelay);
  type.Field("Dialog", &RewardsDialog::Dialog);
  type.Field("RewardsBlock", &RewardsDialog::RewardsBlock);
  type.Field("RewardItemViewTemplate", &RewardsDialog::RewardItemViewTemplate);
  type.Field("ClaimEvent", &RewardsDialog::ClaimEvent);
  type.Operation("Claim", &RewardsDialog::Claim);
}

void RewardsDialog::Present(DialogPopup* popup, std::span<const RewardData> rewards) {
  popup->Get<RewardsDialog>()->Init(rewards);
  popup->Show();
}

void RewardsDialog::Open(const AssetReference& asset, const std::vector<RewardData>& rewards) {
  if (DialogPopup* popup = nullptr; DialogPopupBuilder::TryBuild(asset, popup)) Present(popup, rewards);
}

void RewardsDialog::OpenAsync(const AssetReference& asset, std::vector<RewardData> rewards) {
  // The callback owns the rewards, since the build may finish after the caller's own list is gone.
  DialogPopupBuilder::TryBuildAsync(asset, nullptr, [rewards = std::move(rewards)](bool built, DialogPopup* popup) {
    if (built) Present(popup, rewards);
  });
}

void RewardsDialog::Init(std::span<const RewardData> rewards) {
  // A second call would add the handler twice. It is dropped whole, its rewards too, so a later
  // change has to go through SetRewards.
  if (std::exchange(_initialized, true)) return;
  Dialog->PopupView->ShowingEvent.Add(this, &RewardsDialog::OnShowing);
  SetRewards(rewards);
}

void RewardsDialog::SetRewards(std::span<const RewardData> rewards) { _rewards = {rewards.begin(), rewards.end()}; }

void RewardsDialog::OnShowing() {
  // If it shows again within the delay, the earlier routine would still be waiting, and both would
  // add every card.
  StopAllRoutines();
  StartRoutine(ListIE());
}

Routine RewardsDialog::ListIE() {
  RewardsBlock->ClearItems();
  co_await Seconds(ShowRewardDelay);
  if (!RewardsBlock->Self()->Active()) co_return;  // it was closed before that
  for (const RewardData& reward : _rewards) RewardsBlock->AddNewItem(RewardItemViewTemplate.Get())->SetData(reward);
  engine::Ui::ForceRebuildImmediate(RewardsBlock->ContentRoot.Get());  // or the strip has no end to scroll to yet
  RewardsBlock->ScrollToEnd();
}

void RewardsDialog::Claim() {
  Dialog->Reply(1);
  ClaimEvent.Raise();
}
