#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "characters/rig/HumanoidBodyPart.h"
#include "items/catalogue/OutfitTypes.h"

class OutfitDataSO;

// The player's health, which is what his four pieces of outfit add up to, and what decides which hits reach him.
// Blasts and gas always do. By default bullets do so only while he leans out of a cover, and never in the open. Once
// the level has ended, nothing does.
class PlayerHealth : public Component, public IAlive, public IDamageable {
 public:
  bool DamageInShelter = false;     // everything hurts while he hides
  bool DamageOutOfShelter = false;  // and while no cover protects him
  float MostInASecond = 1;          // what bullets take from him at most, as a share of all he can have
  bool IsProtectedByCover = false, IsLookOut = false;  // written by PlayerHumanoid every frame

  Ref<OutfitDataSO> HeadItem, TopItem, LegsItem, FeetItem;  // worn now; the first two take off some of each hit
  Event<> RecalculateEvent;                                 // the outfit changed his health

  float CriticalDamage = 0;        // how hard he was hit of late: from 0 to 1, and above it right after many hits
  float CriticalDamageReduce = 0;  // a second
  Curve CriticalDamageLerp;        // what a hit adds, by the share of health that it leaves

  SceneEvent<DamageData, HumanoidBodyPart::PartTypes> HitEvent;  // after armour
  SceneEvent<> HealEvent;
  SceneEvent<DamageData> DeadEvent;

  void Init();
  void SetArmor(OutfitDataSO* outfitData, OutfitTypes outfitType);  // which fills his health up; null takes it off
  void SetHealth(float value);                                      // within what he can have
  void SetMaxHealth(float value) { _maxHealth = value; }            // in place of his outfit's, until that changes
  void AddHealth(float value) { SetHealth(_health + value); }
  void Kill();     // wherever he is
  void Revival();  // with full health

  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  float HealthFraction() const { return _maxHealth > 0 ? _health / _maxHealth : 0; }
  bool HasGasFilter() const;

  bool CanReceiveDamage(const DamageData& damage) const;
  DamageResult OnDamage(DamageData damage) override;
  Object* GetDamagedObject() const override { return Self(); }

  static void Describe(Type<PlayerHealth>& type);

 protected:
  void OnFrame() override;

 private:
  void CalculateHealthValues();
  void ApplyDamage(DamageData damage);
  float Spare(const DamageData& shot);

  bool _isAlive = true;
  float _health = 0, _maxHealth = 0;
  struct Shot {
    double At;  // Clock::Game()
    float Took;
  };
  std::vector<Shot> _shots;              // of the last second
  float _criticalDamageReduceDelay = 0;  // seconds until the meter sinks
};
