/*
 * Plays the vending scene from walk-up to opened capsule, as one routine that waits on animation
 * keys. PlayIE empties the actor's hands, asks the offer, and on acceptance starts the same state
 * on actor and machine. OnAnimationEvent raises _wendingIsStart and _capsuleIsOpen, which PlayIE
 * waits for, and OnFixedStep turns the drum while the first is up. An accepted offer also
 * registers the object as a reward module, which TryGetRewards answers for when the level ends.
 */
#include "missions/cutpoints/CutPoint_WendingMachine.h"

#include "characters/humanoid/HumanoidParts.h"

void CutPoint_WendingMachine::OnCreate() {
  OfferCutPoint::OnCreate();
  CapsuleItem->SetParent(CapsuleWendingPivot.Get());
  // Zeroed after the parenting, so that the capsule sits right on the pivot; its scale is carried
  // over, since SetLocal replaces the whole local pose.
  CapsuleItem->SetLocal({{}, {}, CapsuleItem->LocalScale()});
}

Routine CutPoint_WendingMachine::PlayIE() {
  TakeControls();
  co_await MoveUserOnPointIE(4);
  _held->Holster();
  co_await _held->SwapIE();
  TakeBody();
  _held->ShowShot(Cam1Point.Get(), 1);
  co_await Seconds(1);

  const Offer offer{&TakePopup, Offer::AtOnce, ActionPointer, PlacementKey};
  co_await OfferIE(offer);
  // A refusal ends the scene before the machine moves, and with no reward module added.
  if (!IsAccepted()) co_return Complete();

  StartEvent.Raise();
  CrossFade(_actionName, 0.2f);
  WendingAnimator->CrossFade(_actionName, 0.2f);
  // The clip's "WendingStart" key ends this wait, so the state named by _actionName must carry it.
  co_await Until([this] { return _wendingIsStart; });
  co_await WendingActionIE();
  CrossFade(_takeName, 0.4f);
  WendingAnimator->Play(_takeName);
  co_await Until([this] { return _capsuleIsOpen; });
  Complete();
}

Routine CutPoint_WendingMachine::WendingActionIE() {
  co_await Seconds(WendingWorkTime);
  // Dropping the flag is what stops the drum. With the defaults it turns for 5 seconds and stands
  // for 1 before the take clip begins.
  _wendingIsStart = false;
  co_await Seconds(WendingStopTime);
}

void CutPoint_WendingMachine::OnFixedStep() {
  if (!_wendingIsStart) return;
  // At the defaults this is -1, 2 and 3 degrees a second about the three axes, scaled to one fixed
  // step.
  const Vec3 turn = Vec3{LototronForceX.x, LototronForceY.x, LototronForceZ.x} * Clock::FixedStep;
  // Normalized again at every step, or the rounding of repeated products would slowly distort the
  // rotation.
  CapsulesArrayContent->SetLocalRotation((CapsulesArrayContent->LocalRotation() * Quat::Euler(turn)).Normalized());
}

void CutPoint_WendingMachine::OnOfferResult(ResponseTypes response) {
  if (response == ResponseTypes::Success) AddRewardModule(this);
}

void CutPoint_WendingMachine::OnAnimationEvent(const std::string& key) {
  if (key == "Coin") {
    CointEvent.Raise();
  } else if (key == "Rotate") {
    RotateEvent.Raise();
  } else if (key == "WendingStart") {
    _wendingIsStart = true;
    WendingStartEvent.Raise();
  } else if (key == "Take") {
    _actor->Body->IKController->PlaceInToLeftHand(CapsuleItem.Get(), CapsuleItem->Find("HandViewL"));
    TakeEvent.Raise();
  } else if (key == "Open") {
    _capsuleIsOpen = true;
    OpenCapsuleEvent.Raise();
  }
}

// A lost level leaves the list as it was. A won one appends to it, so what other modules put there
// stays.
bool CutPoint_WendingMachine::TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) {
  if (!isWon) return false;
  for (const GameRewards::RewardItem& item : RewardItems) rewards.push_back(item.GetReward());
  return true;
}

void CutPoint_WendingMachine::Describe(Type<CutPoint_WendingMachine>& type) {
  using Me = CutPoint_WendingMachine;
  type.Base<OfferCutPoint>();
  type.Implements<IDynamicRewardModule>();
  type.Field("PlacementKey", &Me::PlacementKey);
  type.Field("WendingAnimator", &Me::WendingAnimator);
  type.Field("ActionPointer", &Me::ActionPointer);
  type.Field("CapsuleWendingPivot", &Me::CapsuleWendingPivot);
  type.Field("CapsuleItem", &Me::CapsuleItem);
  type.Field("TakePopup", &Me::TakePopup);
  type.Field("RewardItems", &Me::RewardItems);
  type.Field("WendingWorkTime", &Me::WendingWorkTime);
  type.Field("WendingStopTime", &Me::WendingStopTime);
  type.Field("CapsulesArrayContent", &Me::CapsulesArrayContent);
  type.Field("LototronForceX", &Me::LototronForceX);
  type.Field("LototronForceY", &Me::LototronForceY);
  type.Field("LototronForceZ", &Me::LototronForceZ);
  type.Field("Cam1Point", &Me::Cam1Point);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("CointEvent", &Me::CointEvent);
  type.Field("RotateEvent", &Me::RotateEvent);
  type.Field("WendingStartEvent", &Me::WendingStartEvent);
  type.Field("TakeEvent", &Me::TakeEvent);
  type.Field("OpenCapsuleEvent", &Me::OpenCapsuleEvent);
  type.Field("_actionName", &Me::_actionName);
  type.Field("_takeName", &Me::_takeName);
  type.Operation("TestLototron", &Me::TestLototron);
}
