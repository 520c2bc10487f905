#pragma once

#include "Common.h"

class AttackTarget;
namespace engine {
class AudioClip;
class AudioSource;
class Collider;
class Rigidbody;
}  // namespace engine

// An attack drone once it has left the hand: it hops up, drops a little, steadies itself, climbs, waits, and dives on
// to that point near the aim from which its blast reaches the most. It moves in fixed steps, and nothing stops it.
class DroneProjectile : public Component {
 public:
  enum class States {
    Thrown = 0,
    Falling = 1,
    Stabilizing = 2,
    Ascending = 3,
    Waiting = 4,
    Striking = 5,
    Exploded = 6
  };

  SceneEvent<> StabilizationStartedEvent, ExplosionEvent;

  void Launch(Vec3 targetPoint);
  States State() const { return _state; }  // Exploded until it is launched
  // No farther from the aim than the blast reaches; the aim itself, unless another point reaches more of the living
  // enemies.
  Vec3 FindOptimalExplosionPoint(Vec3 aimPoint);
  void Explode(Vec3 explosionPosition);  // and ends

  static void Describe(Type<DroneProjectile>& type);

 protected:
  void OnFixedStep() override;

 private:
  struct TargetHitbox {
    Ref<engine::Collider> Collider;
    Ref<Object> DamagedObject;
    Vec3 Centre;
  };
  struct Candidate {
    Vec3 Point;
    int Score;
  };

  void Hop();
  void Stabilize();
  void Ascend();
  void Wait();
  void Strike();
  void UpdateWobble(float strength, float maximumOffset, float maximumRollAngle);
  void PlaySound(Ref<engine::AudioClip> clip, bool loop);

  void FindHitboxes(Vec3 aimPoint);
  bool TryGetAliveHitbox(engine::Collider& collider, TargetHitbox& hitbox) const;
  bool IsOwnSide(const Object& damaged) const;
  bool IsInsideExplosionRadius(Vec3 centre, Vec3 point) const;
  Vec3 GetAllowedExplosionPoint(Vec3 aimPoint, Vec3 point) const;
  int CountDamageableTargets(Vec3 point);
  void TrySetBestExplosionPoint(Vec3 point, Candidate& best);
  void TryAddCircleIntersections(Vec3 aimPoint, Vec3 a, Vec3 b, Candidate& best);

  // Authored.
  Ref<engine::Rigidbody> _rigidbody;  // kinematic
  Ref<Object> _visual;                // sways while it steadies itself
  Ref<AttackTarget> _attackTarget;    // for enemies, from the climb on
  Ref<engine::AudioSource> _audioSource;
  Ref<engine::AudioClip> _stabilizationClip, _takeoffClip, _strikeClip;
  float _throwHeight = 1.25f, _freeFallDistance = 0.15f;                   // metres
  float _stabilizationDuration = 3, _stabilizationWobbleFrequency = 0.3f;  // seconds; hertz
  float _stabilizationWobbleOffset = 0.5f, _stabilizationWobbleRoll = 18;  // metres; degrees
  float _flightHeight = 15, _ascentSpeed = 25;                             // metres, and a second
  float _strikeDelay = 1.5f;                                               // seconds at the top
  float _strikeAcceleration = 15, _strikeRotationSpeed = 180, _strikeSpeed = 30;
  Ref<Object> _explosionPrefab;
  float _explosionEffectLifetime = 6;  // seconds
  float _explosionRadius = 3, _explosionForce = 2, _damage = 150;
  int _destructionTier = 2;
  bool _explosionRaycasting = false;  // it reaches, and counts, only what it can see

  States _state = States::Exploded;
  engine::Pose _pose;  // at the last step; its object may be shown between two
  Vec3 _targetPoint, _throwStartPoint, _hoverPoint;
  engine::Pose _visualRest;
  Quat _stabilizationStartRotation, _flightRotation;
  float _stateElapsed = 0, _wobblePhase = 0, _currentStrikeSpeed = 0;
  float _gravity = 0, _throwSpeed = 0, _stabilizationStartTime = 0;
  std::vector<TargetHitbox> _targetHitboxes;
  std::vector<Ref<Object>> _countedDamagedObjects;
};
