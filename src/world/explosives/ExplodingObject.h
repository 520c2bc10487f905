#pragma once

#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"

class Blinker;
class HapticImpulseSource;
class PhysicsThrustEffector;
namespace engine {
class ImpulseSource;
}

// A barrel or a charge: the first hit of any kind sets it off, and its blast sets off others. A level can wait for it.
// Its collider stands on its own object. content/templates/props/barrel-explosive.json is a whole one.
class ExplodingObject : public Component, public IDamageable, public ICondition {
 public:
  bool CanReceiveDamage = true;  // false: only Explode sets it off
  bool DestroyAfterExplode = true;
  float Radius = 2, Damage = 100;  // all within the radius take all of it
  float Force = 0;                 // the impulse of each hit

  // Each of these may be none.
  Ref<Object> DetachableObject;  // is left behind
  Ref<Object> SpawnObject;       // a template, made at the pivot
  Ref<Object> ActivateOnExplode;
  Ref<Object> ExplosionPivot;  // none: its own object
  Ref<Blinker> GetBlinker;
  Ref<engine::ImpulseSource> ExplosionShaker;
  Ref<HapticImpulseSource> ExplosionHapticSource;
  SceneEvent<> ExplosionEvent;

  bool IsAlive() const { return _isAlive; }
  virtual bool IsSetOff() const { return !_isAlive; }  // or will be in a moment
  virtual void ApplyDamage(DamageData damage);
  virtual void Planted();  // its light begins to blink
  virtual void Explode();

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsComplete() const override { return !_isAlive; }

  static void Describe(Type<ExplodingObject>& type);

 private:
  bool _isAlive = true;
};

// A gas cylinder: a bullet makes it jet away, and it explodes when the jet stops. A blast sets it off, gas doesn't.
class ExplodingGasObject : public ExplodingObject {
 public:
  Ref<PhysicsThrustEffector> ThrustEffector;  // is put on the hole

  void ApplyDamage(DamageData damage) override;
  bool IsJetting() const { return _thrust; }
  bool IsSetOff() const override { return _thrust || ExplodingObject::IsSetOff(); }

  static void Describe(Type<ExplodingGasObject>& type);

 protected:
  void OnCreate() override;

 private:
  bool _thrust = false;
};
