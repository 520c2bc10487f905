#pragma once

#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"

namespace engine {
class Rigidbody;
}

// Turns every hit into an event for the scene. It has no health and never ends.
class HitDamageDetector : public Component, public IDamageable {
 public:
  SceneEvent<DamageData> HitEvent;  // with the multiplied value
  bool CanDetect = true;
  float DamageMultiplier = 1;

  void ApplyDamage(DamageData damage) { OnDamage(std::move(damage)); }
  void SetCanDetect(bool canDetect) { CanDetect = canDetect; }

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<HitDamageDetector>& type);
};

// Something that every hit knocks about. As a condition it is met by the first.
class PhysicsShootTarget : public Component, public IDamageable, public ICondition {
 public:
  std::vector<Ref<engine::Rigidbody>> Targets;  // kinematic ones are set free
  float ImpactForce = 0;                        // newton seconds for each, whatever the weapon

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsComplete() const override { return _isComplete; }
  float GetProgress() const override { return 1; }

  static void Describe(Type<PhysicsShootTarget>& type);

 private:
  bool _isComplete = false;
};
