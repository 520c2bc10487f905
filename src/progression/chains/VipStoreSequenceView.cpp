/*
 * Shows a chain of rewards that are taken by watching videos, grants them, and tells the player
 * how long he has to wait. A finished video normally leads to the handler's TakeNext, whose
 * TakeEvent comes back to OnItemTake for the grant and the dialog, while UpdateEvent redraws the
 * items. The listeners from OnCreate stay on when the page is disabled; the one for redrawing is
 * there only while it is enabled. OnFrame writes the countdowns, and WatchIE follows the pause and
 * the connection.
 */
#include "progression/chains/VipStoreSequenceView.h"

#include "core/screens/SpritesListSO.h"
#include "core/time/TimeManager.h"
#include "engine/device/Device.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/rewards/RewardDataApplyer.h"
#include "menus/dialogs/RewardsDialog.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/chains/RewardSequenceHandler.h"

using GameRewards::RewardData;

void RewardSequenceItemView::Describe(Type<RewardSequenceItemView>& type) {
  type.Field("IconView", &RewardSequenceItemView::IconView);
  type.Field("CountView", &RewardSequenceItemView::CountView);
  type.Field("BackgroundView", &RewardSequenceItemView::BackgroundView);
  type.Field("LockedView", &RewardSequenceItemView::LockedView);
  type.Field("TakenView", &RewardSequenceItemView::TakenView);
  type.Field("RarityFrames", &RewardSequenceItemView::RarityFrames);
  type.Field("RewardItem", &RewardSequenceItemView::RewardItem);
}

void RewardSequenceItemView::UpdateView() {
  const RewardData reward = RewardItem.GetReward();
  IconView->Sprite = reward.Icon;
  CountView->SetNumber(reward.Count);
  // The rarity's number is the index into the list, so the frames have to stand in the order of
  // the enum.
  BackgroundView->Sprite = RarityFrames->GetSafe(int(reward.RarityType));
  LockedView->SetActive(State == States::Loked);
  TakenView->SetActive(State == States::Taken);
}

void VipStoreSequenceView::Describe(Type<VipStoreSequenceView>& type) {
  type.Field("PlacementKey", &VipStoreSequenceView::PlacementKey);
  type.Field("Handler", &VipStoreSequenceView::Handler);
  type.Field("Loader", &VipStoreSequenceView::Loader);
  type.Field("InternetConnection", &VipStoreSequenceView::InternetConnection);
  type.Field("RewardedVideo", &VipStoreSequenceView::RewardedVideo);
  type.Field("ControllsRoot", &VipStoreSequenceView::ControllsRoot);
  type.Field("RewardsDialogAsset", &VipStoreSequenceView::RewardsDialogAsset);
  type.Field("TakeTimeoutTimeView", &VipStoreSequenceView::TakeTimeoutTimeView);
  type.Field("TakeTimeoutLocker", &VipStoreSequenceView::TakeTimeoutLocker);
  type.Field("ResetTimePrefix", &VipStoreSequenceView::ResetTimePrefix);
  type.Field("TimeToResetView", &VipStoreSequenceView::TimeToResetView);
  type.Field("ItemsRoot", &VipStoreSequenceView::ItemsRoot);
  type.Field("Items", &VipStoreSequenceView::Items);
  type.Field("TakeEvent", &VipStoreSequenceView::TakeEvent);
  type.Operation("TakeReward", &VipStoreSequenceView::TakeReward);
}

void VipStoreSequenceView::OnCreate() {
  if (PlacementKey.empty()) Log::Error("Placement in null", this);
  RewardedVideo->Placement = PlacementKey;
  for (Ref<RewardSequenceItemView> item : Items) item->Init();
  // Also when he has left the page: a video that he asked for here may begin after that.
  Handler->TakeEvent.Add(this, &VipStoreSequenceView::OnItemTake);
  RewardedVideo->StartVideoEvent.Add(this, &VipStoreSequenceView::OnVideoStart);
  RewardedVideo->EndVideoComplete.Add(this, &VipStoreSequenceView::OnVideoComplete);
}

void VipStoreSequenceView::OnEnable() {
  TimeToResetView->SetText("-");
  // Matches no second of the clock, so the next OnFrame replaces the dash without waiting for the
  // second to change.
  _writtenAt = -1;
  Handler->UpdateEvent.Add(this, &VipStoreSequenceView::UpdateView);
  // Its first UpdateView also makes up for the events that were missed while the page was
  // disabled.
  StartRoutine(WatchIE());
}

