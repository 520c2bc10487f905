#pragma once

#include "Common.h"

class Humanoid;
class Weapon;

// Makes one soldier fight with a certain weapon, and with no other, for as long as he is at a place. Bind Enter and
// Exit to the events of a way point or a cover.
class WeaponPickupPoint : public Component {
 public:
  bool Enabled = true;
  Ref<::Weapon> Weapon;                // in one of his slots by the time he comes
  std::string RecipientID = "Player";  // all others are ignored
  bool DropAfterShoot = false;         // its first shot ends the loan
  SceneEvent<> WeaponTakenEvent;       // it is in his hands

  void Enter(Object* actor);
  void Exit(Object* actor);
  void PickupWeapon();  // both do nothing while nobody is served
  void DropWeapon();    // he takes what he held before, also on the move

  static void Describe(Type<WeaponPickupPoint>& type);

 protected:
  void OnCreate() override;

 private:
  void OnWeaponChanged(int index);
  void OnWeaponShoot() { DropWeapon(); }

  Ref<Humanoid> _recipient;
};
