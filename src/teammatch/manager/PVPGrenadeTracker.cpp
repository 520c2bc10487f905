/*
 * Follows one thrown grenade from the moment it is enabled until it explodes or is disabled.
 * OnEnable resets what the last throw left behind and registers the grenade. A collision or
 * repeated calls of SampleLanding then lead to MarkLanded, and an explosion or the disabling leads
 * to Deactivate. The flags _isActive and _hasLanded let each of these reports through once a
 * throw.
 */
#include "teammatch/manager/PVPGrenadeTracker.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/MatchGrenades.h"
#include "weapons/base/Weapon.h"
#include "weapons/grenades/GrenadeProjectile.h"
#include "weapons/grenades/RigidbodyProjectile.h"

constexpr float StillSpeed = 0.15f;   // metres a second
constexpr float GroundNormal = 0.3f;  // the least upward part of the surface that it lands on

SceneEvent<>* PVPGrenadeTracker::ExplosionEvent() const {
  if (GrenadeFuse* fuse = Get<GrenadeFuse>()) return &fuse->ExplosionEvent;
  GrenadeProjectile* projectile = Get<GrenadeProjectile>();
  return projectile ? &projectile->ExplosionEvent : nullptr;
}

void PVPGrenadeTracker::OnEnable() {
  Thrower = nullptr;
  ThrowerName.clear();
  // Without an enabled manager the grenade stays inactive, so collisions, samples and explosions
  // are ignored.
  if (!OwnerManager || !OwnerManager->EnabledAndActive()) return;
  const Vec3 position = Self()->Position();
  if (SourceCharacter) {
    Thrower = OwnerManager->Deaths->GetOrCreateMatchStats(SourceCharacter.Get());
    ThrowerName = SourceCharacter->DisplayName();
  }
  ThrowTarget = SourceWeapon && SourceWeapon->HasAimTarget() ? SourceWeapon->AimTarget() : position;
  _lastPosition = position;
  _lastSampleTime = Clock::Game();
  _stillDuration = 0;
  _hasLanded = false;
  _isActive = true;
  _reactions.Clear();
  _body = Get<engine::Rigidbody>();
  if (SceneEvent<>* explosion = ExplosionEvent()) explosion->Add(this, &PVPGrenadeTracker::OnExploded);
  // Comes last, so that the manager finds the thrower, the target and the flags already set.
  OwnerManager->Grenades->RegisterThrownGrenade(this);
}

void PVPGrenadeTracker::OnDisable() {
  if (SceneEvent<>* explosion = ExplosionEvent()) explosion->Remove(this, &PVPGrenadeTracker::OnExploded);
  Deactivate();
}

void PVPGrenadeTracker::OnCollisionEnter(const engine::Collision& collision) {
  if (!_isActive || _hasLanded) return;
  // A wall's normal has a y near 0 and doesn't count. A slope with 0.5 does, even if the grenade
  // rolls on from there.
  for (const engine::Contact& contact : collision.Contacts)
    if (contact.Normal.y >= GroundNormal) return MarkLanded();
}

void PVPGrenadeTracker::SampleLanding(float settle) {
  const float step = float(Clock::Game() - _lastSampleTime);
  // A second look at the same game time would divide by zero below.
  if (!_isActive || _hasLanded || step <= 0) return;
  const Vec3 position = Self()->Position();
  const bool isSimulated = _body && !_body->Kinematic;  // the player's is moved without physics
  const Vec3 velocity = isSimulated ? _body->Velocity() : (position - _lastPosition) / step;
  // One fast look starts the count anew. With settle 0.25 and looks 0.125 seconds apart, the
  // second slow one in a row lands it.
  _stillDuration = velocity.SqrLength() <= StillSpeed * StillSpeed ? _stillDuration + step : 0;
  _lastPosition = position;
  _lastSampleTime = Clock::Game();
  if (_stillDuration >= settle) MarkLanded();
}

void PVPGrenadeTracker::MarkLanded() {
  _hasLanded = true;
  _landingPosition = Self()->Position();
  if (OwnerManager) OwnerManager->Grenades->NotifyGrenadeLanded(this);
}

bool PVPGrenadeTracker::ShouldReact(const PVPPlayerController* actor) {
  // The roll is kept, because a bot asked again and again would sooner or later pass even a small
  // chance.
  if (const bool* decided = _reactions.Find(actor)) return *decided;
  return _reactions[const_cast<PVPPlayerController*>(actor)] =
             !actor->IsBot() || Random::Value() < engine::Clamp01(actor->BotGrenadeReactionChance);
}

void PVPGrenadeTracker::OnExploded() {
  if (!_isActive) return;
  // Kills are attributed while the grenade is still registered.
  if (OwnerManager) OwnerManager->Deaths->AttributeGrenadeKills(*this);
  Deactivate();
}

void PVPGrenadeTracker::Deactivate() {
  // An explosion followed by OnDisable comes here twice, but only the first call unregisters.
  if (!std::exchange(_isActive, false)) return;
  if (OwnerManager) OwnerManager->Grenades->UnregisterThrownGrenade(this);
}

void PVPGrenadeTracker::Describe(Type<PVPGrenadeTracker>& type) {
  type.Field("OwnerManager", &PVPGrenadeTracker::OwnerManager);
  type.Field("SourceWeapon", &PVPGrenadeTracker::SourceWeapon);
  type.Field("SourceCharacter", &PVPGrenadeTracker::SourceCharacter);
}
