#include "menus/dialogs/RewardsDialog.h"

#include <algorithm>

#include "core/screens/DialogPopupBuilder.h"
#include "engine/input/Input.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/TapGuard.h"
#include "items/rewards/RewardDataApplyer.h"
#include "items/rewards/RewardItemView.h"
#include "menus/results/RewardsBlockView.h"

using GameRewards::RewardData;
using Vask::UISystem::DialogPopup;
using Vask::UISystem::DialogPopupBuilder;

void RewardsDialog::Describe(Type<RewardsDialog>& type) {
  type.Field("ShowRewardDelay", &RewardsDialog::ShowRewardDelay);
  type.Field("StayTime", &RewardsDialog::StayTime);
  type.Field("Dialog", &RewardsDialog::Dialog);
  type.Field("RewardsBlock", &RewardsDialog::RewardsBlock);
  type.Field("RewardItemViewTemplate", &RewardsDialog::RewardItemViewTemplate);
  type.Field("ClaimEvent", &RewardsDialog::ClaimEvent);
  type.Operation("Claim", &RewardsDialog::Claim);
}

void RewardsDialog::Present(DialogPopup* popup, std::span<const RewardData> rewards) {
  Ref<RewardsDialog> dialog = popup->Get<RewardsDialog>();
  dialog->Init(rewards);
  dialog->StartRoutine(dialog->ShowInTurnIE());
}

Routine RewardsDialog::ShowInTurnIE() {
  const auto isShown = [](const Object* dialog) {
    return dialog->Get<RewardsDialog>() && dialog->Get<DialogPopup>()->ActiveView;
  };
  while (std::ranges::any_of(Self()->Parent()->Children(), isShown)) co_await NextFrame();
  Dialog->Show();
}

void RewardsDialog::Open(const AssetReference& asset, const std::vector<RewardData>& rewards) {
  if (DialogPopup* popup = nullptr; DialogPopupBuilder::TryBuild(asset, popup)) Present(popup, rewards);
}

void RewardsDialog::OpenAsync(const AssetReference& asset, std::vector<RewardData> rewards) {
  DialogPopupBuilder::TryBuildAsync(asset, nullptr, [rewards = std::move(rewards)](bool built, DialogPopup* popup) {
    if (built) Present(popup, rewards);
  });
}

void RewardsDialog::Init(std::span<const RewardData> rewards) {
  if (std::exchange(_initialized, true)) return;
  Dialog->PopupView->ShowingEvent.Add(this, &RewardsDialog::OnShowing);
  SetRewards(rewards);
}

void RewardsDialog::SetRewards(std::span<const RewardData> rewards) {
  _rewards = GameRewards::RewardDataApplyer::Summed(rewards);
}

void RewardsDialog::OnShowing() {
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
  co_await StayIE();
  Claim();
}

Routine RewardsDialog::StayIE() {
  const double start = Clock::Real();
  const auto isTouched = [start] {  // a quick second tap was still for the claim
    return Clock::Real() > start + engine::TapGuard::QuickTapTime &&
           std::ranges::any_of(engine::Input::Fingers(), &engine::Finger::WentDown);
  };
  while (Clock::Real() < start + StayTime && !isTouched()) co_await NextFrame();
}

void RewardsDialog::Claim() {
  StopAllRoutines();
  Dialog->Reply(1);
  ClaimEvent.Raise();
}
