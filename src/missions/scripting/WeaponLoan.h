#pragma once

#include "Common.h"

class Weapon;
class WeaponDataSO;

// Lends the player a weapon that lies about in the level: it becomes that of his last slot, and this object the place
// where he puts it away. It never runs dry. Bind Lend to a cover's EnterEvent, before whatever makes him take it.
class WeaponLoan : public Component {
 public:
  Ref<::Weapon> Weapon;    // a child
  Ref<WeaponDataSO> Item;  // for its crosshair; may be none

  void Lend(Object* actor);  // to the player alone

  static void Describe(Type<WeaponLoan>& type);
};
