#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"

class WeaponStand;

// An armed machine without a crew. Every kind of damage harms it, and it is a condition that is met when it is
// destroyed.
class Machine : public Component, public IDamageable, public IAlive, public ICondition {
 public:
  Ref<WeaponStand> Stand;
  SceneEvent<> DeadEvent;

  bool IsAlive() const override { return _health >= 1; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsComplete() const override { return !IsAlive(); }

  static void Describe(Type<Machine>& type);

 protected:
  void OnCreate() override { _maxHealth = _health; }
  void OnDisable() override { CeaseFire(); }
  virtual void CeaseFire();
  virtual void OnDead() = 0;  // before anybody hears of it

 private:
  float _health = 100, _maxHealth = 100;  // the first is authored as "Health"
};
