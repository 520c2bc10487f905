#pragma once

#include "Common.h"

// A reward that takes several videos; the count is kept from run to run. Bind a RewardedVideoController's
// EndVideoComplete to OnReward.
class SummaryReward : public Component {
 public:
  static constexpr std::string_view PrefixKey = "SummaryReward_";

  std::string RewardKey = "Key";  // which reward; the shop uses the item's key
  int RequiredViews = 2;
  bool AutoResetProgress = false;             // counts anew once the reward was given
  SceneEvent<int, int> ProgressChangedEvent;  // the count, and RequiredViews
  SceneEvent<> RewardAppliedEvent, ProgressResetEvent;

  void Configure(const std::string& rewardKey, int requiredViews);
  virtual void OnReward() { AddView(); }
  bool AddView();  // true when there were enough
  void ResetProgress();

  int ViewsCount() const { return GetViewsCount(RewardKey); }
  void SetViewsCount(int count) { SetViewsCount(RewardKey, count); }
  bool IsCompleted() const { return ViewsCount() >= RequiredViews; }
  std::string StorageKey() const { return StorageKey(RewardKey); }

  // The same without a component.
  static int GetViewsCount(std::string_view key);
  static void SetViewsCount(std::string_view key, int value);  // doesn't flush
  static bool AddView(std::string_view rewardKey, int requiredViews);

  static void Describe(Type<SummaryReward>& type);

 protected:
  virtual void ApplyReward() {}

 private:
  static std::string StorageKey(std::string_view key) { return format("{}{}", PrefixKey, key); }
};
