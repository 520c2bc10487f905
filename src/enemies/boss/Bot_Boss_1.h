#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "enemies/common/BotBase.h"

class WayPoint;

// The raiders' chief. He stands at a way point, turns to his humanoid's look-at point, which the scene moves, and fires
// long bursts between pauses, from the first gun among his children. The level sends him from place to place. He is his
// own health, and knows neither armour nor headshots; what his death looks like is bound to DeadEvent.
//
// content/templates/enemy/boss.json is a whole one.
class Bot_Boss_1 : public BotBase, public IDamageable, public IAlive {
 public:
  Ref<WayPoint> TargetPoint;           // where he goes and stands; none: he waits
  float RotationSpeed = 3;             // share of the turn that is left, a second
  float ShootTime = 10, StayTime = 5;  // seconds, which count only while he is there
  float MinimumShootTimeBeforChangePosition = 3;
  SceneEvent<DamageData> DeadEvent, DamageEvent;

  void SetNextWayPoint(WayPoint* point);  // he goes there once he has fired for long enough
  void ChangePosition();                  // or at once, and then goes on with his burst or pause

  void ApplyDifficulty(float, float weaponSpreadMultiplier, float weaponDamageMultiplier) override {
    SetWeaponMultipliers(weaponSpreadMultiplier, weaponDamageMultiplier);
  }
  bool IsAlive() const override { return _health > 0; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsComplete() const override { return !IsAlive(); }

  static void Describe(Type<Bot_Boss_1>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  bool Face();  // true once he does, near enough
  void Fight();
  void Die(const DamageData& damage);

  float _health = 100, _maxHealth = 100;  // authored as "Health" and "MaxHealth"
  Ref<WayPoint> _nextWayPoint;
  bool _needChangePosition = false, _isDead = false;
  float _shootTimer = 0, _stayTimer = 0;
};
