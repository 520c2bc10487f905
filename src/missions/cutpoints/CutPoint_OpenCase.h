#pragma once

#include "items/rewards/RewardData.h"
#include "missions/cutpoints/OfferCutPoint.h"
#include "missions/level/IDynamicRewardModule.h"

// The actor kneels at a case, and prises it open if the player accepts: for a video, or the very first time for free.
// What it holds is paid with the level's win. templates/stop/case.json is a whole one.
class CutPoint_OpenCase : public OfferCutPoint, public IDynamicRewardModule {
 public:
  std::string Placement = "OpenCase";
  std::vector<GameRewards::RewardItem> RewardItems;  // of which he doesn't get what he owns already
  bool FirstFreeRewardEnabled = true;                // this one may be the game's free one
  Ref<Object> KnifeObject;                           // hidden until he draws it; may be none, as the next
  Ref<Object> CaseObject;                            // with an Animator
  Ref<Object> CameraStartPosition, OpenCameraPosition;
  float OpenCameraVeloTime = 1, OfferDelay = 1, AfterOpenStayTime = 1;  // seconds
  SceneEvent<> TakeOfferEvent, OpenCaseEvent;
  AssetReference OfferDialog;
  Ref<Object> CaseInfoPoint;                                                   // what the offer points at
  std::string OpenWaitAnimation = "OpenCaseWait", OpenAnimation = "OpenCase";  // the actor's states
  std::string OpenAnimationItem = "Open";                                      // the case's
  Ref<::AudioSource> AudioSource;
  Ref<AudioClip> CaseLock1Audio, CaseLock2Audio, CaseOpenAudio;

  static bool IsFirstRewardExists();  // for the whole game
  static void SetIsFirstRewardExists(bool exists);
  bool IsFreeReward() const { return FirstFreeRewardEnabled && IsFirstRewardExists(); }

  bool TryGetRewards(bool isWon, std::vector<GameRewards::RewardData>& rewards) override;
  std::vector<Performance> Needs() const override { return {{OpenWaitAnimation, {}}, {OpenAnimation, {"end"}}}; }

  static void Describe(Type<CutPoint_OpenCase>& type);

 protected:
  void OnCreate() override;
  Routine PlayIE() override;
  void OnOfferResult(ResponseTypes response) override;
  void OnAnimationEvent(const std::string& key) override;
  void StartOpening();

  bool _openEnd = false;

 private:
  void PlaySound(Ref<AudioClip> clip);
};

// The same at a bag, from which he takes a bundle of money. templates/stop/bag.json is a whole one.
class CutPoint_OpenBag : public CutPoint_OpenCase {
 public:
  Ref<Object> MoneyObject;

  std::vector<Performance> Needs() const override { return {{OpenWaitAnimation, {}}, {OpenAnimation, {"End"}}}; }

  static void Describe(Type<CutPoint_OpenBag>& type);

 protected:
  void OnAnimationEvent(const std::string& key) override;
};
