#pragma once

#include "weapons/grenades/GrenadeTrajectory.h"

class TrainBody;

// What a grenade of any kind does when it goes off.
struct GrenadeBlast {
  float Radius = 0, Force = 0, Damage = 0;
  int DestructionTier = 0;
  std::string SourceTag;    // the thrower's id
  bool Raycasting = false;  // it reaches only what it can see

  // Damages all around the grenade, raises its event, tells the game and ends it.
  void SetOff(Object* grenade, const SceneEvent<>& explosionEvent) const;
};

// The hand grenade once it has left the hand. It goes off when it touches an actor, or a while after it came to rest.
class GrenadeProjectile : public Component {
 public:
  float ExplosionRadius = 5, ExplosionForce = 2, Damage = 150;
  int DestructionTier = 2;
  Ref<Object> Visual;                                       // tumbles in flight
  float RotationSpeed = 20, AfterImpactRotationSpeed = 20;  // degrees a second, before and after its first bounce
  SceneEvent<> ExplosionEvent;

  void Launch(Vec3 position, Vec3 velocity, const GrenadeTrajectorySimulator::Settings& settings,
              std::string_view sourceTag);

  static void Describe(Type<GrenadeProjectile>& type);

 protected:
  virtual void OnExploded();
  void OnCreate() override;
  void OnFrame() override;
  void OnFixedStep() override;

 private:
  void Ride(const TrainBody* train, Vec3 way);
  Routine ExplosionIE();

  GrenadeTrajectorySimulator::Settings _settings;
  GrenadeTrajectorySimulator::State _state;
  std::string _sourceTag;
  bool _active = false;
};

// Leaves a grenade's explosion behind, upright, to be seen after the grenade is gone.
class GrenadeProjectileView : public Component {
 public:
  Ref<GrenadeProjectile> Projectile;  // none: something else calls OnExplode
  Ref<Object> ExplosionEffect;        // a child that is switched off

  void OnExplode();

  static void Describe(Type<GrenadeProjectileView>& type);

 protected:
  void OnCreate() override;
};
