#pragma once

#include "core/control/ICondition.h"
#include "items/equipment/PlayerEquipmentData.h"
#include "missions/cutpoints/CutPoint.h"

class HeldSoldier;
class Weapon;
namespace engine {
class Animator;
}

// The actor drops a weapon of his own, opens a case and takes the one inside, for the rest of the level: the save knows
// nothing of it. One who dies in it leaves it undone. templates/stop/weapon-case.json is a whole one.
class CutPoint_TakeWeaponFromCase : public CutPoint, public ICondition {
 public:
  EquipmentSlotTypes TargetSlot = EquipmentSlotTypes::Main;  // all but Special mean Main
  Ref<engine::Animator> Case;
  Ref<Weapon> WeaponInCase;
  Ref<Object> StartCameraPoint, OpenCameraPoint;
  SceneEvent<> TakeEvent, EndEvent;

  int GetTargetSlotIndex() const { return TargetSlot == EquipmentSlotTypes::Special ? 1 : 0; }

  bool IsComplete() const override { return _end; }
  std::vector<Performance> Needs() const override {
    return {{"DropWeapon", {"Drop"}}, {"TakeWeaponFromCase", {"Take", "End"}}};
  }

  static void Describe(Type<CutPoint_TakeWeaponFromCase>& type);

 protected:
  void OnStart() override;
  void OnActorEnter() override { Perform(PlayIE()); }

 private:
  Routine PlayIE();
  Routine ChangeIE(HeldSoldier& scene);
  void Drop();
  void Take(HeldSoldier& held, HeldSoldier& scene);

  float _playerPositionTransitSpeed = 4;  // authored
  bool _dropped = false, _isTaken = false, _endAction = false, _end = false;
};
