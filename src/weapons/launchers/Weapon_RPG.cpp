/*
 * Runs a shot from Preparing to Firing and back to Idle. While the weapon is preparing, each press
 * call renews the start pose and the test for obstacles; letting go either starts FireIE with the
 * last pose or ends the action without spending the rocket. Rest clears the state, and EndAction
 * adds FiringEvent to that.
 */
#include "weapons/launchers/Weapon_RPG.h"

#include "engine/physics/Physics.h"
#include "weapons/launchers/ExplodingCollisionRocket.h"

constexpr float AutoAimRange = 10'000;  // metres

void Weapon_RPG::OnActionStart() {
  if (_state != States::Idle) return;
  _state = States::Preparing;
  LeanOut(true);
  _blocked = false;
  PreparingEvent.Raise();
}

void Weapon_RPG::OnActionPress() {
  if (_state == States::Preparing) CaptureLaunchPose();
}

void Weapon_RPG::OnActionEnd(bool canceled) {
  // Once firing, a late release or cancel doesn't stop the shot.
  if (_state == States::Firing) return;
  if (canceled) return EndAction();
  if (_state != States::Preparing) return;
  // A release that comes before the first press call has no pose yet.
  if (!_launch) CaptureLaunchPose();
  if (!IsActionPrepared() || Bullets() <= 0) return EndAction();
  _state = States::Firing;
  _firing.Start(this, FireIE());
}

void Weapon_RPG::Rest() {
  _firing.Stop();
  _state = States::Idle;
  _launch.reset();
  LeanOut(false);
}

void Weapon_RPG::CaptureLaunchPose() {
  const Object* muzzle = ShootPoint() ? ShootPoint() : Self();
  const Vec3 position = muzzle->Position(), way = HasAimTarget() ? (AimTarget() - position).Normalized() : Vec3();
  // Without a target, or with one right at the muzzle, the muzzle's own forward is used.
  _launch = {position, Quat::Look(way.SqrLength() > 0 ? way : muzzle->Forward())};
  engine::RayHit hit;
  // This is the cast the rocket flies by, with its own radius, so the two agree on what is in the
  // way. A template without a rocket is tested with a line.
  _blocked = ExplodingCollisionRocket::CastPath(position, _launch->Rotation.Forward(), BlockDistance,
                                                Rocket() ? Rocket()->CastRadius : 0, hit);
}

const ExplodingCollisionRocket* Weapon_RPG::Rocket() const {
  return GrenadePrefab ? GrenadePrefab->Get<ExplodingCollisionRocket>() : nullptr;
}

Routine Weapon_RPG::FireIE() {
  RoutineSlot::Ticket running(_firing);
  co_await Seconds(PrepareTime);
  SetBullets(Bullets() - 1);
  if (GrenadeView) GrenadeView->SetActive(false);
  if (GrenadePrefab) Launch();
  ShootEvent.Raise();
  // A listener of ShootEvent may have put the weapon to rest; the ticket then keeps this routine
  // from ending the action a second time.
  if (running) co_await Seconds(StayAfterShotTime);
  if (running) EndAction();
}

void Weapon_RPG::Launch() {
  Object* made = Object::Instantiate(GrenadePrefab.Get(), _launch->Position, _launch->Rotation);
  if (auto* rocket = made->Get<ExplodingCollisionRocket>()) {
    rocket->SetSourceTag(OwnerID);
    if (engine::RayHit hit; AutoAim && engine::Physics::Raycast(made->Position(), made->Forward(), hit, AutoAimRange))
      rocket->SetTarget(hit.Self(), hit);
  }
  // Activated last, so that a rocket from an inactive template has its source and target before
  // its first step.
  made->SetActive(true);
}

void Weapon_RPG::EndAction() {
  // Rest comes first, so listeners find the weapon idle and may start anew.
  Rest();
  FiringEvent.Raise();
}

void Weapon_RPG::LeanOut(bool out) {
  SetLookOutControl(out);
  SetLookOutControlState(out);
}

int Weapon_RPG::FillAmmo(int) {
  if (GrenadeView) GrenadeView->SetActive(true);
  SetBullets(1);
  return 1;
}

void Weapon_RPG::OnReloadCanceled() {
  // The view follows the bullets again, whatever the reload had shown.
  if (GrenadeView) GrenadeView->SetActive(Bullets() > 0);
}

void Weapon_RPG::Describe(Type<Weapon_RPG>& type) {
  type.Base<Weapon>();
  type.Implements<IWeaponActionsLocker>();
  DescribeSockets(type);
  DescribeReloadable(type);
  type.Field("PrepareTime", &Weapon_RPG::PrepareTime);
  type.Field("StayAfterShotTime", &Weapon_RPG::StayAfterShotTime);
  type.Field("GrenadeView", &Weapon_RPG::GrenadeView);
  type.Field("GrenadePrefab", &Weapon_RPG::GrenadePrefab);
  type.Field("AutoAim", &Weapon_RPG::AutoAim);
  type.Field("BlockDistance", &Weapon_RPG::BlockDistance);
  type.Field("PreparingEvent", &Weapon_RPG::PreparingEvent);
  type.Field("FiringEvent", &Weapon_RPG::FiringEvent);
}
