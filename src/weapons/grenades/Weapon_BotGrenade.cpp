/*
 * One throw is a small state machine: the trigger takes it from Idle to Holding, letting go takes
 * it to Throwing and raises ShootEvent, and ReleaseThrow, called from outside, launches the
 * grenade and brings it back to Idle. The release clears CanThrow, and here only OnUnGrip sets it
 * again, so the next throw needs the weapon to be put away first.
 */
#include "weapons/grenades/Weapon_BotGrenade.h"

#include "weapons/grenades/RigidbodyProjectile.h"

Weapon_BotGrenade::Weapon_BotGrenade() {
  EquipType = EquipTypes::Throwing;
  SetLookOutControl(true);
}

void Weapon_BotGrenade::OnCreate() {
  EquipType = EquipTypes::Throwing;
  UpdateVisual();
}

void Weapon_BotGrenade::OnGrip() {
  CancelThrow();
  UpdateVisual();
}

void Weapon_BotGrenade::OnUnGrip() {
  CancelThrow();
  // The visual isn't switched here; OnGrip does that when it is next taken in hand.
  CanThrow = true;
}

void Weapon_BotGrenade::UpdateVisual() {
  if (Visual) Visual->SetActive(CanThrow);
}

void Weapon_BotGrenade::OnActionStart() {
  if (!CanThrow || _state != States::Idle) return;
  HasThrown = false;
  SetLookOutControlState(true);
  _state = States::Holding;
}

void Weapon_BotGrenade::OnActionEnd(bool canceled) {
  if (_state != States::Holding) return;
  // CanThrow stays true on this way out, so he can start again at once.
  if (canceled) return CancelThrow();
  _state = States::Throwing;
  ShootEvent.Raise();
}

void Weapon_BotGrenade::CancelThrow() {
  HasThrown = false;
  SetLookOutControlState(false);
  _state = States::Idle;
}

void Weapon_BotGrenade::ReleaseThrow() {
  // A second signal for the same throw finds Idle here and spawns nothing.
  if (_state != States::Throwing) return;
  const Object* hand = Visual ? Visual.Get() : Self();
  Object* grenade = Object::Instantiate(Projectile->Self(), hand->Position(), hand->Rotation());
  // Half the diameter is the radius: 2 gives a factor of 1. The flat y becomes the world's z, so
  // the aim keeps its height.
  Vec2 stray = Random::InsideCircle() * (_aimOffsetDiameter / 2);
  grenade->Get<RigidbodyProjectile>()->Launch(AimTarget() + Vec3{stray.x, 0, stray.y});
  Ref<GrenadeFuse>(grenade->Get<GrenadeFuse>())
      ->Ignite(_fuseTime, _explosionRadius, _explosionForce, DamageMultiplier * _damage, _destructionTier, OwnerID);

  SetLookOutControlState(false);
  CanThrow = false;
  HasThrown = true;
  _state = States::Idle;
  UpdateVisual();
  ThrowCompleted.Raise();
}

void Weapon_BotGrenade::Describe(Type<Weapon_BotGrenade>& type) {
  using Me = Weapon_BotGrenade;
  type.Base<Weapon>();
  type.Implements<IWeaponActionsLocker>();
  DescribeSockets(type);
  type.Implements<IWeaponThrow>();
  type.Field("Projectile", &Me::Projectile);
  type.Field("Visual", &Me::Visual);
  type.Field("_aimOffsetDiameter", &Me::_aimOffsetDiameter);
  type.Field("_fuseTime", &Me::_fuseTime);
  type.Field("_explosionRadius", &Me::_explosionRadius);
  type.Field("_explosionForce", &Me::_explosionForce);
  type.Field("_damage", &Me::_damage);
  type.Field("_destructionTier", &Me::_destructionTier);
}
