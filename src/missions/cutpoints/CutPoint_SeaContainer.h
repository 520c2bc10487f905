#pragma once

#include "core/control/ICondition.h"
#include "core/damage/DamageData.h"
#include "missions/cutpoints/Cutscene.h"
#include "missions/cutpoints/LevelOffer.h"
#include "player/character/HeldSoldier.h"

class DynamicRewardModule;
class HitDamageDetector;
class SelectableAttackTarget;
class WayPoint;

// A locked shipping container. For a video the player may shoot its lock off; what it holds is paid with the level's
// win. It is a condition that is met whether he accepts or declines. At its end it still has his body, his controls and
// the camera, and his weapon never runs dry. templates/stop/container.json is a whole one.
class CutPoint_SeaContainer : public Cutscene, public ICondition {
 public:
  Ref<SelectableAttackTarget> ShootTarget;  // on the lock, as the next
  Ref<HitDamageDetector> HitDetector;
  Ref<Object> LockCamera, GetRewardCamera;
  Ref<WayPoint> StayWayPoint;     // he is put there
  Ref<Object> Content;            // shown once the lock is hit
  Ref<Object> ShootReadyObjects;  // shown while he may shoot
  std::string Placement = "open_sea_container";
  bool RewardDialogAfterLock = false;  // the offer comes once the camera has left the lock, and not before
  Ref<Object> RewardPointer;           // what the offer points at
  AssetReference RewardDialogAsset;
  Ref<DynamicRewardModule> RewardModule;
  // Seconds.
  float LookAtTransition = 0.5f, ToLockTime = 0.5f, LockTime = 2, ToShotTime = 0.5f, WaitToRewardTime = 1,
        ToRewardTime = 1;
  SceneEvent<> StartEvent, CompleteEvent;

  // For a level that goes on: gives him back body, controls, camera and the choice of weapons. Nothing before it is
  // complete, and nothing once the level has ended.
  void Release();

  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<CutPoint_SeaContainer>& type);

 protected:
  void OnStart() override;
  void OnPlay() override;
  void OnEnd() override {}
  void OnDisable() override { _held.reset(); }

 private:
  Routine CutIE();
  Routine ShowLockIE();
  Routine OfferIE();
  Routine ToShotIE();
  Routine OpenIE();
  void SelectPreferedWeapon();
  void OnHitted(DamageData);
  void ForgetLock();
  void Complete();

  std::optional<HeldSoldier> _held;  // from its start to Release
  LevelOffer _offer;
  bool _isComplete = false, _hitted = false;
};
