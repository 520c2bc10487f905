#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"

namespace engine {
class Rigidbody;
}
class Destructible;

// Decides instead of health whether a hit breaks something.
class IDestructibleRule {
 public:
  virtual ~IDestructibleRule() = default;
  virtual bool ShouldDestroy(const Destructible& destructible, const DamageData& damage) = 0;
};

// Something that can be broken, once and for all. A level can wait for it.
class Destructible : public Component, public IDamageable, public IAlive, public ICondition {
 public:
  float StartHealth = 100;
  int DestructionTier = 0;                  // weaker hits don't harm it
  SceneEvent<DamageData> DestructionEvent;  // with the hit that broke it

  void ApplyDestroy(DamageData damage);  // breaks it, whatever its health

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }

  bool IsComplete() const override { return !_isAlive; }

  static void Describe(Type<Destructible>& type);

 protected:
  void OnCreate() override;

 private:
  Ref<Component> _destructibleRule;  // an IDestructibleRule; none: health decides
  Ref<IDestructibleRule> _destroyRule;
  bool _isAlive = true;
  float _health = 0, _maxHealth = 0;
};

// Only a strong explosion breaks it.
class DestructibleRuleOnlyExplosion : public Component, public IDestructibleRule {
 public:
  float DamageThreshold = 100;

  bool ShouldDestroy(const Destructible& destructible, const DamageData& damage) override;

  static void Describe(Type<DestructibleRuleOnlyExplosion>& type);
};
