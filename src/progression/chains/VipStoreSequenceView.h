#pragma once

#include "items/rewards/RewardData.h"

class RewardSequenceHandler;
class RewardedVideoController;
class SpritesListSO;
namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

// One reward of a chain.
class RewardSequenceItemView : public Component {
 public:
  enum class States { Normal = 0, Loked = 1, Taken = 2 };  // normal: it is the next one

  Ref<engine::Image> IconView, BackgroundView;
  Ref<engine::Text> CountView;
  Ref<Object> LockedView, TakenView;
  Ref<SpritesListSO> RarityFrames;
  GameRewards::RewardItem RewardItem;
  States State = States::Loked;

  void Init() {}
  void UpdateView();
  void SetLocked() { State = States::Loked, UpdateView(); }
  void SetNormal() { State = States::Normal, UpdateView(); }
  void SetTaken() { State = States::Taken, UpdateView(); }

  static void Describe(Type<RewardSequenceItemView>& type);
};

// The store's chain of rewards: each is taken for a video, with a pause between them.
class VipStoreSequenceView : public Component {
 public:
  std::string PlacementKey;  // for reports
  Ref<RewardSequenceHandler> Handler;
  Ref<Object> Loader, InternetConnection;  // cover it while the device has no connection
  Ref<RewardedVideoController> RewardedVideo;
  Ref<Object> ControllsRoot;  // shown while there is something to take
  AssetReference RewardsDialogAsset;
  Ref<engine::Text> TakeTimeoutTimeView;  // both are shown during the pause
  Ref<Object> TakeTimeoutLocker;
  std::string ResetTimePrefix = "RESETS IN: ";
  Ref<engine::Text> TimeToResetView;  // shown when all is taken
  Ref<engine::RectTransform> ItemsRoot;
  std::vector<Ref<RewardSequenceItemView>> Items;  // as many as the chain counts
  SceneEvent<> TakeEvent;                          // a reward was granted

  void OnVideoStart();
  void OnVideoComplete();  // the reward that he watched it for, also when the chain has begun anew since
  void TakeReward();       // for a control without a video
  void OnItemTake(int index);
  void OnTakeReward(const GameRewards::RewardData& rewardData);
  void ShowRewardsDialog(const GameRewards::RewardData& rewardData);
  void UpdateView();

  static void Describe(Type<VipStoreSequenceView>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  Routine WatchIE();

  struct Asked {
    int64_t StartTime;  // of the chain
    int Index;
  };
  std::optional<Asked> _asked;  // by the running video
  int64_t _writtenAt = -1;      // the second that the times show
};
