/*
 * Plays two scenes in which an accepted offer wins the actor a dog: one frees it from a cage, the
 * other has it walk up to him. Both take the controls, wait for the offer and complete early on a
 * refusal; otherwise they record a purchase and go on through clips and timed waits. The cage
 * scene checks at its start whether the dog is already owned and plays its sounds from animator
 * keys. The stray's scene leaves that check to others, and waits for the dog's arrival through an
 * event.
 */
#include "missions/cutpoints/DogCutPoints.h"

#include "characters/animation/AnimatorEventsListener.h"
#include "characters/humanoid/HumanoidParts.h"
#include "core/startup/AppContext.h"
#include "engine/audio/AudioSource.h"
#include "items/ownership/PurchasesManager.h"
#include "missions/sceneconditions/OwnershipConditions.h"
#include "progression/homebase/DogBot.h"

// A source or clip that was left unset means silence, so sounds are optional.
static void PlayOnce(Ref<AudioSource> source, Ref<AudioClip> clip) {
  if (source && clip) source->PlayOneShot(clip);
}

// --- CutPoint_DogFree ---
void CutPoint_DogFree::OnStart() {
  // An owned dog is switched off before any clip starts or listener is added, and PlayIE then has
  // nothing to play.
  if (AppContext::Instance->Purchases->IsPurchased(PurchaseKey)) return Deactive();
  IsActive = true;
  Dog->GetAnimator->CrossFade(DogStayAnim, 0.4f);
  Ref(Dog->GetAnimator->Get<AnimatorEventsListener>())->Event.Add(this, &CutPoint_DogFree::OnDogAnimatorEvent);
  Ref(CageAnimator->Get<AnimatorEventsListener>())->Event.Add(this, &CutPoint_DogFree::OnCageAnimatorEvent);
}

void CutPoint_DogFree::Deactive() {
  Dog->Self()->SetActive(false);
  IsActive = false;
}

Routine CutPoint_DogFree::PlayIE() {
  // With no dog to free, the cut point still has to complete, and does so before it touches the
  // timer or the controls.
  if (!IsActive) co_return Complete();
  StopLevelTimer();
  TakeControls();
  _held->ShowShot(CameraWaitPoint.Get(), 1);
  const Offer offer{&OfferAsset, Offer::InBackground, OfferPointer, PurchaseKey};
  co_await OfferIE(offer);
  // Nothing was bought, so the dog stays caged and the next OnStart finds it still to be freed.
  if (!IsAccepted()) co_return Complete();

  Dog->GetAnimator->CrossFade(DogWaitAnim, 0.4f);
  _held->ShowShot(CameraOpenPoint.Get(), 1);
  _held->Holster();
  // The swap is waited out before TakeBody, so that the opening clip starts with empty hands.
  co_await _held->SwapIE();
  TakeBody();
  co_await NextFrame();
  CrossFade(PlayerOpenAnim, 0.2f);
  CageAnimator->Play(CageOpenAnimation);
  // These waits are fixed and not read from the clips. The dog starts out 4 seconds after the cage
  // begins to open, and the scene completes 5 seconds later, 9 in all; longer clips need longer
  // waits here.
  co_await Seconds(4);
  Dog->GetAnimator->CrossFade(DogOutAnim, 0.2f);
  _held->ShowShot(CameraEndPoint.Get(), 2);
  co_await Seconds(5);
  Complete();
}

// The purchase is made when the answer comes and not at the end of the scene, so a scene that is
// cut short afterwards doesn't lose the dog.
void CutPoint_DogFree::OnOfferResult(ResponseTypes response) {
  if (response != ResponseTypes::Success) return;
  AppContext::Instance->Purchases->Buy(PurchaseKey);
  OfferSuccessEvent.Raise();
}

// Several keys share a clip, and a key that isn't listed makes no sound.
void CutPoint_DogFree::OnDogAnimatorEvent(const std::string& key) {
  if (key == "Wuf" || key == "EndWuf") PlayOnce(DogAudio, DogEndWufSound);
  else if (key == "Wuf2" || key == "Wuf3" || key == "EndWuf2") PlayOnce(DogAudio, DogEndWuf2Sound);
  else if (key == "Snif") PlayOnce(DogAudio, DogSnifSound);
  else if (key == "Jump") PlayOnce(DogAudio, DogJumpSound);
  else if (key == "EndIdle") PlayOnce(DogAudio, DogEndIdleSound);
}

void CutPoint_DogFree::OnCageAnimatorEvent(const std::string& key) {
  // Two sounds at once, from two sources: the lock from the cage and the cry from the dog.
  if (key == "Unlock") {
    PlayOnce(CageAudio, UnlockSound);
    PlayOnce(DogAudio, DogCrySound);
  } else if (key == "Open") {
    PlayOnce(CageAudio, OpenSound);
  }
}

