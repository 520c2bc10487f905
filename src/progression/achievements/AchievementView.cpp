/*
 * Binds a row to one achievement, draws its state and pays its rewards. SetData stores the
 * achievement and lets OnSetData draw it and lay out the reward cards; later changes come through
 * the system's UpdateEvent, which OnUpdate filters. Both ways of claiming first mark the claim in
 * AchievementsSystem, then apply the rewards through Grant, and last raise GetRewardsEvent with
 * the granted list.
 */
#include "progression/achievements/AchievementView.h"

#include "engine/ui/widgets/Button.h"
#include "items/rewards/RewardDataApplyer.h"
#include "items/rewards/RewardItemView.h"
#include "menus/widgets/ProgressBars.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/achievements/AchievementDataSO.h"
#include "progression/achievements/AchievementsSystem.h"

using GameRewards::RewardData;
using GameRewards::RewardItemView;
using Me = AchievementProgressView;

void AchievementView::SetData(AchievementDataSO* achievement) {
  // OnDeleteData runs while _achievement is still the former one, so an override can undo what it
  // set up for it.
  if (_achievement) OnDeleteData();
  _achievement = achievement;
  OnSetData();
}

void Me::Describe(Type<Me>& type) {
  type.Field("HeaderView", &Me::HeaderView);
  type.Field("NameView", &Me::NameView);
  type.Field("ValueView", &Me::ValueView);
  type.Field("IconView", &Me::IconView);
  type.Field("Progress", &Me::Progress);
  type.Field("ButtonReward", &Me::ButtonReward);
  type.Field("RewardXBlock", &Me::RewardXBlock);
  type.Field("RewardTakenMark", &Me::RewardTakenMark);
  type.Field("RewardsRoot", &Me::RewardsRoot);
  type.Field("RewardItemViewTemplate", &Me::RewardItemViewTemplate);
  type.Operation("GetReawrds", &Me::GetReawrds);
  type.Operation("StartVideo", &Me::StartVideo);
  type.Operation("RewardsReset", &Me::RewardsReset);
}

void Me::OnCreate() {
  // A row created before the system exists isn't subscribed, and is then redrawn by direct calls
  // alone.
  if (AchievementsSystem::Instance) AchievementsSystem::Instance->UpdateEvent.Add(this, &Me::OnUpdate);
}

void Me::OnUpdate(AchievementDataSO* achievement) {
  // The statistic is compared, not the achievement, so rows that share a StatKey are redrawn
  // together.
  if (_achievement && achievement->StatKey == _achievement->StatKey) UpdateView();
}

void Me::OnSetData() {
  UpdateView();
  // The former cards go before the null check, so a row that is given no achievement ends up
  // without cards.
  for (RewardItemView* card : RewardsRoot->GetAllInChildren<RewardItemView>(true)) Object::Destroy(card->Self());
  if (!_achievement) return;
  for (const GameRewards::RewardItem& reward : _achievement->RewardItems)
    Object::Instantiate(RewardItemViewTemplate.Get(), RewardsRoot.Get())->SetData(reward.GetReward());
}

void Me::UpdateView() {
  if (!_achievement) return;
  const AchievementDataSO& shown = *_achievement;
  const bool opened = shown.IsOpened(), waits = AchievementsSystem::CanTakeRewardG(&shown);
  if (HeaderView) HeaderView->SetText(shown.Header);
  if (NameView) NameView->SetText(shown.Description);
  if (ValueView) ValueView->SetText(format("{}/{}", shown.Progress(), shown.ValueForOpen));
  if (IconView) IconView->Sprite = opened ? shown.OpenedIcon : shown.ClosedIcon;
  // An open goal fills the bar without dividing. Otherwise 3 of 10 gives 0.3, and the lower bound
  // of 1 keeps a ValueForOpen of 0 from dividing by zero.
  if (Progress) Progress->RightValue = opened ? 1 : float(shown.Progress()) / float(std::max(shown.ValueForOpen, 1));
  ButtonReward->Self()->SetActive(waits);
  RewardXBlock->Self()->SetActive(waits && shown.CanX2);
  RewardTakenMark->SetActive(opened && !waits);
}

// --- claiming --------------------------------------------------------------------------------------------------------
static std::vector<RewardData> Grant(const AchievementDataSO& achievement, int times) {
  // The list has one element for each payment: rewards A and B paid twice give A, B, A, B. What is
  // applied is the element just stored, so the list matches what was granted.
  std::vector<RewardData> granted;
  for (int i = 0; i < times; ++i)
    for (const GameRewards::RewardItem& reward : achievement.RewardItems) {
      granted.push_back(reward.GetReward());
      GameRewards::RewardDataApplyer::ApplyReward(granted.back(), "achievements");
    }
  return granted;
}

void Me::GetReawrds() {
  // Marking the claim raises events before anything is paid. The local Ref makes Grant pay this
  // same achievement even if a listener gives the row another.
  const Ref<AchievementDataSO> achievement = _achievement;
  if (!AchievementsSystem::CanTakeRewardG(achievement.Get())) return;
  // With the claim marked first, a second call that comes in during the payment stops at the check
  // above.
  AchievementsSystem::SetRewardTakenG(achievement.Get(), true);
  GetRewardsEvent.Raise(Grant(*achievement, 1));
}

// Until the video begins he may claim this one as well.
void Me::StartVideo() {
  RewardXBlock->ShowFor([row = Ref(this), achievement = _achievement] {
    // Asked when the callback runs, because the plain button may have claimed the achievement in
    // the meantime. A reward of 100 still unclaimed is paid as 200 here; one claimed meanwhile has
    // paid 100 already and gets 100 more.
    const bool waits = AchievementsSystem::CanTakeRewardG(achievement.Get());
    if (waits) AchievementsSystem::SetRewardTakenG(achievement.Get(), true);
    const std::vector<RewardData> granted = Grant(*achievement, waits ? 2 : 1);
    // The row may be gone by now. The rewards are paid regardless, and just the announcement is
    // dropped.
    if (row) row->GetRewardsEvent.Raise(granted);
  });
}

// Clearing the claim raises UpdateEvent, which brings back the reward button if the goal is still
// open.
void Me::RewardsReset() { AchievementsSystem::SetRewardTakenG(_achievement.Get(), false); }
