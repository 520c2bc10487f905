#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"

class ArmorDataSO;
class HumanoidBodyPart;
class SelectableAttackTarget;

// A plain health for what is shot at like a bot and has no brain. The head counts like any other part.
class BotHealth : public Component, public IDamageable, public IAlive {
 public:
  Ref<SelectableAttackTarget> PlayerTarget;  // is disabled at its death; may be none
  Ref<ArmorDataSO> Armor;                    // may be none
  SceneEvent<DamageData> DamageEvent, DeadEvent, AfterDeadDamageEvent;
  SceneEvent<> HeadshotEvent;  // a bullet in the head killed it

  static bool CanApplyHeadshot(const HumanoidBodyPart* part, const DamageData& damage);

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }

  static void Describe(Type<BotHealth>& type);

 protected:
  void OnCreate() override { _maxHealth = std::max(_maxHealth, _health); }

 private:
  bool _isAlive = true;
  float _health = 100, _maxHealth = 100;  // authored, as "Health" and "MaxHealth"
};
