/*
 * Displays a stock with its worth, and pays it out. Show runs at creation and after each update of
 * the count; Collect empties the stock, hands a reward of matching size to ApplyReward and then
 * raises CollectEvent.
 */
#include "progression/homebase/TimeItemCollector.h"

#include "engine/ui/Text.h"
#include "items/rewards/RewardDataApplyer.h"
#include "progression/homebase/TimeItem.h"

void TimeItemCollector::OnCreate() {
  Source->CountUpdateEvent.Add(this, &TimeItemCollector::Show);
  Show();
}

void TimeItemCollector::Show() {
  const int count = Source->Count();
  if (CountView) CountView->SetText(format("{}/{}", count, Source->CountMax));
  WorthView->SetText(format("+{}", Worth(count)));
  ReadyView->SetActive(count > 0);
  WorkingView->SetActive(count <= 0);
}

void TimeItemCollector::Collect() {
  if (Source->Count() <= 0) return;
  // A copy, so that setting the count doesn't change the Reward that others may share.
  GameRewards::RewardData reward = Reward->Data;
  // GetAllItems returns what it took, and its update of the count makes Show display the empty
  // stock. 3 items at 20 each give a reward of 60.
  reward.Count = Worth(Source->GetAllItems());
  GameRewards::RewardDataApplyer::ApplyReward(reward, "base");
  CollectEvent.Raise();
}

void TimeItemCollector::Describe(Type<TimeItemCollector>& type) {
  using Me = TimeItemCollector;
  type.Field("Source", &Me::Source);
  type.Field("Reward", &Me::Reward);
  type.Field("CountPerItem", &Me::CountPerItem);
  type.Field("CountView", &Me::CountView);
  type.Field("WorthView", &Me::WorthView);
  type.Field("ReadyView", &Me::ReadyView);
  type.Field("WorkingView", &Me::WorkingView);
  type.Field("CollectEvent", &Me::CollectEvent);
  type.Operation("Collect", &Me::Collect);
}
