#pragma once

#include "characters/damage/IDamageable.h"

class HumanoidBot;
class SimpleBot;
namespace engine {
class Collider;
class Rigidbody;
}  // namespace engine

// Rides on a head and soaks up hits until it breaks and flies off. Its wearer takes nothing of them.
class Helmet : public Component, public IDamageable {
 public:
  float Health = 0;
  DamageTypeSet DamageApplyFilter;  // the kinds that it takes
  int DestructionTier = 1;          // the least that harms it
  Vec3 ImpactForce;                 // metres a second: x and z times the shot's direction, y upwards
  Vec3 ImpactTorque;                // radians a second, either way by chance
  SceneEvent<DamageData> DamageEvent;

  bool IsBroken() const { return _isBroken; }
  void Break();          // it comes loose
  void RemovePhysics();  // it stays where it is as a plain thing

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<Helmet>& type);

 protected:
  void OnCreate() override;

 private:
  void Push(Vec3 direction, Vec3 point);
  Routine ApplyDragIE();

  // Authored.
  Ref<engine::Rigidbody> _rigidbody;
  Ref<engine::Collider> _collider;
  float _applyDragDelay = 2;  // seconds after breaking, at which it stops rolling
  float _maxDrag = 5;

  bool _isBroken = false, _physicsRemoved = false;
};

// Ties a helmet to a HumanoidBot: he flinches when it is hit, and takes a whole one with him when he falls.
class HBot_Helmet : public Component {
 public:
  Ref<HumanoidBot> Owner;
  Ref<::Helmet> Helmet;

  static void Describe(Type<HBot_Helmet>& type);

 protected:
  void OnCreate() override;
};

// The same for a SimpleBot.
class HelmetSimpleBot : public Component {
 public:
  Ref<SimpleBot> Bot;
  Ref<::Helmet> Helmet;
  int HitAnimationType = 1;

  static void Describe(Type<HelmetSimpleBot>& type);

 protected:
  void OnCreate() override;
};
