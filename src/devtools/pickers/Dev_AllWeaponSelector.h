#pragma once

#include "items/equipment/PlayerEquipmentData.h"

class PlayerHumanoid;
class WeaponDataSO;
namespace engine {
class Dropdown;
}

// Puts any weapon of the catalogue into the player's hands, owned or not. Nothing of it is saved.
class Dev_AllWeaponSelector : public Component {
 public:
  Ref<engine::Dropdown> WeaponsDropDown;
  bool ApplyUserUpgrades = false;  // he gets it as he has it in the shop

  void SetApplyUpgrades(bool value);
  void ApplyUpgrades();  // to the weapon in his hands

  static void Describe(Type<Dev_AllWeaponSelector>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { LoadWeaponList(); }

 private:
  void LoadWeaponList();
  void OnSelectWeapon(int index);
  Routine SelectWeaponIE(int index);
  int GetTargetSlot(const WeaponDataSO& weapon) const;  // of his inventory; -1 when he can't carry it

  Ref<PlayerHumanoid> _player;
  std::vector<Ref<WeaponDataSO>> _items;  // in the order of the options
  RoutineHandle _selection;
};
