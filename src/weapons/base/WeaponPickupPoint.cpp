/*
 * Lends a weapon to one soldier while he is at a place. Enter remembers him, listens for his
 * weapon changes and selects the weapon; OnWeaponChanged reports when he has it. Exit, or the
 * first shot if DropAfterShoot is set, ends the loan through DropWeapon. _recipient marks a
 * running loan, so a second Enter is ignored until it is empty again.
 */
#include "weapons/base/WeaponPickupPoint.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "weapons/base/Weapon.h"

void WeaponPickupPoint::OnCreate() {
  // Weapon must be set by now if DropAfterShoot is on.
  if (DropAfterShoot) Weapon->ShootEvent.Add(this, &WeaponPickupPoint::OnWeaponShoot);
}

void WeaponPickupPoint::Enter(Object* actor) {
  Humanoid* soldier = actor ? actor->Get<Humanoid>() : nullptr;
  if (!Enabled || _recipient || !soldier || soldier->ID != RecipientID) return;
  _recipient = soldier;
  // Subscribed before the selection, so that a change raised during it is not missed.
  soldier->EquipController->ChangedEvent.Add(this, &WeaponPickupPoint::OnWeaponChanged);
  PickupWeapon();
}

void WeaponPickupPoint::Exit(Object* actor) {
  if (_recipient && _recipient->Self() == actor) DropWeapon();
}

void WeaponPickupPoint::PickupWeapon() {
  if (!_recipient) return;
  HumanoidEquipController& equip = *_recipient->EquipController;
  equip.InterruptWeaponState();
  equip.SelectWeapon(Weapon.Get());
  equip.CanSwapWeapon = false;
}

void WeaponPickupPoint::DropWeapon() {
  // Emptied first, so a second call, such as Exit after the shot has ended the loan, does nothing.
  const Ref<Humanoid> soldier = std::exchange(_recipient, nullptr);
  if (!soldier) return;
  HumanoidEquipController& equip = *soldier->EquipController;
  // Has to come before the selection below, because OnWeaponChanged reads _recipient, which is
  // already empty.
  equip.ChangedEvent.Remove(this, &WeaponPickupPoint::OnWeaponChanged);
  equip.CanSwapWeapon = true;
  // A dead soldier gets his lock lifted, but no other weapon.
  if (!soldier->IsAlive()) return;
  // Lifted just for this change, so that it also works on the move; the old value is put back
  // below.
  const bool blocked = std::exchange(equip.BlockSwitchInMotion, false);
  // While he still reaches for it no change can begin, and he would carry it off.
  if (equip.SwapAction() || !equip.SelectLastWeapon()) equip.ForceSelectWeapon(equip.LastSelectedSlot());
  equip.BlockSwitchInMotion = blocked;
}

void WeaponPickupPoint::OnWeaponChanged(int) {
  HumanoidEquipController& equip = *_recipient->EquipController;
  if (equip.SelectedWeapon() != Weapon.Get()) return;
  // Stops listening, so the event is raised at most once a loan.
  equip.ChangedEvent.Remove(this, &WeaponPickupPoint::OnWeaponChanged);
  WeaponTakenEvent.Raise();
}

void WeaponPickupPoint::Describe(Type<WeaponPickupPoint>& type) {
  using Me = WeaponPickupPoint;
  type.Field("Enabled", &Me::Enabled);
  type.Field("Weapon", &Me::Weapon);
  type.Field("RecipientID", &Me::RecipientID);
  type.Field("DropAfterShoot", &Me::DropAfterShoot);
  type.Field("WeaponTakenEvent", &Me::WeaponTakenEvent);
  type.Operation("Enter", &Me::Enter);
  type.Operation("Exit", &Me::Exit);
  type.Operation("PickupWeapon", &Me::PickupWeapon);
  type.Operation("DropWeapon", &Me::DropWeapon);
}
