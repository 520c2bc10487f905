#include "weapons/launchers/Weapon_RPG.h"

void Weapon_RPG::OnActionStart() {
  if (_state != States::Idle) return;
  _state = States::Preparing;
  LeanOut(true);
  PreparingEvent.Raise();
}

void Weapon_RPG::OnActionEnd(bool canceled) {
  if (_state == States::Firing) return;
  if (canceled || _state == States::Idle || Bullets() <= 0) return EndAction();
  _state = States::Firing;
  _firing = StartRoutine(FireIE());
}

Routine Weapon_RPG::FireIE() {
  co_await Seconds(PrepareTime);
  SetBullets(Bullets() - 1);
  ShootEvent.Raise();
  co_await Seconds(StayAfterShotTime);
  EndAction();
}

void Weapon_RPG::EndAction() {
  StopRoutine(_firing);
  _state = States::Idle;
  _aimed = false;
  LeanOut(false);
  FiringEvent.Raise();
}

void Weapon_RPG::LeanOut(bool out) {
  SetLookOutControl(out);
  SetLookOutControlState(out);
}

void Weapon_RPG::Describe(Type<Weapon_RPG>& type) {
  type.Base<Weapon>();
  type.Implements<IWeaponActionsLocker>();
  DescribeSockets(type);
  DescribeReloadable(type);
  type.Field("PrepareTime", &Weapon_RPG::PrepareTime);
  type.Field("StayAfterShotTime", &Weapon_RPG::StayAfterShotTime);
  type.Field("PreparingEvent", &Weapon_RPG::PreparingEvent);
  type.Field("FiringEvent", &Weapon_RPG::FiringEvent);
}
