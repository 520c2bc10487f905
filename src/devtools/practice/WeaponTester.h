#pragma once

#include "Common.h"

class ItemDataSO;
class Weapon;
namespace engine {
class Dropdown;
}

// Holds any weapon of the catalogue in a vice and fires it, without a soldier and without the player's upgrades. A
// button calls ShootDown, ShootPress in every frame while it is held, and ShootUp.
class WeaponTester : public Component {
 public:
  Ref<engine::Dropdown> WeaponsDropDown;
  Ref<Object> WeaponHolder;
  Ref<Weapon> Target;  // what it holds, and its object
  Ref<Object> WeaponObject;
  SceneEvent<Object*> WeaponSelectEvent;

  void ShootDown();
  void ShootPress();
  void ShootUp();
  void Reload();

  static void Describe(Type<WeaponTester>& type);

 protected:
  void OnCreate() override;

 private:
  void LoadWeaponList();
  void OnSelectWeapon(int index);

  std::vector<Ref<ItemDataSO>> _weapons;  // in the order of the options
};

// Stands a wall before the muzzle of a rifle or shotgun, to judge its spread.
class WeaponTesterParametersEditor : public Component {
 public:
  Ref<Weapon> TargetWeapon;
  float SpreadDistance = 10;  // metres from the muzzle
  float Accuracy = 1;         // unused
  Ref<Object> SpreadTestWall;

  void OnWeaponSelect(Object* weapon);
  float GetSpread() const;  // centimetres across at 10 metres; 0 for other weapons

  static void Describe(Type<WeaponTesterParametersEditor>& type);

 protected:
  void OnLateFrame() override;
};
