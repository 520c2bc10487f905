#pragma once

#include "Common.h"

class Humanoid;

// What becomes of the weapon in a soldier's hands when he dies. Whoever steers him derives from this.
class WeaponDrop {
 public:
  bool DropWeaponOnDead = true;                                   // else it stays in his hand
  float DropWeaponOnDeadProbability = 100;                        // percent
  float DropWeaponOnDeadForceMin = 0, DropWeaponOnDeadForce = 2;  // metres a second, upwards
  float DropWeaponOnDeadTorque = 5;                               // radians a second about each axis, at most

 protected:
  void LetGoOfWeapon(const Humanoid& dying) const;

  template <class T>
  static void DescribeWeaponDrop(Type<T>& type) {
    type.Field("DropWeaponOnDead", &WeaponDrop::DropWeaponOnDead);
    type.Field("DropWeaponOnDeadProbability", &WeaponDrop::DropWeaponOnDeadProbability);
    type.Field("DropWeaponOnDeadForceMin", &WeaponDrop::DropWeaponOnDeadForceMin);
    type.Field("DropWeaponOnDeadForce", &WeaponDrop::DropWeaponOnDeadForce);
    type.Field("DropWeaponOnDeadTorque", &WeaponDrop::DropWeaponOnDeadTorque);
  }
};
