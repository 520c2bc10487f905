#include "missions/cutpoints/CutPoint_TakeWeaponFromCase.h"

#include "characters/covers/Shelter.h"
#include "characters/humanoid/HumanoidParts.h"
#include "items/carried/Inventory.h"

void CutPoint_TakeWeaponFromCase::OnStart() { GetShelter->Type = Shelter::ShelterType::Empty; }

Routine CutPoint_TakeWeaponFromCase::PlayIE() {
  ListenToAnimation(true);
  ShowShot(StartCameraPoint.Get(), 1);
  TakeControls();
  if (const int slot = GetTargetSlotIndex(); _actor->Inventory->IsSlotContainsItem(slot))
    Draw(dynamic_cast<Weapon*>(_actor->Inventory->Slots[size_t(slot)].Item.Get()));
  else Holster();
  co_await MoveUserOnPointIE(_playerPositionTransitSpeed);
  co_await WaitForSwapIE();

  _actor->PrepareToCutscene();
  CrossFade("DropWeapon", 0.4f);
  co_await Until([this] { return _dropped; });

  CrossFade("TakeWeaponFromCase", 0.4f);
  Case->CrossFade("Open", 0.4f);
  ShowShot(OpenCameraPoint.Get(), 1);
  co_await Until([this] { return _isTaken && _endAction; });

  ListenToAnimation(false);
  co_await MoveUserOnNavmeshIE(_playerPositionTransitSpeed, true);
  LeaveCutsceneMode(true);
  _actor->RestoreAnimator();
  PlayerCameraBack(1);
  co_await Seconds(0.2f);
  _end = true;
  GiveControlsBack();
  EndEvent.Raise();
  ConditionEvent.Raise(this);
}

// No later shot may cover the death camera.
void CutPoint_TakeWeaponFromCase::OnFrame() {
  if (!_play.Running() || ActorLives()) return;
  StopRoutine(_play);
  ListenToAnimation(false);
  ClearShot(0);
  GiveControlsBack();
  LeaveCutsceneMode(false);
}

void CutPoint_TakeWeaponFromCase::OnAnimationEvent(const std::string& key) {
  if (key == "Take") {
    Take();
  } else if (key == "End") {
    _endAction = true;
  } else if (key == "Drop") {
    _actor->EquipController->DropSelected({}, {});
    _dropped = true;
  }
}

void CutPoint_TakeWeaponFromCase::Take() {
  _actor->Inventory->SetToSlot(GetTargetSlotIndex(), WeaponInCase.Get(), false);
  _actor->EquipController->ForceSelectWeapon(WeaponInCase.Get());
  _actor->PrepareToCutscene();  // his arms stay with the clip
  _isTaken = true;
  ShowShot(StartCameraPoint.Get(), 1);
  TakeEvent.Raise();
}

void CutPoint_TakeWeaponFromCase::Describe(Type<CutPoint_TakeWeaponFromCase>& type) {
  using Me = CutPoint_TakeWeaponFromCase;
  type.Base<CutPoint>();
  type.Implements<ICondition>();
  type.Field("TargetSlot", &Me::TargetSlot);
  type.Field("Case", &Me::Case);
  type.Field("WeaponInCase", &Me::WeaponInCase);
  type.Field("StartCameraPoint", &Me::StartCameraPoint);
  type.Field("OpenCameraPoint", &Me::OpenCameraPoint);
  type.Field("_playerPositionTransitSpeed", &Me::_playerPositionTransitSpeed);
  type.Field("TakeEvent", &Me::TakeEvent);
  type.Field("EndEvent", &Me::EndEvent);
}
