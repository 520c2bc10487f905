#pragma once

#include "missions/cutpoints/OfferCutPoint.h"

class DogBot;
namespace engine {
class Animator;
}

// The actor lets a dog out of its cage, for a video. Once it is free, the cage stands empty. Dog and cage each need an
// AnimatorEventsListener beside their Animator. templates/stop/cage.json is a whole one.
class CutPoint_DogFree : public OfferCutPoint {
 public:
  std::string PurchaseKey = "DogFree";  // that he then owns; also the video's placement
  AssetReference OfferAsset;
  Ref<Object> OfferPointer, CameraWaitPoint, CameraOpenPoint, CameraEndPoint;
  std::string PlayerOpenAnim = "OpenCage";
  Ref<engine::Animator> CageAnimator;
  Ref<AudioSource> CageAudio;
  std::string CageOpenAnimation = "Open";
  Ref<DogBot> Dog;
  Ref<AudioSource> DogAudio;
  std::string DogStayAnim = "Stay", DogWaitAnim = "Wait", DogOutAnim = "Out";
  Ref<AudioClip> UnlockSound, DogCrySound, OpenSound;          // at the cage's keys "Unlock" (two) and "Open"
  Ref<AudioClip> DogSnifSound, DogJumpSound, DogEndIdleSound;  // at the dog's "Snif", "Jump" and "EndIdle",
  Ref<AudioClip> DogEndWufSound, DogEndWuf2Sound;              // "Wuf" or "EndWuf", and "Wuf2", "Wuf3" or "EndWuf2"
  SceneEvent<> OfferSuccessEvent;
  bool IsActive = true;  // there is a dog to free

  void Deactive();  // there isn't

  std::vector<Performance> Needs() const override { return {{PlayerOpenAnim, {}}}; }

  static void Describe(Type<CutPoint_DogFree>& type);

 protected:
  void OnStart() override;
  Routine PlayIE() override;
  void OnOfferResult(ResponseTypes response) override;

 private:
  void OnDogAnimatorEvent(const std::string& key);
  void OnCageAnimatorEvent(const std::string& key);
};

// The actor meets a stray dog, which for a video comes to his hand and moves into his base. It doesn't look whether he
// has it already: an EnableIfPurchased on its object may call Disable. templates/stop/dog.json is a whole one.
class DogUnlockCutscene : public OfferCutPoint {
 public:
  std::string PlacementKey = "Offer_MetaDog";
  std::string BuyKey = "MetaDog";  // that he then owns
  AssetReference Offer;
  Ref<DogBot> Dog;
  Ref<Object> DogTakePoint;  // where it walks to
  SceneEvent<> StartEvent;

  using OfferCutPoint::Play;  // again, with the actor that it has
  void Disable();             // counts as met without playing, and switches its object off
  void Activte();             // removes the EnableIfPurchased from its object

  std::vector<Performance> Needs() const override { return {{"TakeDogCut", {}}}; }

  static void Describe(Type<DogUnlockCutscene>& type);

 protected:
  Routine PlayIE() override;

 private:
  void OnDogDestination() { _isDogDestination = true; }

  bool _isDogDestination = false;
};
