#pragma once

#include "characters/damage/IAlive.h"

// The player's health.
class PlayerHealth : public Component, public IAlive {
 public:
  void SetHealth(float value);  // within what he can have

  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }

  static void Describe(Type<PlayerHealth>& type);

 private:
  bool _isAlive = true;
  float _health = 0, _maxHealth = 0;
};
