#pragma once

#include "characters/damage/IDamageable.h"

// A thin surface, such as a board or a curtain: shots go through and hit, weaker, what stands behind it.
class ShotThrough : public Component, public IDamageable {
 public:
  float DamagageReduceMultiplier = 0;  // what is left of the damage: 0.5 is half
  float Thickness = 0;                 // metres behind the struck point at which the shot goes on

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<ShotThrough>& type);

 protected:
  virtual void OnApplyDamage(DamageData) {}  // before the shot goes on

 private:
  bool _passing = false;  // a shot is on its way through
};
