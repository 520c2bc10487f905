#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"

// The health of a bot.
class HumanoidBotHealth : public Component, public IAlive {
 public:
  SceneEvent<DamageData> DeadEvent;  // with the hit that killed it

  void SetInitialHealth(float value) { _health = _maxHealth = value; }

  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }

  static void Describe(Type<HumanoidBotHealth>& type);

 private:
  bool _isAlive = true;
  float _health = 100, _maxHealth = 100;
};
