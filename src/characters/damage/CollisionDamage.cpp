/*
 * Turns a physical contact into Impact damage. New contacts, and lasting ones if allowed, go
 * through the same checks of cooldown, layer, speed and receiver; the first that fails ends the
 * attempt without starting a cooldown. A hit that passes is dealt, then blocks further ones from
 * this component until HitCooldown has run out.
 */
#include "characters/damage/CollisionDamage.h"

#include "characters/damage/IDamageable.h"
#include "engine/physics/Collider.h"

void CollisionDamage::SetSettings(float minImpactSpeed, float maxImpactSpeed, float baseDamage, float maxDamage,
                                  float hitCooldown) {
  MinImpactSpeed = minImpactSpeed;
  MaxImpactSpeed = maxImpactSpeed;
  BaseDamage = baseDamage;
  MaxDamage = maxDamage;
  HitCooldown = hitCooldown;
}

void CollisionDamage::OnCollisionStay(const engine::Collision& collision) {
  if (EnableStayCollision) TryApplyDamage(collision);
}

void CollisionDamage::TryApplyDamage(const engine::Collision& collision) {
  // One cooldown serves all targets: after a hit on one body, another touched within the default
  // 0.2 seconds is spared.
  if (Clock::Game() < _nextHitTime || !collision.Collider || !DamageMask.Has(collision.Other->Layer)) return;
  float speed = collision.RelativeVelocity.Length();
  if (speed < MinImpactSpeed) return;
  Object* hitObject = collision.Collider->Self();
  IDamageable* receiver = hitObject->GetInParents<IDamageable>();
  if (!receiver) return;

  DamageData damage;
  damage.Type = DamageTypes::Impact;
  // With the default settings, 3.5 metres a second is halfway from 3 to 4, which gives 125,
  // halfway from 50 to 200.
  damage.Value = engine::Lerp(BaseDamage, MaxDamage, engine::InverseLerp(MinImpactSpeed, MaxImpactSpeed, speed));
  damage.Direction = collision.RelativeVelocity.Normalized();
  // Without contacts, point, normal and impulse keep their defaults.
  if (!collision.Contacts.empty()) {
    const engine::Contact& contact = collision.Contacts[0];
    damage.Point = contact.Point;
    damage.Normal = contact.Normal;
    damage.Impulse = contact.Impulse.Length();
  }
  damage.HitObject = hitObject;
  receiver->OnDamage(damage);
  // Set even if the receiver rejected the damage, since its result isn't read.
  _nextHitTime = Clock::Game() + HitCooldown;
  CollisionEvent.Raise();
  if (DebugLog) Log::Info("CollisionDamage: " + damage.ToString(), this);
}

void CollisionDamage::Describe(Type<CollisionDamage>& type) {
  type.Field("DamageMask", &CollisionDamage::DamageMask);
  type.Field("EnableStayCollision", &CollisionDamage::EnableStayCollision);
  type.Field("MinImpactSpeed", &CollisionDamage::MinImpactSpeed);
  type.Field("MaxImpactSpeed", &CollisionDamage::MaxImpactSpeed);
  type.Field("HitCooldown", &CollisionDamage::HitCooldown);
  type.Field("BaseDamage", &CollisionDamage::BaseDamage);
  type.Field("MaxDamage", &CollisionDamage::MaxDamage);
  type.Field("DebugLog", &CollisionDamage::DebugLog);
  type.Field("CollisionEvent", &CollisionDamage::CollisionEvent);
}
