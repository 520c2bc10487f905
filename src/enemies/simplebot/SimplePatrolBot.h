#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"
#include "core/control/RoutineSlot.h"

class Humanoid;
class WayPoint;

// A lookout who runs from point to point and never fights. This is his health too, and a condition that is met when he
// dies. It stands beside his Humanoid; how he falls is left to DeadEventPhysics.
class SimplePatrolBot : public Component, public IDamageable, public IAlive, public ICondition {
 public:
  Ref<Humanoid> Controlled;
  std::vector<Ref<WayPoint>> TargetPoints;
  float StayTime = 5;                                    // seconds at each
  SceneEvent<Vec3, Vec3, Object*> DeadEventPhysics;      // the hit's direction, its point, and what it struck or null
  SceneEvent<float, Vec3, Vec3, Object*> OnDamageEvent;  // its value first

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  bool IsComplete() const override { return !_isAlive; }

  static void Describe(Type<SimplePatrolBot>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { _maxHealth = std::max(_maxHealth, _health); }
  void OnFrame() override;

 private:
  Routine BrainIE();

  bool _isAlive = true;
  float _health = 100, _maxHealth = 100;  // authored, as "Health" and "MaxHealth"
  size_t _next = 0;
  RoutineSlot _brainCor;
};
