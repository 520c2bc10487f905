/*
 * Counts watched videos for a reward and gives it once there are enough. The count lives in
 * Preferences under the reward's key and not in the component, so components with the same key
 * share it. The static functions do the counting, and the component adds the events and the reward
 * on top.
 */
#include "missions/adverts/SummaryReward.h"

#include "engine/data/Preferences.h"

using engine::Preferences;

void SummaryReward::Describe(Type<SummaryReward>& type) {
  type.Field("RewardKey", &SummaryReward::RewardKey);
  type.Field("RequiredViews", &SummaryReward::RequiredViews);
  type.Field("AutoResetProgress", &SummaryReward::AutoResetProgress);
  type.Field("ProgressChangedEvent", &SummaryReward::ProgressChangedEvent);
  type.Field("RewardAppliedEvent", &SummaryReward::RewardAppliedEvent);
  type.Field("ProgressResetEvent", &SummaryReward::ProgressResetEvent);
  type.Operation("OnReward", &SummaryReward::OnReward);
  type.Operation("ResetProgress", &SummaryReward::ResetProgress);
}

int SummaryReward::GetViewsCount(std::string_view key) { return Preferences::GetInt(StorageKey(key)); }
void SummaryReward::SetViewsCount(std::string_view key, int value) { Preferences::SetInt(StorageKey(key), value); }

// With requiredViews 2 the first view returns false and the second true. A third returns true as
// well, so without a reset every further view gives the reward again.
bool SummaryReward::AddView(std::string_view rewardKey, int requiredViews) {
  int count = AddCapped(GetViewsCount(rewardKey), 1);
  SetViewsCount(rewardKey, count);
  Preferences::Flush();
  return count >= requiredViews;
}

void SummaryReward::Configure(const std::string& rewardKey, int requiredViews) {
  RewardKey = rewardKey;
  RequiredViews = requiredViews;
}

bool SummaryReward::AddView() {
  bool enough = AddView(RewardKey, RequiredViews);
  // Raised before a possible reset, so listeners get the full count, such as 2 of 2. A reset
  // raises only ProgressResetEvent.
  ProgressChangedEvent.Raise(ViewsCount(), RequiredViews);
  if (!enough) return false;
  RewardAppliedEvent.Raise();
  ApplyReward();
  if (AutoResetProgress) ResetProgress();
  return true;
}

void SummaryReward::ResetProgress() {
  SetViewsCount(0);
  Preferences::Flush();
  ProgressResetEvent.Raise();
}
