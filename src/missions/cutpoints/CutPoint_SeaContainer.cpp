/*
 * Shows the player a lock, makes an offer, and if he accepts lets him shoot the lock and see what
 * is behind it. CutIE sets the order and awaits the smaller routines; the hit arrives apart from
 * them in OnHitted, which sets the flag that OpenIE polls. ForgetLock ends the aiming both at the
 * hit and when CutIE ends, so it must bear being run twice. The hold on the player outlives the
 * routine, until Release or until the object is disabled.
 */
#include "missions/cutpoints/CutPoint_SeaContainer.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "core/control/Finally.h"
#include "items/carried/Inventory.h"
#include "missions/level/LevelManager.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerControllsUI.h"
#include "progression/levelend/DynamicRewardModules.h"
#include "weapons/base/AmmoEntry.h"
#include "weapons/guns/Weapon_Shotgun.h"
#include "world/explosives/HitReceivers.h"

void CutPoint_SeaContainer::OnStart() {
  // Hits don't count until OpenIE allows them, so a shot at the lock before the offer is accepted
  // changes nothing.
  HitDetector->CanDetect = false;
  HitDetector->HitEvent.Add(this, &CutPoint_SeaContainer::OnHitted);
  ShootReadyObjects->SetActive(false);
  Content->SetActive(false);
}

void CutPoint_SeaContainer::OnPlay() {
  _hitted = false;
  Perform(CutIE());
}

Routine CutPoint_SeaContainer::CutIE() {
  // A hold left from an earlier run is used again; a new emplace would destroy it and free the
  // player in between.
  if (!_held) _held.emplace(&Actor(), &_moment);
  // Runs however the routine ends, also when it is stopped midway, so that the player isn't left
  // aiming at the lock.
  const Finally over([this] { ForgetLock(); });
  StartEvent.Raise();
  ShootTarget->AutoAiming = ShootTarget->AimLock = true;
  ShootTarget->ActiveTarget();
  _player->SelectTarget(ShootTarget.Get());
  _held->TakeControls(_playerControlls.Get(), _playerStatsView.Get());
  co_await NextFrame();
  co_await ShowLockIE();
  if (RewardDialogAfterLock) {
    _held->LookAt(nullptr, 0);
    co_await ToShotIE();
    co_await OfferIE();
  } else {
    // Here the offer is made over the shot of the lock, and the camera goes back only after the
    // answer.
    co_await OfferIE();
    co_await ToShotIE();
  }
  if (_offer.IsAccepted()) co_await OpenIE();
  Complete();
}

// Behind that shot he is put in place, and armed.
Routine CutPoint_SeaContainer::ShowLockIE() {
  const Ref<PlayerCameraController> camera = _player->PlayerCamera;
  _held->LookAt(ShootTarget->AimTransform(), LookAtTransition);
  co_await Seconds(LookAtTransition);
  camera->SetVirtualCameraLookAt(ShootTarget->AimTransform());
  _held->ShowShot(LockCamera.Get(), ToLockTime);
  co_await Seconds(ToLockTime);
  camera->SetVirtualCameraLookAt(nullptr);

  Actor().GoTeleport(StayWayPoint.Get());
  // Chosen first, so that KeepWeapon and SwapIE deal with this weapon and not with the one he came
  // with.
  SelectPreferedWeapon();
  _held->KeepWeapon();
  co_await _held->SwapIE();
  // Counts from the end of the swap: with the defaults this routine takes 0.5 + 0.5 + 2 = 3 s, and
  // the swap on top.
  co_await Seconds(LockTime);
}

Routine CutPoint_SeaContainer::OfferIE() {
  return _offer.AskIE(this, {&RewardDialogAsset, LevelOffer::Terms::InBackground, RewardPointer, Placement});
}

Routine CutPoint_SeaContainer::ToShotIE() {
  _held->ClearShot(ToShotTime);
  co_await Seconds(ToShotTime);
}

