/*
 * Takes a throw from Idle through Aiming and Launching to WaitingForWeaponReturn and back. Letting
 * go fixes the target and raises ShootEvent; ReleaseThrow, called from outside, then makes the
 * drone and spends one. CancelThrow returns to Idle from each of these states.
 */
#include "weapons/launchers/Weapon_DroneLauncher.h"

#include "weapons/base/AmmoEntry.h"
#include "weapons/launchers/DroneProjectile.h"

int Weapon_DroneLauncher::Count() const { return ConsumableEntry() ? ConsumableEntry()->Reserve() : 0; }

void Weapon_DroneLauncher::SetCount(int count) {
  if (ConsumableEntry()) ConsumableEntry()->Set(count);
}

void Weapon_DroneLauncher::UpdateVisual() { _droneVisual->SetActive(Count() > 0); }

void Weapon_DroneLauncher::OnGrip() {
  CancelThrow();
  UpdateVisual();
  SetLookOutControl(true);
}

void Weapon_DroneLauncher::OnUnGrip() {
  CancelThrow();
  SetLookOutControl(false);
}

void Weapon_DroneLauncher::OnActionStart() {
  if (_state == States::Idle && Count() > 0) _state = States::Aiming;
}

void Weapon_DroneLauncher::OnActionEnd(bool canceled) {
  if (_state != States::Aiming) return;
  if (canceled || !HasAimTarget()) return CancelThrow();
  // Set before the event, so that a listener may call ReleaseThrow at once.
  _state = States::Launching;
  _targetPoint = AimTarget();
  ShootEvent.Raise();
}

void Weapon_DroneLauncher::ReleaseThrow() {
  // A signal that comes twice, or after a cancel, launches nothing.
  if (_state != States::Launching) return;
  Object* drone = Object::Instantiate(_projectile->Self(), ShootPoint()->Position(), ShootPoint()->Rotation());
  _droneVisual->SetActive(false);
  drone->Get<DroneProjectile>()->Launch(_targetPoint);
  _state = States::WaitingForWeaponReturn;
  _returning.Start(this, CompleteThrowIE());
  SetCount(Count() - 1);  // last: who hears that none is left may take the weapon away
}

Routine Weapon_DroneLauncher::CompleteThrowIE() {
  co_await Seconds(_weaponReturnDelay);
  // Idle comes before the event, so a listener finds the launcher ready. A cancel during the wait
  // stops this routine, and ThrowCompleted isn't raised.
  _state = States::Idle;
  UpdateVisual();
  ThrowCompleted.Raise();
}

void Weapon_DroneLauncher::CancelThrow() {
  _returning.Stop();
  SetLookOutControlState(false);
  // ReleaseThrow hides the drone in the hand for the length of this wait, so a cancel here must
  // show it again if any are left.
  if (std::exchange(_state, States::Idle) == States::WaitingForWeaponReturn && _droneVisual) UpdateVisual();
}

void Weapon_DroneLauncher::Describe(Type<Weapon_DroneLauncher>& type) {
  using Me = Weapon_DroneLauncher;
  type.Base<Weapon>();
  type.Implements<IWeaponActionsLocker>();
  DescribeSockets(type);
  type.Implements<IWeaponThrow>();
  type.Implements<IWeaponConsumable>();
  type.Field("_projectile", &Me::_projectile);
  type.Field("_droneVisual", &Me::_droneVisual);
  type.Field("_weaponReturnDelay", &Me::_weaponReturnDelay);
  type.Operation("CancelThrow", &Me::CancelThrow);
}
