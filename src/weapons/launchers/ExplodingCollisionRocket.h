#pragma once

#include "Common.h"

class HapticImpulseSource;
namespace engine {
struct RayHit;
}

// A rocket in the air. It flies straight ahead, or after a point on its target, and explodes once: at the first thing
// that it touches, or when its time is up. Triggers don't stop it.
class ExplodingCollisionRocket : public Component {
 public:
  float ExplosionRadius = 5;  // metres
  float ExplosionForce = 2;
  float ExplosionDamage = 200;
  bool ExplosionRaycasting = true;                 // only what can be seen from the blast is hurt
  float Speed = 20;                                // metres a second
  float DestroyAfterSeconds = 4;                   // of flight
  std::vector<Ref<Object>> ExplosionPrefabs;       // templates; one of them, by chance, is left at the blast
  Ref<HapticImpulseSource> ExplosionHapticSource;  // may be none
  Ref<Object> ExplosionPoint;                      // where it explodes when its time is up; none: its own place
  SceneEvent<> ExplosionEvent;
  float CastRadius = 0.125f;  // metres, of the ball that feels its way; 0 or less: a line

  // Whether a rocket of that radius would touch something on the way.
  static bool CastPath(Vec3 position, Vec3 direction, float distance, float radius, engine::RayHit& hit);

  void SetTarget(Object* target, const engine::RayHit& hit);  // it follows the hit's point as the target moves
  void SetSourceTag(std::string_view sourceTag) { _sourceTag = sourceTag; }  // who fired it
  void Explosion();                                                          // at ExplosionPoint
  void Explosion(Vec3 explosionPoint, Quat explosionRotation);
  void Move(Vec3 position, Quat rotation) { Self()->SetPose(position, rotation); }

  static void Describe(Type<ExplodingCollisionRocket>& type);

 protected:
  void OnFixedStep() override;

 private:
  void MoveFixedUpdate();
  void AutoDestroyTimer();

  float _autoExplodeTimer = 0;
  bool _exploded = false;
  Ref<Object> _aimTarget;
  Vec3 _hitPointLocal;
  std::string _sourceTag;
};

// The smoke behind a rocket, on a child of it. Bind Leave to the ExplosionEvent, or it vanishes with the rocket.
class RocketTrail : public Component {
 public:
  float FadeTime = 2;  // seconds for which it stays

  void Leave();

  static void Describe(Type<RocketTrail>& type);
};