Routine CutPoint_SeaContainer::OpenIE() {
  // Registered as soon as he has accepted, so the reward doesn't depend on the shot. Without a
  // current level the scene still plays on.
  if (LevelManager::Current) LevelManager::Current->RegisterRewardModule(RewardModule.Get());
  // From here a hit counts. The controls work for this wait alone, which has no time limit, and go
  // off again once the lock is hit.
  HitDetector->CanDetect = true;
  _playerControlls->Activate();
  ShootReadyObjects->SetActive(true);
  co_await Until([this] { return _hitted; });

  Content->SetActive(true);
  _playerControlls->Deactivate();
  co_await Seconds(WaitToRewardTime);
  _held->ShowShot(GetRewardCamera.Get(), ToRewardTime);
  co_await Seconds(ToRewardTime);
  _held->TakeBody(0);
  co_await NextFrame();
}

void CutPoint_SeaContainer::SelectPreferedWeapon() {
  const Inventory& carried = *Actor().Inventory;
  // Slot 1 is chosen only for a shotgun; another weapon there, or nothing, leads to slot 0. That
  // it is filled is checked before its item is read.
  const bool hasShotgun =
      carried.IsSlotContainsItem(1) && dynamic_cast<Weapon_ShotgunBase*>(carried.Slots[1].Item.Get());
  Actor().EquipController->ForceSelectWeapon(hasShotgun ? 1 : 0);
  // However often he misses, he can go on shooting until OpenIE has its hit.
  if (const auto& reserve = Actor().WeaponController->Context.AmmoEntry) reserve->SetInfinity(true);
}

void CutPoint_SeaContainer::OnHitted(DamageData) {
  // Detection goes off with the first hit, so later ones aren't told; OpenIE goes on when it next
  // polls the flag.
  ForgetLock();
  _hitted = true;
}

void CutPoint_SeaContainer::ForgetLock() {
  ShootTarget->DisableTarget();
  // ForgetLock also runs while CutIE is torn down, when there may be no player to clear.
  if (_player) _player->ClearTarget(ShootTarget.Get());
  HitDetector->CanDetect = false;
  ShootReadyObjects->SetActive(false);
}

void CutPoint_SeaContainer::Complete() {
  // Set before the events, so that a listener may call Release from CompleteEvent and have it
  // work.
  _isComplete = true;
  CompleteEvent.Raise();
  ConditionEvent.Raise(this);
}

void CutPoint_SeaContainer::Release() {
  // Destroying the hold is what gives everything back; a second call finds none and does nothing.
  if (_isComplete && !LevelOffer::IsLevelOver()) _held.reset();
}

void CutPoint_SeaContainer::Describe(Type<CutPoint_SeaContainer>& type) {
  using Me = CutPoint_SeaContainer;
  type.Base<Cutscene>();
  type.Implements<ICondition>();
  type.Field("ShootTarget", &Me::ShootTarget);
  type.Field("HitDetector", &Me::HitDetector);
  type.Field("LockCamera", &Me::LockCamera);
  type.Field("GetRewardCamera", &Me::GetRewardCamera);
  type.Field("StayWayPoint", &Me::StayWayPoint);
  type.Field("Content", &Me::Content);
  type.Field("ShootReadyObjects", &Me::ShootReadyObjects);
  type.Field("Placement", &Me::Placement);
  type.Field("RewardDialogAfterLock", &Me::RewardDialogAfterLock);
  type.Field("RewardPointer", &Me::RewardPointer);
  type.Field("RewardDialogAsset", &Me::RewardDialogAsset);
  type.Field("RewardModule", &Me::RewardModule);
  type.Field("LookAtTransition", &Me::LookAtTransition);
  type.Field("ToLockTime", &Me::ToLockTime);
  type.Field("LockTime", &Me::LockTime);
  type.Field("ToShotTime", &Me::ToShotTime);
  type.Field("WaitToRewardTime", &Me::WaitToRewardTime);
  type.Field("ToRewardTime", &Me::ToRewardTime);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("CompleteEvent", &Me::CompleteEvent);
  type.Operation("Release", &Me::Release);
}
