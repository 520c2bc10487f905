#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "enemies/health/DamageClampConfig.h"

class IgnitionHandler;

// The health of a HumanoidBot. Stands beside his Humanoid, whose parts hand their hits to it. He dies below 1.
class HumanoidBotHealth : public Component, public IAlive, public IDamageable {
 public:
  using DamageClampConfig = ::DamageClampConfig;

  DamageClampConfig DamageClamp;  // comes before the head's multiplier
  bool HeadshotEnable = true;     // off: a hit in the head is multiplied all the same, but is no headshot
  float HeadshotDamageMultiplier = 2.5f;
  Ref<IgnitionHandler> Ignition;                  // may be none
  float MinimumHealth = 0;                        // above 0: his health never falls below it
  SceneEvent<DamageData> DamageEvent, DeadEvent;  // with the hit as it counted
  SceneEvent<DamageData> HeadshotEvent;           // it killed him
  SceneEvent<> MinimumHealthReachedEvent;

  void SetInitialHealth(float value) { _health = _maxHealth = value; }
  void SetMinimumHealth(float value) { MinimumHealth = value; }
  void SetMinimumHealthNormalized(float share) { MinimumHealth = engine::Clamp01(share) * _maxHealth; }
  double FirstDamageTime() const { return _firstDamageTime; }  // game time; -1 until he is hit
  bool IsBurning() const;

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }

  static void Describe(Type<HumanoidBotHealth>& type);

 protected:
  void OnStart() override;

 private:
  void Weigh(DamageData& damage);  // works out what a hit is worth to him
  void Die(const DamageData& damage);
  void OnBurnTick();

  bool _isAlive = true;
  bool _canReceiveDamage = true;          // authored
  float _health = 100, _maxHealth = 100;  // authored, as "Health" and "MaxHealth"
  double _firstDamageTime = -1;
};
