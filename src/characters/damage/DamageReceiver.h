#pragma once

#include "characters/damage/IDamageable.h"

// Lets a scene react to damage: hits of one kind raise an event.
class DamageReceiver : public Component, public IDamageable {
 public:
  ::DamageType DamageType = DamageTypes::None;  // the only kind that it takes; "none" takes all
  SceneEvent<DamageData> DamageEvents;

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<DamageReceiver>& type);
};

// Hands damage on to another object: shots at a car reach its alarm.
class DamageRetarget : public Component, public IDamageable {
 public:
  Ref<Object> Target;
  bool IsActive = true;
  SceneEvent<DamageData> RetargetEvent;  // after the target took it

  void SetTarget(Object* target);

  Object* GetDamagedObject() const override { return Target.Get(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<DamageRetarget>& type);

 private:
  void FindDamageable();

  Ref<IDamageable> _damageable;
};
