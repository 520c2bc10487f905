/*
 * Has the actor drop one weapon and take another from a case, at the pace of two clips. PlayIE
 * holds the controls and the camera and awaits ChangeIE, which takes his body with a second hold
 * and listens to the clips' keys. The keys call Drop and Take or mark the end, and the flags they
 * set lead ChangeIE from the first clip to the second and then out.
 */
#include "missions/cutpoints/CutPoint_TakeWeaponFromCase.h"

#include "characters/covers/Shelter.h"
#include "characters/humanoid/HumanoidParts.h"
#include "items/carried/Inventory.h"
#include "player/character/HeldSoldier.h"

void CutPoint_TakeWeaponFromCase::OnStart() { GetShelter->Type = Shelter::ShelterType::Empty; }

Routine CutPoint_TakeWeaponFromCase::PlayIE() {
  HeldSoldier held(_actor.Get(), &_moment);
  held.ShowShot(StartCameraPoint.Get(), 1);
  held.TakeControls(_playerControlls.Get());
  // The weapon in the target slot is the one to be dropped, so it is drawn first. With that slot
  // empty he puts away what he holds, and the drop clip plays all the same.
  if (const int slot = GetTargetSlotIndex(); _actor->Inventory->IsSlotContainsItem(slot))
    held.Draw(dynamic_cast<Weapon*>(_actor->Inventory->Slots[size_t(slot)].Item.Get()));
  else held.Holster();
  co_await MoveUserOnPointIE(_playerPositionTransitSpeed);
  co_await held.SwapIE();
  co_await ChangeIE(held);
  co_await Seconds(0.2f);
  held.GiveBack();
  // Set before the events, so that their listeners find the moment over.
  _end = true;
  EndEvent.Raise();
  ConditionEvent.Raise(this);
}

Routine CutPoint_TakeWeaponFromCase::ChangeIE(HeldSoldier& scene) {
  HeldSoldier held(_actor.Get(), &_moment);
  // The handler keeps references to both holds: held lives in this routine, and scene in PlayIE,
  // which is waiting for it and so outlasts it.
  held.ClipKeys().Add(&held, [this, &held, &scene](const std::string& key) {
    if (key == "Take") Take(held, scene);
    else if (key == "End") _endAction = true;
    else if (key == "Drop") Drop();
  });
  held.TakeBody(0.25f);
  CrossFade("DropWeapon", 0.4f);
  // The old weapon has to be gone before the second clip, whose key Take fills the slot.
  co_await Until([this] { return _dropped; });

  CrossFade("TakeWeaponFromCase", 0.4f);
  Case->CrossFade("Open", 0.4f);
  scene.ShowShot(OpenCameraPoint.Get(), 1);
  // Both are needed, in either order: an End without the weapon taken doesn't finish the change.
  co_await Until([this] { return _isTaken && _endAction; });
}

void CutPoint_TakeWeaponFromCase::Drop() {
  _actor->EquipController->DropSelected({}, {});
  _dropped = true;
}

void CutPoint_TakeWeaponFromCase::Take(HeldSoldier& held, HeldSoldier& scene) {
  // The same slot that PlayIE drew from, so the new weapon takes the dropped one's place. It is
  // put there before it is selected.
  _actor->Inventory->SetToSlot(GetTargetSlotIndex(), WeaponInCase.Get(), false);
  _actor->EquipController->ForceSelectWeapon(WeaponInCase.Get());
  held.TakeBody(0.25f);  // his arms stay with the clip
  _isTaken = true;
  scene.ShowShot(StartCameraPoint.Get(), 1);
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
