#pragma once

#include "Common.h"

namespace engine {
class Rigidbody;
}

// A body that is lobbed at a point, and then bounces and rolls as physics has it.
class RigidbodyProjectile : public Component {
 public:
  void Launch(Vec3 endPoint);

  Vec3 ClampEndPoint(Vec3 startPoint, Vec3 endPoint) const;  // within reach, at the same height
  float CalculateFlightTime(Vec3 displacement) const;        // the longest that is neither too slow nor too high
  static Vec3 CalculateVelocity(Vec3 displacement, float flightTime);
  static float GetArcHeight(float verticalDisplacement, float flightTime, float gravity);  // above the higher end

  static void Describe(Type<RigidbodyProjectile>& type);

 private:
  // Authored.
  Ref<engine::Rigidbody> _rigidbody;
  float _flightTime = 2;                               // seconds, at most
  float _maximumArcHeight = 5, _maximumDistance = 18;  // metres
  float _minimumSpeed = 4;                             // metres a second over the ground
};

// Blows its object up after a time, wherever that is by then.
class GrenadeFuse : public Component {
 public:
  SceneEvent<> ExplosionEvent;

  void Ignite(float fuseTime, float explosionRadius, float explosionForce, float damage, int destructionTier,
              std::string_view sourceTag);

  static void Describe(Type<GrenadeFuse>& type);

 private:
  Routine FuseIE(float fuseTime, float explosionRadius, float explosionForce, float damage, int destructionTier);

  std::string _sourceTag;
};
