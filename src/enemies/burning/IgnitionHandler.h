#pragma once

#include "core/damage/DamageData.h"

// Lets something catch fire when flames touch it for long enough, or when it is told to. While it burns it ticks; its
// owner turns the ticks into damage.
class IgnitionHandler : public Component {
 public:
  bool CanIgnition = true;                 // off: touches don't count
  float BurnTickInterval = 0.1f;           // seconds, as the next three
  float LethalFireContact = 3;             // in which ticks of strength 1 burn all health away
  float TimeToIgnite = 1.5f;               // of being touched; that works once in its life
  float FireContactGraceWindowSec = 0.2f;  // for which a touch goes on counting
  float ExposureDecayPerSec = 0.6f;        // share of the way to catching fire that it cools off
  SceneEvent<> IgnitionEvent, BurnTick, BurnStopEvent;

  void OnContact(const DamageData& damage);  // for its owner
  void IgnoreContact();                      // from now on, and the touch that still counts as well
  void Burn(float burnTime);                 // seconds from now on; below 0: until BurnStop
  void BurnStop();
  bool IsBurning() const { return _isBurning; }
  float Exposure() const { return _fireExposure; }  // it catches fire at 1
  float GetTickDamage(float maxHealth, float intensity) const;

  static void Describe(Type<IgnitionHandler>& type);

 protected:
  void OnFrame() override;

  bool _contactBurnTriggered = false;

 private:
  void UpdateExposure();
  void UpdateBurning();

  bool _isBurning = false;
  float _fireExposure = 0;
  double _contactUntil = -1;  // game time
  float _burnTimer = 0, _endTime = 0;
};
