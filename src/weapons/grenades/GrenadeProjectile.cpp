/*
 * Launch arms the grenade; before that, frames and fixed steps pass it by. Each fixed step then
 * advances the simulated state and copies its position to the object, while frames only turn the
 * visual. Once the state says Exploded, stepping ends and a routine sets off the blast a frame
 * later. The view hangs on the explosion event to save its effect before the grenade is destroyed.
 */
#include "weapons/grenades/GrenadeProjectile.h"

#include "characters/damage/ExplosionUtil.h"
#include "core/events/GameEvents.h"
#include "world/trains/TrainBody.h"

using Simulator = GrenadeTrajectorySimulator;

void GrenadeBlast::SetOff(Object* grenade, const SceneEvent<>& explosionEvent) const {
  DamageData common;
  common.DestructionTier = DestructionTier;
  common.ByGrenade = true;
  common.SourceTag = SourceTag;
  Vec3 position = grenade->Position();
  ExplosionUtil::Explosion(position, Radius, Damage, Force, Raycasting, grenade, &common);
  // Raised while the grenade still exists: GrenadeProjectileView takes its effect off here, and
  // would lose it with its parent if Destroy came first.
  explosionEvent.Raise();
  GameEvents::RaiseExplosion(position);
  Object::Destroy(grenade);
}

void GrenadeProjectile::Launch(Vec3 position, Vec3 velocity, const Simulator::Settings& settings,
                               std::string_view sourceTag) {
  _settings = settings;
  // A fresh state also clears the first impact and the burnt fuse time.
  _state = Simulator::CreateState(position, velocity);
  _sourceTag = sourceTag;
  _active = true;
  Self()->SetPosition(position);
}

void GrenadeProjectile::OnCreate() { TrainBody::Moving.Add(this, &GrenadeProjectile::Ride); }

// Until it first lands it keeps to the line that he aimed with.
void GrenadeProjectile::Ride(const TrainBody* train, Vec3 way) {
  // The state is moved, not the object, because the next fixed step would overwrite the object's
  // position.
  if (_state.HasFirstImpact && train->Holds(_state.Position)) _state.Position += way;
}

void GrenadeProjectile::OnFrame() {
  if (!_active || _state.Status != Simulator::Status::Flying || !Visual) return;
  float turn = (_state.HasFirstImpact ? AfterImpactRotationSpeed : RotationSpeed) * Clock::GameStep();
  // In a frame of 0.02 s at 20 degrees a second this turns by 0.4, 0.8 and 0.4 degrees.
  // Normalizing keeps rounding errors from piling up over many frames.
  Visual->SetLocalRotation((Visual->LocalRotation() * Quat::Euler(turn, 2 * turn, turn)).Normalized());
}

void GrenadeProjectile::OnFixedStep() {
  if (!_active) return;
  _state = Simulator::SimulateStep(_state, Clock::FixedStep, _settings);
  Self()->SetPosition(_state.Position);
  if (_state.Status == Simulator::Status::Exploded) OnExploded();
}

void GrenadeProjectile::OnExploded() {
  // The status stays Exploded while the routine waits, so without this the next fixed step would
  // start a second explosion.
  _active = false;
  StartRoutine(ExplosionIE());
}

Routine GrenadeProjectile::ExplosionIE() {
  co_await NextFrame();
  Self()->SetPosition(_state.Position);  // it may be shown between two steps
  // Filled by position: radius, force, damage. All three are floats, so a swap would compile
  // unnoticed. Raycasting is left at false.
  GrenadeBlast blast{ExplosionRadius, ExplosionForce, Damage, DestructionTier, _sourceTag};
  blast.SetOff(Self(), ExplosionEvent);
}

void GrenadeProjectile::Describe(Type<GrenadeProjectile>& type) {
  type.Field("ExplosionRadius", &GrenadeProjectile::ExplosionRadius);
  type.Field("ExplosionForce", &GrenadeProjectile::ExplosionForce);
  type.Field("Damage", &GrenadeProjectile::Damage);
  type.Field("DestructionTier", &GrenadeProjectile::DestructionTier);
  type.Field("Visual", &GrenadeProjectile::Visual);
  type.Field("RotationSpeed", &GrenadeProjectile::RotationSpeed);
  type.Field("AfterImpactRotationSpeed", &GrenadeProjectile::AfterImpactRotationSpeed);
  type.Field("ExplosionEvent", &GrenadeProjectile::ExplosionEvent);
}

void GrenadeProjectileView::OnCreate() {
  if (Projectile) Projectile->ExplosionEvent.Add(this, &GrenadeProjectileView::OnExplode);
}

void GrenadeProjectileView::OnExplode() {
  ExplosionEffect->SetParent(nullptr);
  Vec3 ahead = ExplosionEffect->Forward().Flat();
  // Only the heading is kept. An effect that points almost straight up or down has none, and gets
  // the identity rotation instead.
  ExplosionEffect->SetRotation(ahead.Length() > 0.01f ? Quat::Look(ahead) : Quat::Identity);
  ExplosionEffect->SetActive(true);
}

void GrenadeProjectileView::Describe(Type<GrenadeProjectileView>& type) {
  type.Field("Projectile", &GrenadeProjectileView::Projectile);
  type.Field("ExplosionEffect", &GrenadeProjectileView::ExplosionEffect);
  type.Operation("OnExplode", &GrenadeProjectileView::OnExplode);
}
