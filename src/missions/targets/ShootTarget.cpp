/*
 * Tracks the health of things that have to be shot down and reports when they are. ShootTarget
 * takes hits itself and raises events from OnDamage; ShootTargetDestructible takes none, and works
 * out its health each frame from the parts that are gone. Both stop at _isComplete, so
 * ConditionEvent comes once. SimpleTargetAddforce supplies handlers whose arguments match those of
 * the physics events.
 */
#include "missions/targets/ShootTarget.h"

#include "core/events/GameEvents.h"
#include "engine/physics/Joint.h"
#include "world/destructables/DestructablePartial.h"

// --- ShootTarget ---
DamageResult ShootTarget::OnDamage(DamageData damage) {
  if (_isComplete) return DamageResult::Rejected;
  // Head is tested first, so that without one a hit on no object doesn't count as a headshot.
  if (Head && damage.HitObject == Head) {
    damage.IsHeadshot = true;
    // One more than is left, so any head hit kills: at 30 health it deals 31 and leaves -1.
    damage.Value = _health + 1;
  }
  _health -= damage.Value;
  HitEventPhysics.Raise(damage.Direction, damage.Point, damage.HitObject.Get());
  IHealthChangedEvent.Raise(_health);
  // The flag is set before the final events go out. It is also read here, because a listener to
  // the two events above may have dealt the last blow itself; the end is then not raised twice.
  if (_health > 0 || std::exchange(_isComplete, true)) return DamageResult::Applied;

  ConditionEvent.Raise(this);
  DeadEventPhysics.Raise(damage.Direction, damage.Point, damage.HitObject.Get());
  // The mark may also have come in with the damage, so a target without a Head can get here.
  if (damage.IsHeadshot) {
    HeadshotEvent.Raise();
    GameEvents::RaiseActorHeadshotted(damage);
  }
  return DamageResult::Applied;
}

void ShootTarget::Describe(Type<ShootTarget>& type) {
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Field("Head", &ShootTarget::Head);
  // Authored apart from MaxHealth and not filled from it, unlike in ShootTargetDestructible, so
  // both need a value.
  type.Field("Health", &ShootTarget::_health);
  type.Field("MaxHealth", &ShootTarget::_maxHealth);
  type.Field("IHealthChangedEvent", &ShootTarget::IHealthChangedEvent);
  type.Field("HeadshotEvent", &ShootTarget::HeadshotEvent);
  type.Field("HitEventPhysics", &ShootTarget::HitEventPhysics);
  type.Field("DeadEventPhysics", &ShootTarget::DeadEventPhysics);
}

// --- ShootTargetDestructible ---
void ShootTargetDestructible::OnFrame() {
  if (_isComplete) return;
  // A part that no longer exists counts as broken, just like one that is complete.
  auto broken = std::ranges::count_if(DestructiableParts, [](const auto& part) { return !part || part->IsComplete(); });
  if (broken < NeedToDestructCount) {
    // With 1 of 4 broken and a maximum of 100 this gives 75. A count of 0 never gets to the
    // division: the door is down on its first frame.
    _health = _maxHealth * (1 - float(broken) / float(NeedToDestructCount));
    return;
  }
  _health = 0;
  // Listeners here find the health at 0 but IsComplete still false; those of ConditionEvent find
  // it true.
  DeadEventPhysics.Raise(_lastDamageData.Direction, _lastDamageData.Point, _lastDamageData.HitObject.Get());
  _isComplete = true;
  ConditionEvent.Raise(this);
}

void ShootTargetDestructible::Describe(Type<ShootTargetDestructible>& type) {
  using Me = ShootTargetDestructible;
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Field("MaxHealth", &Me::_maxHealth);
  type.Field("NeedToDestructCount", &Me::NeedToDestructCount);
  type.Field("DestructiableParts", &Me::DestructiableParts);
  type.Field("DeadEventPhysics", &Me::DeadEventPhysics);
  type.Field("lastDamageData", &Me::_lastDamageData);
}

// --- SimpleTargetAddforce ---
void SimpleTargetAddforce::OnDeath() {
  Joint->SetTarget(DeadJointPosition);
  // A body at rest may be asleep, and wouldn't follow the hinge's new target until something woke
  // it.
  if (Target) Target->WakeUp();
}

void SimpleTargetAddforce::AddForceLight(Vec3 direction, Vec3 point, Object*) {
  // An impulse at the point of the hit, so one off the centre also turns the body. It takes no
  // account of damage.
  Target->AddForceAt(direction * LightForce, point, engine::ForceMode::Impulse);
}

void SimpleTargetAddforce::AddForcePowerful(Vec3 direction, Vec3 point, Object*) {
  Target->AddForceAt(direction * PowerfulForce, point, engine::ForceMode::Impulse);
}

void SimpleTargetAddforce::Describe(Type<SimpleTargetAddforce>& type) {
  using Me = SimpleTargetAddforce;
  type.Field("Target", &Me::Target);
  type.Field("Joint", &Me::Joint);
  type.Field("DeadJointPosition", &Me::DeadJointPosition);
  type.Field("LightForce", &Me::LightForce);
  type.Field("PowerfulForce", &Me::PowerfulForce);
  type.Operation("OnDeath", &Me::OnDeath);
  type.Operation("AddForceLight", &Me::AddForceLight);
  type.Operation("AddForcePowerful", &Me::AddForcePowerful);
}
