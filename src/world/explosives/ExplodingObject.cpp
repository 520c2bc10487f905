/*
 * Turns hits into a single explosion. OnDamage lets a hit through if it may count and gives it to
 * the virtual ApplyDamage, which explodes at once in the base class, while the gas cylinder first
 * starts a jet. Explode does the work for all of them, and a direct call to it does not ask
 * CanReceiveDamage.
 */
#include "world/explosives/ExplodingObject.h"

#include "characters/damage/ExplosionUtil.h"
#include "core/device/HapticImpulse.h"
#include "core/events/GameEvents.h"
#include "core/scenetools/SceneTools.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "world/explosives/PhysicsEffectors.h"

DamageResult ExplodingObject::OnDamage(DamageData damage) {
  if (!CanReceiveDamage) return DamageResult::Rejected;
  ApplyDamage(std::move(damage));
  return DamageResult::Applied;
}

void ExplodingObject::ApplyDamage(DamageData) { Explode(); }

void ExplodingObject::Planted() {
  if (GetBlinker) GetBlinker->Self()->SetActive(true);
}

void ExplodingObject::Explode() {
  // Cleared before anything else, because the blast or a listener may hit this object again, and
  // that second call must end here.
  if (!std::exchange(_isAlive, false)) return;
  // The pose is copied before the steps below can move, detach or switch off the pivot.
  const engine::Pose pivot = (ExplosionPivot ? ExplosionPivot.Get() : Self())->World();
  // Has to leave the tree before Destroy, or it would go with its parent.
  if (DetachableObject) DetachableObject->SetParent(nullptr);
  if (SpawnObject) Object::Instantiate(SpawnObject.Get(), pivot.Position, pivot.Rotation);
  if (ActivateOnExplode) ActivateOnExplode->SetActive(true);
  if (ExplosionShaker) ExplosionShaker->GenerateImpulse();
  if (ExplosionHapticSource) ExplosionHapticSource->GenerateImpulse();
  ExplosionUtil::Explosion(pivot.Position, Radius, Damage, Force, false, Self());
  GameEvents::RaiseExplosion(pivot.Position);
  ExplosionEvent.Raise();
  // IsComplete is already true for the listeners, and the object is destroyed only after they have
  // been told.
  ConditionEvent.Raise(this);
  if (DestroyAfterExplode) Object::Destroy(Self());
}

void ExplodingObject::Describe(Type<ExplodingObject>& type) {
  using Me = ExplodingObject;
  type.Implements<IDamageable>();
  type.Implements<ICondition>();
  type.Field("CanReceiveDamage", &Me::CanReceiveDamage);
  type.Field("DestroyAfterExplode", &Me::DestroyAfterExplode);
  type.Field("DetachableObject", &Me::DetachableObject);
  type.Field("SpawnObject", &Me::SpawnObject);
  type.Field("ActivateOnExplode", &Me::ActivateOnExplode);
  type.Field("ExplosionPivot", &Me::ExplosionPivot);
  type.Field("Radius", &Me::Radius);
  type.Field("Damage", &Me::Damage);
  type.Field("Force", &Me::Force);
  type.Field("GetBlinker", &Me::GetBlinker);
  type.Field("ExplosionShaker", &Me::ExplosionShaker);
  type.Field("ExplosionHapticSource", &Me::ExplosionHapticSource);
  type.Field("ExplosionEvent", &Me::ExplosionEvent);
  type.Operation("ApplyDamage", &Me::ApplyDamage);
  type.Operation("Planted", &Me::Planted);
  type.Operation("Explode", &Me::Explode);
}

// The jet's end, by its timer or by Stop, is the fuse. If a blast came first, the late call finds
// the cylinder no longer alive and does nothing.
void ExplodingGasObject::OnCreate() { ThrustEffector->StopEvent.Add(this, &ExplodingGasObject::Explode); }

void ExplodingGasObject::ApplyDamage(DamageData damage) {
  if (damage.Type == DamageTypes::Explosion) return Explode();
  // The exchange stands last, so gas or a hit after the explosion does not mark the cylinder as
  // jetting. A second bullet leaves the first jet as it is.
  if (damage.Type == DamageTypes::Gas || !IsAlive() || std::exchange(_thrust, true)) return;
  // Askew, so that it spins, and to the side from which it was shot.
  float yaw = float(Random::Range(45, 60));
  // The angle runs from the surface normal to the way back along the shot. A yaw of 50 becomes -50
  // when that angle is negative.
  if (engine::SignedAngle(damage.Normal, -damage.Direction, Vec3::Up) < 0) yaw = -yaw;
  // The jet points out of the hole, and since the effector pushes against its forward direction,
  // the cylinder is driven the opposite way.
  ThrustEffector->Self()->SetPose(damage.Point, Quat::Look(Quat::Euler(0, yaw, 0) * damage.Normal));
  ThrustEffector->Activate();
}

void ExplodingGasObject::Describe(Type<ExplodingGasObject>& type) {
  type.Base<ExplodingObject>();
  type.Field("ThrustEffector", &ExplodingGasObject::ThrustEffector);
}
