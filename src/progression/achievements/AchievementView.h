#pragma once

#include "items/rewards/RewardData.h"

class AchievementDataSO;
class ProgressView;
class RewardedVideoController;
namespace GameRewards {
class RewardItemView;
}
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// Shows one achievement, and pays for it.
class AchievementView : public Component {
 public:
  Event<std::vector<GameRewards::RewardData>> GetRewardsEvent;  // with what was just granted

  void SetData(AchievementDataSO* achievement);
  Ref<AchievementDataSO> Achievement() const { return _achievement; }
  virtual void UpdateView() {}
  virtual void GetReawrds() = 0;

 protected:
  virtual void OnDeleteData() {}
  virtual void OnSetData() {}

  Ref<AchievementDataSO> _achievement;
};

// An achievement's row: how far the player is, what it pays, and the buttons that claim it.
class AchievementProgressView : public AchievementView {
 public:
  Ref<engine::Text> HeaderView, NameView, ValueView;  // its Header, its Description, "3/10". These five may be none
  Ref<engine::Image> IconView;
  Ref<ProgressView> Progress;
  Ref<engine::Button> ButtonReward;           // bind it to GetReawrds
  Ref<RewardedVideoController> RewardXBlock;  // bind its button to StartVideo
  Ref<Object> RewardTakenMark;
  Ref<Object> RewardsRoot;
  Ref<GameRewards::RewardItemView> RewardItemViewTemplate;

  void UpdateView() override;
  void GetReawrds() override;  // nothing unless it is open and unclaimed
  void StartVideo();           // which pays everything twice
  void RewardsReset();         // it may be claimed again

  static void Describe(Type<AchievementProgressView>& type);

 protected:
  void OnCreate() override;
  void OnSetData() override;

 private:
  void OnUpdate(AchievementDataSO* achievement);
};