void CutPoint_DogFree::Describe(Type<CutPoint_DogFree>& type) {
  using Me = CutPoint_DogFree;
  type.Base<OfferCutPoint>();
  type.Field("PurchaseKey", &Me::PurchaseKey);
  type.Field("OfferAsset", &Me::OfferAsset);
  type.Field("OfferPointer", &Me::OfferPointer);
  type.Field("CameraWaitPoint", &Me::CameraWaitPoint);
  type.Field("CameraOpenPoint", &Me::CameraOpenPoint);
  type.Field("CameraEndPoint", &Me::CameraEndPoint);
  type.Field("PlayerOpenAnim", &Me::PlayerOpenAnim);
  type.Field("CageAnimator", &Me::CageAnimator);
  type.Field("CageAudio", &Me::CageAudio);
  type.Field("CageOpenAnimation", &Me::CageOpenAnimation);
  type.Field("Dog", &Me::Dog);
  type.Field("DogAudio", &Me::DogAudio);
  type.Field("DogStayAnim", &Me::DogStayAnim);
  type.Field("DogWaitAnim", &Me::DogWaitAnim);
  type.Field("DogOutAnim", &Me::DogOutAnim);
  type.Field("UnlockSound", &Me::UnlockSound);
  type.Field("OpenSound", &Me::OpenSound);
  type.Field("DogCrySound", &Me::DogCrySound);
  type.Field("DogSnifSound", &Me::DogSnifSound);
  type.Field("DogJumpSound", &Me::DogJumpSound);
  type.Field("DogEndIdleSound", &Me::DogEndIdleSound);
  type.Field("DogEndWufSound", &Me::DogEndWufSound);
  type.Field("DogEndWuf2Sound", &Me::DogEndWuf2Sound);
  type.Field("OfferSuccessEvent", &Me::OfferSuccessEvent);
  type.Field("IsActive", &Me::IsActive);
  type.Operation("Deactive", &Me::Deactive);
}

// --- DogUnlockCutscene ---
Routine DogUnlockCutscene::PlayIE() {
  StartEvent.Raise();
  TakeControls();
  TakeBody();
  co_await Seconds(2);
  // The type is written with its class because this class has a field named Offer, which hides it.
  // The field is the dialog's asset, and the offer points at the dog itself.
  const OfferCutPoint::Offer offer{&Offer, OfferCutPoint::Offer::AtOnce, Dog->Self(), PlacementKey};
  co_await OfferIE(offer);
  if (!IsAccepted()) co_return CompleteAfterEndEvent();

  // Bought before the dog sets out, so ownership doesn't depend on its getting there.
  AppContext::Instance->Purchases->Buy(BuyKey);
  CrossFade("TakeDogCut", 0.2f);
  co_await Seconds(2);
  Dog->DestinationEvent.Add(this, &DogUnlockCutscene::OnDogDestination);
  // Reset because the scene can be played again, and a flag left from the last time would end the
  // wait at once. Listener and flag are both ready before GoTo, so even an arrival reported from
  // inside that call counts.
  _isDogDestination = false;
  Dog->GoTo(DogTakePoint.Get());
  // There is no time limit, so DogTakePoint must be a place that the dog can reach.
  co_await Until([this] { return _isDogDestination; });
  // Removed again, so that the dog's later walks don't call back here and a replay doesn't listen
  // twice.
  Dog->DestinationEvent.Remove(this, &DogUnlockCutscene::OnDogDestination);
  Dog->GetAnimator->CrossFade("SnifSnif", 0.5f);
  co_await Seconds(5);
  CompleteAfterEndEvent();
}

// The event comes last, so that whoever hears it finds the scene complete, the shelter empty and
// the object off.
void DogUnlockCutscene::Disable() {
  _isComplete = true;
  GetShelter->Type = Shelter::ShelterType::Empty;
  Self()->SetActive(false);
  ConditionEvent.Raise(this);
}

// With the condition gone it can no longer call Disable on this scene. Without one, nothing
// happens.
void DogUnlockCutscene::Activte() {
  if (auto* condition = Get<EnableIfPurchased>()) Object::Destroy(condition);
}

void DogUnlockCutscene::Describe(Type<DogUnlockCutscene>& type) {
  using Me = DogUnlockCutscene;
  type.Base<OfferCutPoint>();
  type.Field("PlacementKey", &Me::PlacementKey);
  type.Field("BuyKey", &Me::BuyKey);
  type.Field("Offer", &Me::Offer);
  type.Field("Dog", &Me::Dog);
  type.Field("DogTakePoint", &Me::DogTakePoint);
  type.Field("StartEvent", &Me::StartEvent);
  type.Operation("Play", &Me::Play);
  type.Operation("Disable", &Me::Disable);
  type.Operation("Activte", &Me::Activte);
}
