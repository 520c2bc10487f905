#pragma once

#include "items/rewards/RewardData.h"
#include "missions/cutpoints/OfferCutPoint.h"
#include "missions/level/IDynamicRewardModule.h"

namespace engine {
class Animator;
}

// A machine that sells a capsule for a video: the actor puts a coin in, its drum turns, and he opens what drops out.
// What that holds is paid with the level's win. templates/stop/vending.json is a whole one.
class CutPoint_WendingMachine : public OfferCutPoint, public IDynamicRewardModule {
 public:
  std::string PlacementKey = "OpenCapsule";
  Ref<engine::Animator> WendingAnimator;
  Ref<Object> ActionPointer;        // what the offer points at
  Ref<Object> CapsuleWendingPivot;  // where the capsule waits
  Ref<Object> CapsuleItem;          // he holds it by its child "HandViewL"
  AssetReference TakePopup;
  std::vector<GameRewards::RewardItem> RewardItems;
  float WendingWorkTime = 5, WendingStopTime = 1;  // seconds that the drum turns, and then rests
  Ref<Object> CapsulesArrayContent;                // the drum
  Vec2 LototronForceX{-1, 1}, LototronForceY{2, 2}, LototronForceZ{3, 3};  // x: its degrees a second about that axis
  Ref<Object> Cam1Point;
  SceneEvent<> StartEvent, CointEvent, RotateEvent, WendingStartEvent, TakeEvent, OpenCapsuleEvent;

  void TestLototron() { StartRoutine(WendingActionIE()); }

  bool TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) override;
  std::vector<Performance> Needs() const override { return {{_actionName, {"WendingStart"}}, {_takeName, {"Open"}}}; }

  static void Describe(Type<CutPoint_WendingMachine>& type);

 protected:
  void OnCreate() override;
  void OnFixedStep() override;
  Routine PlayIE() override;
  void OnOfferResult(ResponseTypes response) override;
  void OnAnimationEvent(const std::string& key) override;

 private:
  Routine WendingActionIE();

  std::string _actionName = "WendingAction", _takeName = "WendingTake";  // authored: states of actor and machine alike
  bool _wendingIsStart = false, _capsuleIsOpen = false;
};