void VipStoreSequenceView::OnDisable() {
  StopAllRoutines();
  // The handler may be gone before this view when the scene is taken down.
  if (Handler) Handler->UpdateEvent.Remove(this, &VipStoreSequenceView::UpdateView);
}

Routine VipStoreSequenceView::WatchIE() {
  Loader->SetActive(true);
  InternetConnection->SetActive(false);
  co_await NextFrame();
  bool paused = Handler->IsTakeTimeout();
  UpdateView();
  for (;;) {
    co_await NextFrame();
    // The handler raises no event when a pause merely runs out, so the change has to be noticed
    // here. The exchange compares the state of the frame before with the present one.
    if (std::exchange(paused, Handler->IsTakeTimeout()) != Handler->IsTakeTimeout()) UpdateView();
    const bool cutOff = engine::Device::Reach() == engine::NetworkReach::None;
    Loader->SetActive(cutOff);
    InternetConnection->SetActive(cutOff);
  }
}

void VipStoreSequenceView::OnFrame() {
  // A complete chain comes first: the countdown to the new start then replaces that of the pause,
  // even if the last take's pause still runs.
  const bool complete = Handler->IsSequenceComplete(Handler->ItemsCount());
  TimeToResetView->Self()->SetActive(complete);
  TakeTimeoutTimeView->Self()->SetActive(!complete && Handler->IsTakeTimeout());
  if (std::exchange(_writtenAt, TimeManager::TimeUtc()) == TimeManager::TimeUtc()) return;
  if (complete) TimeToResetView->SetText(ResetTimePrefix + Handler->GetResetTimeleftString());
  else TakeTimeoutTimeView->SetText(Handler->GetTimeoutTimeString());
}

void VipStoreSequenceView::UpdateView() {
  const int taken = Handler->TakeCount(), count = int(Items.size());
  // With 2 taken, items 0 and 1 show as taken, item 2 is the one on offer, and those from 3 on are
  // locked.
  for (int i = 0; i < count; ++i) {
    RewardSequenceItemView& item = *Items[size_t(i)];
    if (i < taken) item.SetTaken();
    else if (i == taken) item.SetNormal();
    else item.SetLocked();
  }
  // Since the handler refuses no take, hiding the controls is what keeps the player from asking
  // for one during a pause or after the end.
  ControllsRoot->SetActive(!Handler->IsSequenceComplete(count) && !Handler->IsTakeTimeout());
  TakeTimeoutLocker->SetActive(Handler->IsTakeTimeout());
  // Makes the next OnFrame write its text, even within a second for which it has already written.
  _writtenAt = -1;
}

// The chain may start anew while the video runs, so this notes which reward he is watching for,
// and in which run of the chain.
void VipStoreSequenceView::OnVideoStart() { _asked = {Handler->StartTime(), Handler->TakeCount()}; }

void VipStoreSequenceView::OnVideoComplete() {
  // Emptied as it is read, so that a note serves one video. Say he asked for index 3 in a chain
  // started at 1000, and it started anew at 87400 during the video: he gets reward 3 directly, and
  // the new chain's count stays at 0. Without a new start, the take is counted as usual.
  const std::optional<Asked> asked = std::exchange(_asked, {});
  // A new start is always later. One that is earlier was mended, as the clock had been ahead.
  if (asked && asked->StartTime < Handler->StartTime()) OnItemTake(asked->Index);
  else TakeReward();
}

// Grants nothing itself: the reward follows through TakeEvent, which the handler raises within
// this call.
void VipStoreSequenceView::TakeReward() { Handler->TakeNext(); }

void VipStoreSequenceView::OnItemTake(int index) {
  // The reward is read from the item's view, so an index past the list or an empty entry is passed
  // over.
  if (index >= 0 && index < std::ssize(Items) && Items[size_t(index)])
    OnTakeReward(Items[size_t(index)]->RewardItem.GetReward());
}

void VipStoreSequenceView::OnTakeReward(const RewardData& rewardData) {
  // Granted before the dialog opens, so the dialog only shows what he already has, and closing it
  // early costs him nothing.
  GameRewards::RewardDataApplyer::ApplyReward(rewardData, "vipstore/" + PlacementKey);
  ShowRewardsDialog(rewardData);
  TakeEvent.Raise();
}

void VipStoreSequenceView::ShowRewardsDialog(const RewardData& rewardData) {
  RewardsDialog::OpenAsync(RewardsDialogAsset, {rewardData});
}
