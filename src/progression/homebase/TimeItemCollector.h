#pragma once

#include "Common.h"

class TimeItem;
namespace engine {
class Text;
}
namespace GameRewards {
class RewardItemSO;
}

// Shows what a TimeItem holds, and turns it into a reward. The empty stock and the reward are stored in one write.
class TimeItemCollector : public Component {
 public:
  Ref<TimeItem> Source;
  Ref<GameRewards::RewardItemSO> Reward;
  int CountPerItem = 1;
  Ref<engine::Text> CountView;         // "2/3"; may be none
  Ref<engine::Text> WorthView;         // "+40"
  Ref<Object> ReadyView, WorkingView;  // one is on: there is some, or there will be
  SceneEvent<> CollectEvent;

  void Collect();  // nothing when there is nothing

  static void Describe(Type<TimeItemCollector>& type);

 protected:
  void OnCreate() override;

 private:
  int Worth(int count) const { return AddCapped(0, int64_t(count) * CountPerItem); }
  void Show();
};
