#pragma once

#include "items/rewards/RewardData.h"
#include "missions/cutpoints/OfferCutPoint.h"
#include "missions/level/IDynamicRewardModule.h"

class FingerPose;

// The actor holds a charm up, and keeps it for a video; else it is back where it lay. It is his at once, and stands
// among the rewards of the level's win as well. One that he owns isn't there. templates/stop/charm.json is a whole one.
class CutPoint_CharmTake : public OfferCutPoint, public IDynamicRewardModule {
 public:
  Ref<FingerPose> HandPose;  // where and how his right hand holds it
  Ref<Object> CharmObject;
  GameRewards::RewardData RewardCharm;
  AssetReference OfferAsset;
  std::string RewardPlacementKey = "TakeCharm";
  Ref<Object> CameraTarget, LookCameraTarget;      // the shots while he raises it, and during the offer
  SceneEvent<> EnableTakeEvent, DisableTakeEvent;  // at the scene's start: it can be had, or not
  SceneEvent<> RaiseEvent, TakeEvent, CancelEvent;

  bool CanGetReward() const;  // it is an item that he doesn't own
  void CheckIsCharmExist();

  bool TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) override;
  std::vector<Performance> Needs() const override { return {{"CharmUp", {"Up"}}, {"CharmTake", {"End"}}}; }

  static void Describe(Type<CutPoint_CharmTake>& type);

 protected:
  void OnStart() override;
  Routine PlayIE() override;
  void OnOfferResult(ResponseTypes response) override;
  void OnAnimationEvent(const std::string& key) override;

 private:
  bool _charmIsExist = false, _up = false, _end = false;
  Ref<Object> _holder;  // it lay on that,
  engine::Pose _lay;    // and like this
};
