#pragma once

#include "core/damage/DamageData.h"
#include "engine/physics/Physics.h"

// Damage that reaches everything within a radius.
class ExplosionUtil {
 public:
  // A blast: every object that takes damage and touches the sphere gets all of it once, however far off and through
  // walls; with castToTargets only what can be seen from the middle. A collider on excludeTransform itself is left out.
  // refData brings what the blast doesn't say by itself, such as the SourceTag.
  static void Explosion(Vec3 position, float radius, float damage, float force, bool castToTargets,
                        const Object* excludeTransform, const DamageData* refData = nullptr);
  // Whether nothing stands between a point and the middle of a collider, as far as 100 m. The hit is empty where the
  // line met nothing at all, which counts as seen.
  static bool CastToTarget(Vec3 castPoint, const engine::Collider* targetCollider, engine::RayHit& hit);
  // What lingers in the air: reaches, once each, what rays from the middle meet.
  static void Cast(Vec3 position, float radius, float damage, const DamageType& damageType,
                   const Object* excludeTransform);
};

// A fan of rays all around a point.
class SphereRayCast : public Component {
 public:
  float DebugRadius = 5;  // for level tools that draw the fan
  int DebugStep = 30;

  // One ray every `step` degrees of yaw and pitch, but none in the last step before the full turn. One hit for each
  // collider: that of the first ray that met it. Triggers are left out.
  static std::vector<engine::RayHit> Cast(Vec3 position, Vec3 forward, float radius, int step, LayerMask ignoredLayers);

  static void Describe(Type<SphereRayCast>& type);
};
