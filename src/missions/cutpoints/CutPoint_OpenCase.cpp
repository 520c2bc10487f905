/*
 * Brings the actor to a case or a bag, makes an offer while he waits there, and plays the opening
 * if it is accepted. PlayIE serves both kinds; they differ in the keys that OnAnimationEvent
 * answers, which lead to StartOpening and set _openEnd. Nothing is paid out here: OnOfferResult
 * registers the object as a reward module, and TryGetRewards names the items when asked. The free
 * first reward is one stored flag that all of these objects share.
 */
#include "missions/cutpoints/CutPoint_OpenCase.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/audio/AudioSource.h"
#include "engine/data/Preferences.h"
#include "items/rewards/RewardDataApplyer.h"

using GameRewards::RewardData;

namespace {

// Holds 0 while the free reward is still to be had and 1 once it is gone: the setter stores the
// opposite of its argument, so false writes 1.
constexpr std::string_view FirstTakenKey = "cutpoint_opencase_first";

}  // namespace

// --- CutPoint_OpenCase ---
bool CutPoint_OpenCase::IsFirstRewardExists() { return engine::Preferences::GetInt(FirstTakenKey) == 0; }
void CutPoint_OpenCase::SetIsFirstRewardExists(bool exists) { engine::Preferences::SetInt(FirstTakenKey, !exists); }

void CutPoint_OpenCase::OnCreate() {
  OfferCutPoint::OnCreate();
  if (KnifeObject) KnifeObject->SetActive(false);
}

Routine CutPoint_OpenCase::PlayIE() {
  StopLevelTimer();
  _held->ShowShot(CameraStartPosition.Get(), 1);
  TakeControls();
  _held->Holster();
  co_await MoveUserOnPointIE(4);
  co_await _held->SwapIE();
  TakeBody();
  CrossFade(OpenWaitAnimation, 0.2f);
  // The extra 0.2 s is the fade into the waiting state, so OfferDelay counts from its end: 1.2 s
  // in all by default.
  co_await Seconds(OfferDelay + 0.2f);

  _openEnd = false;
  const Offer offer{&OfferDialog, Offer::InBackground, CaseInfoPoint, Placement, IsFreeReward()};
  co_await OfferIE(offer);
  // Declined, the case stays shut: no opening clip is started, and the moment completes at once.
  if (!IsAccepted()) co_return Complete();

  CrossFade(OpenAnimation, 0.4f);
  // Actor and case begin in the same frame with the same fade of 0.4 s, so that lid and hands keep
  // together.
  if (CaseObject) Ref(CaseObject->Get<engine::Animator>())->CrossFade(OpenAnimationItem, 0.4f);
  // Waits for the clip's own last key, "end" at a case and "End" at a bag, with no time limit.
  co_await Until([this] { return _openEnd; });
  co_await Seconds(AfterOpenStayTime);
  Complete();
}

void CutPoint_OpenCase::OnOfferResult(ResponseTypes response) {
  if (response != ResponseTypes::Success) return;
  TakeOfferEvent.Raise();
  AddRewardModule(this);
  // An accepted offer uses up the free reward only if it was free; one at a case with
  // FirstFreeRewardEnabled off leaves it for another.
  if (IsFreeReward()) SetIsFirstRewardExists(false);
}

void CutPoint_OpenCase::OnAnimationEvent(const std::string& key) {
  if (key == "TakeKnife" && KnifeObject) {
    KnifeObject->SetActive(true);
    KnifeObject->SetParent(_actor->Body->HandRight.Get());
    // Only the scale is carried over; place and turn are reset, so that the knife sits at the
    // hand's own origin.
    KnifeObject->SetLocal({{}, {}, KnifeObject->LocalScale()});
  } else if (key == "open_start") {
    StartOpening();
    OpenCaseEvent.Raise();
  } else if (key == "end") {
    _openEnd = true;
  } else if (key == "lock_1" || key == "lock_2") {
    PlaySound(key == "lock_1" ? CaseLock1Audio : CaseLock2Audio);
  }
}

void CutPoint_OpenCase::StartOpening() {
  // The camera moves on the clip's cue, not when the offer is accepted, so it keeps time with the
  // hands.
  _held->ShowShot(OpenCameraPosition.Get(), OpenCameraVeloTime);
  PlaySound(CaseOpenAudio);
}

void CutPoint_OpenCase::PlaySound(Ref<AudioClip> clip) {
  // The source and each clip may be missing; the opening then goes on in silence.
  if (AudioSource && clip) AudioSource->PlayOneShot(clip);
}

bool CutPoint_OpenCase::TryGetRewards(bool isWon, std::vector<RewardData>& rewards) {
  if (!isWon) return false;
  // The list is replaced, not added to. What he owns already is left out as of this call, not as
  // of the opening.
  rewards = GameRewards::RewardDataApplyer::StillToGive(RewardItems);
  return true;
}

void CutPoint_OpenCase::Describe(Type<CutPoint_OpenCase>& type) {
  using Me = CutPoint_OpenCase;
  type.Base<OfferCutPoint>();
  type.Implements<IDynamicRewardModule>();
  type.Field("Placement", &Me::Placement);
  type.Field("RewardItems", &Me::RewardItems);
  type.Field("FirstFreeRewardEnabled", &Me::FirstFreeRewardEnabled);
  type.Field("KnifeObject", &Me::KnifeObject);
  type.Field("CaseObject", &Me::CaseObject);
  type.Field("CameraStartPosition", &Me::CameraStartPosition);
  type.Field("OpenCameraVeloTime", &Me::OpenCameraVeloTime);
  type.Field("OpenCameraPosition", &Me::OpenCameraPosition);
  type.Field("OfferDelay", &Me::OfferDelay);
  type.Field("AfterOpenStayTime", &Me::AfterOpenStayTime);
  type.Field("TakeOfferEvent", &Me::TakeOfferEvent);
  type.Field("OpenCaseEvent", &Me::OpenCaseEvent);
  type.Field("OfferDialog", &Me::OfferDialog);
  type.Field("CaseInfoPoint", &Me::CaseInfoPoint);
  type.Field("OpenWaitAnimation", &Me::OpenWaitAnimation);
  type.Field("OpenAnimation", &Me::OpenAnimation);
  type.Field("OpenAnimationItem", &Me::OpenAnimationItem);
  type.Field("AudioSource", &Me::AudioSource);
  type.Field("CaseLock1Audio", &Me::CaseLock1Audio);
  type.Field("CaseLock2Audio", &Me::CaseLock2Audio);
  type.Field("CaseOpenAudio", &Me::CaseOpenAudio);
}

// --- CutPoint_OpenBag ---
void CutPoint_OpenBag::OnAnimationEvent(const std::string& key) {
  // Replaces the case's keys altogether, so a bag has no knife, no lock sounds and no
  // OpenCaseEvent. Capitals count: the case's "end" wouldn't finish this one.
  if (key == "StartOpen") StartOpening();
  else if (key == "Get") _actor->Body->IKController->PlaceInToRightHand(MoneyObject.Get(), nullptr);
  else if (key == "End") _openEnd = true;
}

void CutPoint_OpenBag::Describe(Type<CutPoint_OpenBag>& type) {
  type.Base<CutPoint_OpenCase>();
  type.Field("MoneyObject", &CutPoint_OpenBag::MoneyObject);
}
