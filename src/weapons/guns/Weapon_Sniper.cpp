/*
 * Fires single raycast shots and times the arming between them. OnActionStart lets a shot through
 * only when scoped and armed; Shoot then disarms the rifle through OnShoot, and OnFrame arms it
 * again step by step. The scope's view and mask are passed on to _scopeView, while scope mode is a
 * flag kept here and announced by events.
 */
#include "weapons/guns/Weapon_Sniper.h"

#include "characters/damage/IDamageable.h"
#include "core/events/GameEvents.h"
#include "engine/physics/Physics.h"
#include "weapons/guns/Hitscan.h"
#include "weapons/impacts/MaterialImpactManager.h"
#include "weapons/visuals/WeaponScopeView.h"

constexpr float ShortestArming = 0.001f;  // seconds

void Weapon_Sniper::OnCreate() { _scopeView->Initialize(); }

void Weapon_Sniper::OnFrame() {
  if (_readyToShoot) return;
  // A FireRate of 2 arms in 0.5 seconds, so a step of 0.1 seconds adds 0.2 to the progress. At 0
  // or less the time is infinite and the progress stands still.
  const float seconds = FireRate > 0 ? std::max(1 / FireRate, ShortestArming) : INFINITY;
  _readyToShootProgress = engine::MoveTowards(_readyToShootProgress, 1, Clock::GameStep() / seconds);
  // The exact comparison works because MoveTowards stops on its target and doesn't pass it.
  _readyToShoot = _readyToShootProgress == 1;
}

// Tied to the start of a pull, so holding the trigger doesn't repeat the shot.
void Weapon_Sniper::OnActionStart() {
  if (_isScoped && _readyToShoot) Shoot();
}

void Weapon_Sniper::Shoot() {
  OnShoot();  // first: a listener may pull the trigger again
  const Object* muzzle = ShootPoint() ? ShootPoint() : Self();
  const Vec3 direction = GetShotDirection(ShootPoint()).Normalized();
  if (engine::RayHit hit;
      engine::Physics::Raycast(muzzle->Position(), direction, hit, Hitscan::Range, DefaultShotMask())) {
    DamageData damage = Hitscan::Record(*this, hit, direction);
    damage.Type = DamageTypes::None;
    damage.Value = DamageMultiplier * float(Damage);
    damage.DestructionTier = 1;

    auto* struck = hit.Target()->Get<IDamageable>();
    // Something that can't take damage counts as Rejected, so one result decides about the event
    // and the impact below.
    const DamageResult result = struck ? struck->OnDamage(damage) : DamageResult::Rejected;
    if (result.IsApplied) GameEvents::RaiseWeaponHitWithDamage(this, damage.SourceTag, damage);
    // Raised for whatever the ray struck, damaged or not.
    GameEvents::RaiseWeaponHit(hit.Material());
    if (!result.IsIgnored && MaterialImpactManager::Instance)
      MaterialImpactManager::Instance->InstantiateImpact(hit, true);
  }
  // Raised on a miss as well.
  ShootEvent.Raise();
}

void Weapon_Sniper::OnShoot() {
  _readyToShoot = false;
  _readyToShootProgress = 0;
}

// --- the scope ---
void Weapon_Sniper::EnterScopeView() { _scopeView->EnterScopeView(); }
void Weapon_Sniper::ExitScopeView() { _scopeView->ExitScopeView(); }
void Weapon_Sniper::ShowScopeMask() { _scopeView->ShowScopeMask(); }
void Weapon_Sniper::HideScopeMask() { _scopeView->HideScopeMask(); }

void Weapon_Sniper::EnterScopeMode() {
  // Set before the event, so that listeners already see IsScoped as true; leaving the mode keeps
  // the same order.
  _isScoped = true;
  ScopeModeEnterEvent.Raise();
}

void Weapon_Sniper::ExitScopeMode() {
  _isScoped = false;
  ScopeModeExitEvent.Raise();
}

void Weapon_Sniper::Describe(Type<Weapon_Sniper>& type) {
  using Me = Weapon_Sniper;
  type.Base<Weapon>();
  type.Implements<IWeaponActionsLocker>();
  type.Implements<IWeaponScope>();
  DescribeSockets(type);
  DescribeReloadable(type);
  type.Field("Damage", &Me::Damage);
  type.Field("Accuracy", &Me::Accuracy);
  type.Field("FireRate", &Me::FireRate);
  type.Field("SingleReload", &Me::SingleReload);
  type.Field("ScopePoint", &Me::_scopePoint);
  type.Field("ScopeView", &Me::_scopeView);
  type.Field("ScopeModeEnterEvent", &Me::ScopeModeEnterEvent);
  type.Field("ScopeModeExitEvent", &Me::ScopeModeExitEvent);
  type.Operation("Shoot", &Me::Shoot);
  type.Operation("OnShoot", &Me::OnShoot);
}
