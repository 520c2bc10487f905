/*
 * Lets the actor lift a charm, puts an offer for it to the player, and then grants it or lays it
 * back. At the scene's start an ownership check decides whether it can be had at all. In PlayIE
 * the clips set the pace: their keys reach OnAnimationEvent, which sets the flags that the routine
 * waits for, and OnOfferResult settles the outcome. The key Up notes where the charm lay, so it
 * has to come before an offer can be declined.
 */
#include "missions/cutpoints/CutPoint_CharmTake.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/rig/FingerPose.h"
#include "core/startup/AppContext.h"
#include "items/ownership/PurchasesManager.h"
#include "items/rewards/RewardDataApplyer.h"

using GameRewards::RewardData;

void CutPoint_CharmTake::OnStart() {
  // As a child of the charm the pose moves along with it, into the hand and back.
  HandPose->Self()->SetParent(CharmObject.Get());
  CheckIsCharmExist();
}

bool CutPoint_CharmTake::CanGetReward() const {
  // A reward of another type or with an empty key can't be had either, and CheckIsCharmExist then
  // hides the charm as if it were owned.
  const std::string key = RewardCharm.GetItemKey();
  return RewardCharm.ItemType == RewardData::RewardTypes::Item && !key.empty() &&
         !AppContext::Instance->Purchases->IsPurchased(key);
}

void CutPoint_CharmTake::CheckIsCharmExist() {
  // Despite its name the flag is true when there is nothing to take. Calling this again may hide
  // the charm, but doesn't bring it back.
  _charmIsExist = !CanGetReward();
  GetShelter->Type = _charmIsExist ? Shelter::ShelterType::Empty : Shelter::ShelterType::Idle;
  (_charmIsExist ? DisableTakeEvent : EnableTakeEvent).Raise();
  if (_charmIsExist) CharmObject->SetActive(false);
}

Routine CutPoint_CharmTake::PlayIE() {
  // With nothing to take the moment completes at once, before controls, weapon or camera are
  // touched.
  if (_charmIsExist) co_return CompleteAfterEndEvent();
  TakeControls();
  _held->Holster();
  co_await MoveUserOnPointIE(4);
  co_await _held->SwapIE();
  TakeBody();
  _held->ShowShot(CameraTarget.Get(), 1);
  CrossFade("CharmUp", 0.25f);
  co_await Until([this] { return _up; });
  _held->ShowShot(LookCameraTarget.Get(), 1);
  co_await Seconds(3);

  const Offer offer{&OfferAsset, Offer::AtOnce, CharmObject, RewardPlacementKey};
  co_await OfferIE(offer);
  PlayerCameraBack(2);
  if (IsAccepted()) co_await Seconds(0.5f);
  CrossFade("CharmTake", 0.25f);  // his arm sinks; who declines needn't wait for it
  if (IsAccepted()) co_await Until([this] { return _end; });
  CompleteAfterEndEvent();
}

void CutPoint_CharmTake::OnOfferResult(ResponseTypes response) {
  if (response != ResponseTypes::Success) {
    // _lay is relative to the parent, so the parent goes back first; the other way round the pose
    // would be applied against the hand.
    CharmObject->SetParent(_holder.Get());
    CharmObject->SetLocal(_lay);
    return CancelEvent.Raise();
  }
  GameRewards::RewardDataApplyer::ApplyReward(RewardCharm, "cutpoint_charm_take");
  AddRewardModule(this);
  TakeEvent.Raise();
}

void CutPoint_CharmTake::OnAnimationEvent(const std::string& key) {
  if (key == "Up") {
    _up = true;
    // Noted before the hand takes the charm, or declining would put it back into the hand.
    _holder = CharmObject->Parent();
    _lay = CharmObject->Local();
    HumanoidIK& hands = *_actor->Body->IKController;
    hands.PlaceInToRightHand(CharmObject.Get(), HandPose->Self());
    hands.SetRightFingerPose(HandPose.Get());
    RaiseEvent.Raise();
  } else if (key == "Take") {
    // CharmTake plays after a refusal too and may send this key; the charm must then stay in sight
    // where it was laid back.
    if (IsAccepted()) CharmObject->SetActive(false);
  } else if (key == "End") {
    _end = true;
  }
}

bool CutPoint_CharmTake::TryGetRewards(bool isWon, std::vector<RewardData>& rewards) {
  // Adds to what the list holds already; a lost level leaves the list as it was.
  if (isWon) rewards.push_back(RewardCharm);
  return isWon;
}

void CutPoint_CharmTake::Describe(Type<CutPoint_CharmTake>& type) {
  using Me = CutPoint_CharmTake;
  type.Base<OfferCutPoint>();
  type.Implements<IDynamicRewardModule>();
  type.Field("HandPose", &Me::HandPose);
  type.Field("CharmObject", &Me::CharmObject);
  type.Field("RewardCharm", &Me::RewardCharm);
  type.Field("OfferAsset", &Me::OfferAsset);
  type.Field("RewardPlacementKey", &Me::RewardPlacementKey);
  type.Field("LookCameraTarget", &Me::LookCameraTarget);
  type.Field("CameraTarget", &Me::CameraTarget);
  type.Field("EnableTakeEvent", &Me::EnableTakeEvent);
  type.Field("DisableTakeEvent", &Me::DisableTakeEvent);
  type.Field("RaiseEvent", &Me::RaiseEvent);
  type.Field("TakeEvent", &Me::TakeEvent);
  type.Field("CancelEvent", &Me::CancelEvent);
  type.Operation("CheckIsCharmExist", &Me::CheckIsCharmExist);
}
