#pragma once

#include "Common.h"

// Makes a body hurt what it falls on or runs into, the more the faster it is.
class CollisionDamage : public Component {
 public:
  LayerMask DamageMask;             // what it can hurt
  bool EnableStayCollision = true;  // also while it goes on touching
  float MinImpactSpeed = 3;         // metres a second: slower ones don't hurt,
  float MaxImpactSpeed = 4;         // from here on it is MaxDamage
  float HitCooldown = 0.2f;         // seconds
  float BaseDamage = 50;            // at MinImpactSpeed
  float MaxDamage = 200;
  bool DebugLog = false;
  SceneEvent<> CollisionEvent;  // it hurt something

  void SetSettings(float minImpactSpeed, float maxImpactSpeed, float baseDamage, float maxDamage, float hitCooldown);

  static void Describe(Type<CollisionDamage>& type);

 protected:
  void OnCollisionEnter(const engine::Collision& collision) override { TryApplyDamage(collision); }
  void OnCollisionStay(const engine::Collision& collision) override;

 private:
  void TryApplyDamage(const engine::Collision& collision);

  double _nextHitTime = 0;
};
